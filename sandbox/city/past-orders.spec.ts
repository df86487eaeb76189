import { expect, it } from 'vitest';

import { Tables } from '../api/tables';
import { cardPayments, customersOf, day, perHour, soldIn } from '../api/figures';
import { createCity } from './city';
import { daysFrom } from './dates';
import { openPast } from './past-orders';

function open(now: Date) {
  const city = createCity(now);
  const tables = new Tables(city);
  openPast(tables, city, now);
  return { city, tables };
}

const evening = new Date('2026-05-20T13:00:00Z');
const { tables } = open(evening);

it('remembers orders whose sums hold and whose ids lead up to the first new one', () => {
  const orders = tables.orders.all();
  expect(orders.at(-1)!.id).toBe(48_200);
  expect(orders[0].created_at).toMatch(/^2026-04-01/);
  const wrong = orders.filter(
    ({ sub_total, discount_amount, ship_price, grand_total }) =>
      grand_total !== sub_total - discount_amount + ship_price || grand_total <= 0,
  );
  expect(wrong).toEqual([]);
  expect(orders.filter(({ timestamp }) => timestamp > evening.getTime())).toEqual([]);
});

it('has the same yesterday whenever it starts', () => {
  const yesterday = { from: '2026-05-19', to: '2026-05-19' };
  const later = open(daysFrom(evening, 1));
  const sums = (one: Tables) => perHour(soldIn(one, [1], yesterday), ({ grand_total }) => grand_total);
  expect(sums(later.tables)).toEqual(sums(tables));
  expect(day(new Date('2026-05-19T17:30:00Z'))).toBe('2026-05-20');
});

it('lets payments and customers agree with the orders', () => {
  const paid = cardPayments(tables);
  expect(paid.length).toBeGreaterThan(300);
  expect(paid.filter(({ invoice, order }) => invoice.grand_total !== order.grand_total)).toEqual([]);
  const orders = [...customersOf(tables, 1).values()].flat().filter(({ status }) => status);
  expect(orders).toHaveLength(soldIn(tables, [1]).length);
});
