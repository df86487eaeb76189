import { Id } from './common';
import { Shop } from './shop';

/** A shop's request to buy biz money. */
export interface RequestPoint {
  id?: Id;
  category?: string;
  shop_id?: Id;
  user_id?: Id;
  payment_method?: string;
  payment_currency?: string;
  payment_id?: Id;
  payment_price?: number | null;
  shop_transaction_id?: Id;
  status?: string;
  /** The depositor's name. */
  note?: string;
  bank_account?: string;
  is_tax?: boolean;
  tax_percent?: number;
  ewt_percent?: number;
  grand_total?: number;
  credit_point?: number;
  created_at?: string;
  shop?: Pick<Shop, 'id' | 'name' | 'point' | 'currency'>;
  /** Who asked for it. */
  user?: { name?: string };
}
