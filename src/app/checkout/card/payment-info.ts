import { Id } from '@/core/records/common';
import { UserPayment } from '@/core/user/user-service';

/** With which card an order is paid. */
export interface OrderOnePayTransaction {
  /** A saved card; empty for a new one. */
  user_payment_id: Id;
  /** The kind of a new card, or its bank: "INTERNATIONAL", "DOMESTIC" or a `bank_code`. Empty for a saved one. */
  card_list: string;
  is_save_payment: boolean;
  /** Where the gateway returns to: "app", or the address of the web app. */
  domain: string;
}

export interface PaymentInfo {
  provider: string;
  order_one_pay_transaction: OrderOnePayTransaction;
  user_payments: UserPayment[];
  one_pay_banks: { bank_code: string; bank_name: string }[];
}
