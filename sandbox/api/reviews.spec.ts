import { afterAll, beforeAll, describe, expect, it } from 'vitest';

import { openCity, sleeplessShop, wish, type Answer, type TestCity } from '../testing';

let city: TestCity;

beforeAll(async () => {
  city = await openCity('customer', 'customer2', 'owner', 'owner2');
  sleeplessShop(city);
});
afterAll(() => city.close());

const ask = async (method: string, path: string, as?: string, body?: unknown): Promise<Answer> =>
  city.ask(method, path, { as, body });

/** An order of the customer's that has just been brought. */
async function completed(): Promise<number> {
  const dish = city.city.products.of(1)[0].id;
  const { body } = await ask('POST', '/orders/place-order-v2', 'customer', wish(dish));
  const order = city.tables.orders.get(body.order.id)!;
  city.tables.orders.change(order, { status: 6 });
  return order.id;
}

const review = (changes: object = {}) => ({
  shop_id: 1,
  order_id: '',
  parent_id: '',
  comment: 'Lovely',
  rating: 4,
  is_owner: false,
  product_comments: [],
  selected_options: [],
  files: [],
  ...changes,
});

const newest = async (as?: string): Promise<Answer['body']> =>
  (await ask('GET', '/shops/1/reviews?sort_name=resent', as)).body.data[0];

describe('a review of an order', () => {
  it('counts at once, earns once and stays one, however often it is sent', async () => {
    const order_id = await completed();
    const before = (await ask('GET', '/shops/1/shop-comment-info')).body;
    const { point } = (await ask('GET', '/me', 'customer')).body;

    const form = (await ask('GET', `/shops/1/shop-comments/new/edit?order_id=${order_id}&parent_id=`, 'customer')).body;
    expect(form).toMatchObject({ order_id: String(order_id), parent_id: '' });
    const product_comments = [{ ...form.product_comments[0], selected_up: true, comment: 'Crisp' }];
    const first = await ask('POST', '/shop-comments', 'customer', review({ order_id, product_comments }));
    const again = await ask('POST', '/shop-comments', 'customer', review({ order_id, comment: 'Lovely!', rating: 5 }));
    expect(again.body).toMatchObject({ id: first.body.id, comment: 'Lovely!' });

    const after = (await ask('GET', '/shops/1/shop-comment-info')).body;
    expect(after.comments_count).toBe(before.comments_count + 1);
    expect(after.rating_count.rating_5).toBe(before.rating_count.rating_5 + 1);
    const { save_point, benefit_point } = city.tables.orders.get(order_id)!;
    expect((await ask('GET', '/me', 'customer')).body.point).toBe(point + save_point + benefit_point);
  });

  it('is for whoever ordered, in time', async () => {
    const order_id = await completed();
    expect((await ask('POST', '/shop-comments', 'customer2', review({ order_id }))).status).toBe(403);
    const order = city.tables.orders.get(order_id)!;
    city.tables.orders.change(order, { timestamp: Date.now() - 3 * 86_400_000 });
    expect((await ask('POST', '/shop-comments', 'customer', review({ order_id }))).status).toBe(422);
  });
});

it('what is written for the owner is read by owner and author alone, answer included', async () => {
  const order_id = await completed();
  const secret = review({ order_id, is_owner: true, comment: 'Too salty', files: [{ url: '/x.png' }] });
  const { id } = (await ask('POST', '/shop-comments', 'customer', secret)).body;
  const answer = review({ parent_id: id, comment: 'Less salt, promised' });
  expect((await ask('POST', '/shop-comments', 'customer2', answer)).status).toBe(403);
  expect((await ask('POST', '/shop-comments', 'owner', answer)).status).toBe(200);
  await ask('PUT', `/shop-comments/${id}/pin`, 'owner', {});

  for (const as of ['customer', 'owner']) {
    expect(await newest(as)).toMatchObject({ id, comment: 'Too salty', descendants: [{ comment: answer.comment }] });
  }
  expect(await newest('customer2')).toMatchObject({ id, is_owner: true, comment: '' });
  const { owner_id } = { owner_id: city.city.shops.get(1)!.user_id };
  const paths = [
    '/shops/1/reviews?sort_name=resent',
    '/shops/1/name-review-info?sort_name=resent',
    `/users/${owner_id}/reviews`,
    '/users/1/reviews',
    `/shop-comments-display/${id}`,
    `/shop-comments-simple-display/${id}`,
    '/shops/1/images?page=1',
  ];
  for (const path of paths) {
    for (const as of ['customer2', undefined]) {
      expect(JSON.stringify((await ask('GET', path, as)).body)).not.toMatch(/salt|x\.png/);
    }
  }
});

it('a shop has one pinned review, which only its people choose', async () => {
  const [first, second] = (await ask('GET', '/shops/1/reviews?sort_name=recommend')).body.data;
  expect((await ask('PUT', `/shop-comments/${first.id}/pin`, 'owner2', {})).status).toBe(403);
  for (const { id } of [first, second]) await ask('PUT', `/shop-comments/${id}/pin`, 'owner', {});
  expect(city.city.reviews.of(1).filter(({ is_pin }) => is_pin)).toMatchObject([{ id: second.id }]);
  await ask('PUT', `/shop-comments/${second.id}/pin`, 'owner', {});
  expect((await ask('GET', '/shops/1/name-review-info')).body.rate_info.shop_comment_pin).toBeNull();
});

it('a text with a link waits until somebody has looked at it', async () => {
  const order_id = await completed();
  const comment = 'Cheaper at https://example.com';
  const { id } = (await ask('POST', '/shop-comments', 'customer', review({ order_id, comment }))).body;
  expect(await newest('customer')).toMatchObject({ id, is_pending: true });
  expect((await newest('customer2')).id).not.toBe(id);
});
