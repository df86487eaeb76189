import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { UserPayment } from '@/core/user/user-service';

/** The card that pays the order. */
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
  provider?: string;
  /** Missing when another gateway is the provider. */
  order_one_pay_transaction?: OrderOnePayTransaction | null;
  user_payments: UserPayment[];
  one_pay_banks: { bank_code: string; bank_name: string }[];
}

/** What the customer has chosen; the rest comes from the backend's proposal. */
export interface CardChoice {
  user_payment_id?: Id;
  kind?: 'visa' | 'atm';
  bank?: string;
  is_save_payment?: boolean;
}

/** The chosen card. If a saved card was deleted, the gateway asks for a new one; no other is charged. */
export function chosenCard(info: PaymentInfo, choice: CardChoice = {}): OrderOnePayTransaction {
  const proposed = { user_payment_id: '', is_save_payment: false, domain: '', ...info.order_one_pay_transaction };
  const wanted = choice.user_payment_id ?? proposed.user_payment_id;
  const user_payment_id = info.user_payments.find(({ id }) => sameId(id, wanted))?.id ?? '';
  const kind = choice.kind === 'atm' ? choice.bank || 'DOMESTIC' : 'INTERNATIONAL';
  return {
    ...proposed,
    user_payment_id,
    card_list: user_payment_id ? '' : kind,
    is_save_payment: choice.is_save_payment ?? proposed.is_save_payment,
  };
}
