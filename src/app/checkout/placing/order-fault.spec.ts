import { OrderFault, OrderState, orderFault } from './order-fault';

const sound: OrderState = {
  isOffline: false,
  shop: { on_pre_order: false, limit_price: 80_000 },
  order: { reservation_date: null, sub_total: 80_000, grand_total: 0, payment_method: 'meet-cash' },
  isLocation: true,
  isReached: true,
  hasAddress: true,
  addressDetail: '2F',
  isNumberWrong: false,
  isNumberProved: true,
};

describe('what keeps an order from being placed', () => {
  it.each<[string, Partial<OrderState>, OrderFault | undefined]>([
    ['nothing, at the least amount and free of charge', {}, undefined],
    ['a lost line, before anything else', { isOffline: true, isReached: false }, 'offline'],
    ['a closed shop without a time', { shop: { ...sound.shop, on_pre_order: true }, isReached: false }, 'no-time'],
    ['too little for the way', { order: { ...sound.order, sub_total: 79_999 } }, 'too-little'],
    ['a place that is too far', { isReached: false, hasAddress: false }, 'too-far'],
    ['a blank floor', { addressDetail: '  ' }, 'no-detail'],
    [
      'nothing about the place when the customer comes for it',
      { isLocation: false, isReached: false, hasAddress: false, shop: { ...sound.shop, limit_price: 900_000 } },
      undefined,
    ],
    ['a number that nobody has proved', { isNumberProved: false }, 'unproved-number'],
    ['a voucher worth more than the order', { order: { ...sound.order, grand_total: -1 } }, 'below-zero'],
    ['no way to pay', { order: { ...sound.order, payment_method: '' } }, 'no-payment'],
  ])('%s', (_, state, fault) => {
    expect(orderFault({ ...sound, ...state })).toBe(fault);
  });
});
