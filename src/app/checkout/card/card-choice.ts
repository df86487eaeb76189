import { UserPayment } from '@/core/user/user-service';

import { OrderOnePayTransaction } from './payment-info';

export type CardKind = 'visa' | 'atm';

/** How the gateway is told of a card: a saved one by its id, a new one by its kind or bank. */
export function cardChoice(
  card: UserPayment | undefined,
  kind: CardKind,
  bankCode: string,
): Pick<OrderOnePayTransaction, 'user_payment_id' | 'card_list'> {
  if (card) return { user_payment_id: card.id, card_list: '' };
  return { user_payment_id: '', card_list: kind === 'visa' ? 'INTERNATIONAL' : bankCode || 'DOMESTIC' };
}
