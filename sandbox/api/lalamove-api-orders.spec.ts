import { afterAll, beforeAll, expect, it } from 'vitest';

import type { CourierOrder } from '../../src/app/core/records/courier';
import { openCity, sleeplessShop, wish, type Answer, type TestCity } from '../testing';

let city: TestCity;

beforeAll(async () => {
  city = await openCity('customer', 'owner', 'owner2');
  sleeplessShop(city);
});
afterAll(() => city.close());

const ask = async (method: string, path: string, body?: object, as = 'owner'): Promise<Answer> =>
  city.ask(method, `/lalamove-api-orders${path}`, { as, body });

async function newOrder(): Promise<number> {
  const [dish] = city.city.products.of(1);
  const { body } = await city.ask('POST', '/orders/place-order-v2', {
    as: 'customer',
    body: { ...wish(dish.id), comment: 'Ring twice' },
  });
  const { order } = body;
  city.realtime.tree.update('', {
    [`transaction/orders/${order.id}`]: order,
    [`transaction/order_shops/1/${order.id}`]: order,
  });
  return order.id as number;
}

const quote = (order_id: number, more: object = { service_type: '' }, as?: string) =>
  ask('POST', '/order-quotation/create', { order_id, ...more }, as);

async function call(order_id: number): Promise<Answer> {
  const { form, sender_stop } = (await quote(order_id)).body;
  return ask('POST', '', { order_id, lalamove_api_order_form: form, sender_stop, special_requests: [] });
}

const live = (orderId: number, home = 'orders') =>
  city.realtime.tree.get<CourierOrder>(`transaction/${home}/${orderId}/progress_lalamove_api_order`);

const pass = () => fetch(`${city.origin}/sandbox/scene/later`, { method: 'POST' });
const becomes = (orderId: number, status: string) => expect.poll(() => live(orderId)?.lalamove_status).toBe(status);

it('quotes what the way and the wishes cost, and only to the shop', async () => {
  const id = await newOrder();
  const plain = (await quote(id)).body;
  expect(plain.form.recipients[0]).toMatchObject({
    phone: expect.stringMatching(/^\+84[1-9]\d+$/),
    remarks: 'Ring twice',
  });
  const kept = (await quote(id, { service_type: 'MOTORCYCLE', special_requests: ['THERMAL_BAG'] })).body;
  expect(kept.quotation.delivery_price).toBe(plain.quotation.delivery_price + 5000);
  const market = { lat: 16.0682, lng: 108.2241, address: 'Han Market' };
  const far = (await quote(id, { service_type: '', change_order_ship: market })).body;
  const again = (await quote(id, { service_type: 'MOTORCYCLE', change_order_ship: null })).body;
  expect(again.recipient_stops).toEqual(far.recipient_stops);
  const hanoi = { lat: 21.03, lng: 105.85, address: 'Hanoi' };
  expect((await quote(id, { service_type: '', change_order_ship: hanoi })).body).toMatchObject({
    error_id: 'ERR_OUT_OF_SERVICE_AREA',
    error_message: { message: "The courier doesn't go that far" },
  });
  expect((await quote(id, {}, 'customer')).status).toBe(403);
  expect((await quote(id, {}, 'owner2')).status).toBe(403);
});

it('finds a driver, changes them once, brings the food, and shows it all live', async () => {
  const id = await newOrder();
  const ride = (await call(id)).body.progress_lalamove_api_order;
  expect((await quote(id)).body).toMatchObject({ progress_lalamove_api_order: { id: ride.id } });
  expect(live(id)).toMatchObject({ id: ride.id, lalamove_status: 'ASSIGNING_DRIVER' });
  expect(live(id, 'order_shops/1')?.id).toBe(ride.id);

  const fee = (priorityFee: string) =>
    ask('POST', `/${ride.id}/priority-fee`, { add_priority_fee_form: { priorityFee } });
  expect((await fee('10000')).body.progress_lalamove_api_order.total_price).toBe(ride.total_price + 10_000);
  expect((await fee('10000')).status).toBe(422);

  await pass();
  await becomes(id, 'ON_GOING');
  const first = live(id)!.driver!.id;
  const change = () => ask('PUT', `/${ride.id}/change-driver`, { change_driver_form: { reason: 'DRIVER_LATE' } });
  expect((await change()).status).toBe(422);
  await pass();
  expect((await ask('DELETE', `/${ride.id}`)).status).toBe(422);
  expect((await change()).body.progress_lalamove_api_order.driver_change_count).toBe(1);
  await pass();
  await becomes(id, 'ON_GOING');
  expect(live(id)!.driver!.id).not.toBe(first);

  city.tables.orders.change(city.tables.orders.get(id)!, { status: 4 });
  await pass();
  await becomes(id, 'PICKED_UP');
  await pass();
  await becomes(id, 'COMPLETED');
  await pass();
  await expect.poll(() => live(id)).toBeNull();
  const { body: order } = await city.ask('GET', `/orders/${id}`, { as: 'owner' });
  expect(order.complete_lalamove_api_order.lalamove_status).toBe('COMPLETED');
});

it('can be called off, and called again', async () => {
  const id = await newOrder();
  const ride = (await call(id)).body.progress_lalamove_api_order;
  expect((await ask('DELETE', `/${ride.id}`, undefined, 'customer')).status).toBe(403);
  expect((await ask('DELETE', `/${ride.id}`)).status).toBe(200);
  expect(live(id)).toBeNull();
  expect((await ask('DELETE', `/${ride.id}`)).status).toBe(422);
  expect((await call(id)).body.progress_lalamove_api_order.id).not.toBe(ride.id);
});

it('rides for no order that has ended, and keeps one from being cancelled', async () => {
  const id = await newOrder();
  const cancel = () => city.ask('PUT', `/orders/${id}/change-status/0`, { as: 'owner', body: {} });
  const ride = (await call(id)).body.progress_lalamove_api_order;
  expect((await cancel()).status).toBe(422);
  await ask('DELETE', `/${ride.id}`);
  const { form } = (await quote(id)).body;
  expect((await cancel()).status).toBe(200);
  expect((await ask('POST', '', { order_id: id, lalamove_api_order_form: form })).status).toBe(422);
  expect(live(id)).toBeNull();
});
