import { CheckoutShopInfo, PlaceOrderRequest } from '../page/checkout-info';

/** Why an order can't be placed. */
export type OrderFault =
  | 'offline'
  | 'no-time'
  | 'too-little'
  | 'too-far'
  | 'no-address'
  | 'no-detail'
  | 'wrong-number'
  | 'unproved-number'
  | 'below-zero'
  | 'no-payment';

export interface OrderState {
  isOffline: boolean;
  shop: Pick<CheckoutShopInfo, 'on_pre_order' | 'limit_price'>;
  order: Pick<PlaceOrderRequest, 'reservation_date' | 'sub_total' | 'grand_total' | 'payment_method'>;
  /** Somebody goes to the customer, so the address counts. */
  isLocation: boolean;
  isReached: boolean;
  hasAddress: boolean;
  addressDetail?: string;
  isNumberWrong: boolean;
  isNumberProved: boolean;
}

/** The first one, in the order in which people fill in the page. */
export function orderFault(state: OrderState): OrderFault | undefined {
  const { shop, order, isLocation } = state;
  const faults: Record<OrderFault, boolean> = {
    offline: state.isOffline,
    'no-time': shop.on_pre_order && !order.reservation_date,
    'too-little': isLocation && shop.limit_price > order.sub_total,
    'too-far': isLocation && !state.isReached,
    'no-address': isLocation && !state.hasAddress,
    'no-detail': isLocation && !state.addressDetail?.trim(),
    'wrong-number': state.isNumberWrong,
    'unproved-number': !state.isNumberProved,
    'below-zero': order.grand_total < 0,
    'no-payment': !order.payment_method,
  };
  return (Object.keys(faults) as OrderFault[]).find((fault) => faults[fault]);
}
