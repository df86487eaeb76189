import { TestBed } from '@angular/core/testing';

import { provideTextsIn } from '../../../testing/texts';
import { FixedOrderStatusLabelPipe, OrderStatusColorPipe, OrderTypeLabelPipe } from './order-status';

describe('the status of an order', () => {
  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideTextsIn('en'), FixedOrderStatusLabelPipe, OrderTypeLabelPipe],
    }),
  );

  type Arguments = Parameters<FixedOrderStatusLabelPipe['transform']>;

  it.each<[Arguments, string]>([
    [[4, 'reservation'], 'Our staff is on the way'],
    [[5], 'Staff arrived'],
    [['5', 'delivery'], 'Staff arrived'],
    [[5, 'packing'], 'Pick up is ready now'],
    [[5, 'reservation'], 'Staff arrived'],
    [[5, 'reservation', true], 'Staff arrived'],
    [[5, 'reservation', false], 'Reservation is ready'],
    [[5, 'reservation', null], 'Reservation is ready'],
    [[5, ''], 'Reservation is ready'],
    [[6], 'Delivery completed'],
    [[6, 'packing'], 'Service has been completed'],
    [[0, 'packing'], 'Order canceled'],
    [[7], 'Order pending'],
    [[''], 'Order pending'],
    [[null], 'Order pending'],
  ])('says for %j "%s"', (values, text) => {
    expect(TestBed.inject(FixedOrderStatusLabelPipe).transform(...values)).toBe(text);
  });

  it('has no colour of its own where there is no status', () => {
    const pipe = new OrderStatusColorPipe();
    expect([0, '3', 6, 7, '', null].map((status) => pipe.transform(status))).toEqual([
      'danger',
      'blue',
      'cyan',
      'medium',
      'medium',
      'medium',
    ]);
  });

  it.each([
    ['배달주문하기', 'delivery', 'Delivery order'],
    ['배달주문하기', 'packing', 'Pick up order'],
    ['배달주문하기', 'reservation', 'Reservation order'],
    ['배달비와 배달비', 'reservation', '픽업비와 배달비'],
  ])('words %s for %s as %s', (key, type, text) => {
    expect(TestBed.inject(OrderTypeLabelPipe).transform(key, type)).toBe(text);
  });
});
