import { normalize } from './normalize';

describe('normalize', () => {
  it.each<[string, object, object]>([
    ['amounts, counts and states', { price: '75000.00', qty: '2', status: '4' }, { price: 75000, qty: 2, status: 4 }],
    ['what belongs to a record', { shop: { ship_price: '-5.5' } }, { shop: { ship_price: -5.5 } }],
    [
      'yes and no, but no counts',
      { is_blind: '0', is_point: '1', saved_point: 0, user_is_coupon: 1, has_shop_count: '1', selected_shop_id: '1' },
      {
        is_blind: false,
        is_point: true,
        saved_point: false,
        user_is_coupon: true,
        has_shop_count: 1,
        selected_shop_id: '1',
      },
    ],
    ['the records of a list', { items: [{ discount_price: '0' }] }, { items: [{ discount_price: 0 }] }],
    [
      'a list that came as null',
      { option_sets: null, payment_method: null },
      { option_sets: [], payment_method: null },
    ],
    ['what a shop that is gone has left', { shop_id: 7, shop: null }, { shop_id: 7 }],
    ['an order that goes nowhere', { ship: null }, {}],
    ['an empty page of a list', { total: '0' }, { data: [], total: 0 }],
  ])('puts right: %s', (_what, came, meant) => {
    expect(normalize(came)).toEqual(meant);
  });

  it.each<[string, object]>([
    ['ids, telephones and codes', { id: '12', shop_id: '7', telephone: '0905112203', calling_code: '84', code: '123' }],
    ['words, also where a number is usual', { name: '1988', status: 'pending', price: '10,000', total: '' }],
    ['what belongs to no shop', { shop_id: '', shop: null }],
    [
      'what the courier wants back as it was',
      { send_lat: '16.0470', sender_stop: { coordinates: { lat: '16.0470' } } },
    ],
    ['an answer without its rows', { data: null, total: 3 }],
  ])('leaves alone: %s', (_what, came) => {
    expect(normalize(structuredClone(came))).toEqual(came);
  });
});
