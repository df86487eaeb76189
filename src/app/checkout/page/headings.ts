import { OrderType } from '@/core/records/order';

/** Names of the order types, until the backend sends its own. */
export const typeLabels: Record<OrderType, string> = { delivery: '배달', packing: '포장', reservation: '예약' };

/** By the backend's name for a way to order. Written out, so that a search for a text finds where it is used. */
const known: Record<string, { details: string; order: string }> = {
  배달: { details: '배달정보', order: '배달주문' },
  포장: { details: '포장정보', order: '포장주문' },
  예약: { details: '예약정보', order: '예약주문' },
};

export const headings = (label = '') => known[label] ?? { details: `${label}정보`, order: `${label}주문` };
