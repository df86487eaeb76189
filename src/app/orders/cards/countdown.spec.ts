import { OrderStatus } from '@/core/records/order-status';

import { countdown } from './countdown';

const at = (time: string) => new Date(`2026-05-01T${time}`).getTime();

it.each<[OrderStatus, now: string, changes: object, left?: string, at?: string]>([
  [1, '12:00:00', {}, '55 분', '12:55'],
  [2, '12:00:01', {}, '54 분', '12:55'],
  [2, '12:00:00', { pre_shipping_sec: 1800 }, '30 분', '12:30'],
  [2, '14:00:00', {}, '0 분', '12:55'],
  // The shop's clock is two hours behind the phone's.
  [3, '12:20:00', { created_at: '2026-05-01 10:00:00', updated_at: '2026-05-01 10:20:00' }, '55 분', '13:15'],
  [3, '12:20:00', { updated_at: '' }, '35 분', '12:55'],
  [4, '12:40:30', {}, '04:30', '12:45'],
  [4, '12:46:00', {}, '00:00', '12:45'],
  [4, '12:35:00', { pre_delay_sec: '' }, '05:00', '12:40'],
  [5, '12:40:00', {}],
  [0, '12:40:00', {}],
])('in status %i at %s %o: %s left, there at %s', (status, now, changes, left, there) => {
  const order = {
    status,
    timestamp: at('12:00:00'),
    delivery_start_timestamp: at('12:30:00') / 1000,
    pre_moving_sec: 600,
    pre_delay_sec: 300,
    ...changes,
  };
  expect(countdown(order, at(now))).toEqual(left && { left, at: there });
});
