/*
 * Asks a running city about its catalogue over HTTP: lists and their filters, who may change a
 * shop, vouchers, and how each route bears nonsense. One city serves all the tests, so what one
 * test changes is there for the next, and some put back what they changed. The last group takes
 * its routes from the handlers themselves, so a new route in a listed family is tried without
 * being named here.
 */
import { afterAll, beforeAll, describe, expect, it } from 'vitest';
import { agencies } from '../api/agencies';
import { areas } from '../api/areas';
import { coupons } from '../api/coupons';
import { home } from '../api/home';
import { maps } from '../api/maps';
import { menuEditing } from '../api/menu-editing';
import { notices } from '../api/notices';
import { ownShops } from '../api/own-shops';
import { products } from '../api/products';
import { promotions } from '../api/promotions';
import { reviews } from '../api/reviews';
import { search } from '../api/search';
import { shops } from '../api/shops';
import { openCity, type TestCity } from '../testing';
import type { ShopRow } from './shop-view';

const families = [
  agencies,
  areas,
  coupons,
  home,
  maps,
  menuEditing,
  notices,
  ownShops,
  products,
  promotions,
  reviews,
  search,
  shops,
];
/**
 * The keys of a family are its routes, a method and a path such as 'GET /user-transactions-mass',
 * which the last group splits at the space.
 */
const routes = families.flatMap((family) => Object.keys(family));

let running: TestCity;
/**
 * A wrapper, because the city doesn't exist until beforeAll has run.
 */
const ask = (...asked: Parameters<TestCity['ask']>) => running.ask(...asked);

beforeAll(async () => {
  running = await openCity('customer', 'owner', 'owner2', 'manager');
});

afterAll(() => running.close());

describe('lists around the customer', () => {
  // The middle of Hoi An, as given among the city's areas. The place is sent as headers, not in
  // the query.
  const hoian = { lat: '15.877', lng: '108.329' };
  const list = async (query: string, headers = {}) =>
    (await ask('GET', `/radius-shops-v4?page=1&${query}`, { headers })).body.data as ShopRow[];

  it('shows other shops elsewhere', async () => {
    const [here, there] = [await list(''), await list('', hoian)];
    expect(here.length).toBeGreaterThan(20);
    expect(there.length).toBeGreaterThan(2);
    // No shop may be in both lists.
    expect(there.filter(({ id }) => here.some((one) => one.id === id))).toEqual([]);
  });

  // Each row pairs a filter with what must then be true of every shop in the list.
  it.each([
    ['shop_category_id=3', (row: ShopRow) => row.shop_category_id === 3],
    ['filter_is_order=true', (row: ShopRow) => row.is_order],
    ['shop_filter_delivery_price=15000', (row: ShopRow) => row.is_delivery && row.pre_delivery_price <= 15_000],
    ['shop_filter_rate=4.5', (row: ShopRow) => row.rate >= 4.5 && row.comments_count > 0],
    ['shop_filter_limit_price=100000', (row: ShopRow) => row.limit_price <= 100_000],
    ['shop_filter_is_event=true', (row: ShopRow) => row.event_count > 0],
    ['shop_filter_etc=has_coupon,can_packing', (row: ShopRow) => row.has_coupon && row.can_packing],
  ])('keeps only what %s asks for', async (query, fits) => {
    const rows = await list(query);
    // An empty list would pass the next check without proving anything.
    expect(rows.length).toBeGreaterThan(0);
    expect(rows.filter((row) => !fits(row))).toEqual([]);
  });

  // Each function gives a number that must not fall from one row to the next. Where the highest
  // comes first, as with ratings, the number is negated: 4.8 before 4.5 becomes -4.8 before -4.5.
  // A delivery time that doesn't start with a number counts as 999 and so belongs at the end.
  it.each([
    ['distance', (row: ShopRow) => row.distance],
    ['rate', (row: ShopRow) => -row.rate],
    ['order', (row: ShopRow) => -row.all_trx_count],
    ['delivery_time', (row: ShopRow) => parseInt(row.delivery_time_text) || 999],
  ])('orders by %s', async (column, rank) => {
    // Shops without reviews are left out before the order is compared.
    const ranks = (await list(`sort_column=${column}`)).filter((row) => row.comments_count).map(rank);
    // The copy is needed because sort changes the array in place, and the check would compare it
    // with itself.
    expect(ranks).toEqual([...ranks].sort((a, b) => a - b));
  });

  it('pages without gaps', async () => {
    const ids: number[] = [];
    // The server's has_next_page ends the loop. On the last page, the ids gathered must be as many
    // as the total it reports.
    for (let page = 1, more = true; more; page++) {
      const { body } = await ask('GET', `/radius-shops-v4?page=${page}`);
      ids.push(...body.data.map(({ id }: { id: number }) => id));
      more = body.has_next_page;
      if (!more) expect(ids).toHaveLength(body.total);
    }
    // A shop that came on two pages would make the set smaller than the list.
    expect(new Set(ids).size).toBe(ids.length);
  });
});

describe('a shop belongs to its owner', () => {
  // The first column only names the case in the title. An empty name asks without signing in,
  // hence 401 and not 403.
  it.each([
    ['nobody', '', 401],
    ['a customer', 'customer', 403],
    ['another owner', 'owner2', 403],
    ['the owner', 'owner', 200],
    ['a manager', 'manager', 200],
  ])('%s changes it: %s %i', async (_, as, status) => {
    const product = running.city.products.of(1)[0];
    // Four ways to the same shop, its product included, must agree on who is let in. Promise.all
    // keeps the answers in the order of the requests.
    const asked = await Promise.all([
      ask('PUT', '/shops/1', { as, body: { blackboard: 'x' } }),
      ask('PUT', '/shops/1/sales-status', { as, body: {} }),
      ask('GET', '/shops/1', { as }),
      ask('PUT', `/products/${product.id}`, { as, body: { stock: 5 } }),
    ]);
    expect(asked.map((answer) => answer.status)).toEqual([status, status, status, status]);
  });

  it('and not everything about it is theirs to change', async () => {
    // Fields that an owner sends but must not be able to set on an existing shop.
    const closed = {
      name: '새 이름',
      premium_end_at_static: '2099-01-01 00:00:00',
      point: 9e9,
      user_id: 1,
      workers: [],
      shop_class: 'normal',
    };
    // The telephone is the one field here that may change. It shows that the request was carried
    // out and the others were passed over, not that all of it was refused.
    const body = { ...closed, telephone: '905112233' };
    // The name is read before the request, to compare with afterwards.
    const { name } = running.city.shops.get(2)!;
    await ask('PUT', '/shops/2', { as: 'owner', body });
    expect(running.city.shops.get(2)).toMatchObject({
      name,
      telephone: '905112233',
      user_id: 3,
      point: 500_000,
      shop_class: 'partner',
    });

    // A new shop does take its name from the request, but its owner is the one who is signed in,
    // it starts without points, and it can't approve itself.
    const started = { ...closed, lat: 16.05, lng: 108.24, is_approve: true };
    const { body: shop } = await ask('POST', '/shops', { as: 'owner', body: started });
    expect(shop).toMatchObject({ name: '새 이름', user_id: 3, point: 0, is_approve: false });
  });

  // The columns are the shop's methods before, what the owner sends, and what must be kept. In the
  // second row the owner leaves out online-card, and it comes back at the end. In the third the
  // shop didn't have it, so it is dropped from what was sent.
  it.each([
    ['stays', 'meet-cash,online-card', 'bank-transfer,meet-cash,online-card', 'bank-transfer,meet-cash,online-card'],
    ['can’t be dropped', 'meet-cash,online-card', 'meet-cash', 'meet-cash,online-card'],
    ['can’t be taken up', 'meet-cash', 'online-card,meet-cash', 'meet-cash'],
  ])('keeps the order in which its owner wants to be paid; the card %s', async (_, before, payment_methods, after) => {
    // The check below reads this same record after the request, so it relies on the table changing
    // records in place.
    const shop = running.city.shops.change(running.city.shops.get(2)!, { payment_methods: before });
    await ask('PUT', '/shops/2', { as: 'owner', body: { payment_methods } });
    expect(shop.payment_methods).toBe(after);
  });

  it('can’t be changed by its owner, not even closed, when the operator says so', async () => {
    // The lock stays on shop 3 after this test.
    await ask('PUT', '/shops/3', { as: 'manager', body: { disabled_modify: true } });
    const body = { holiday: true };
    for (const path of ['/shops/3', '/shops/3/sales-status']) {
      expect((await ask('PUT', path, { as: 'owner', body })).status).toBe(403);
    }
    expect(running.city.shops.get(3)!.holiday).toBe(false);
    // The same body from a manager goes through, so the refusal above came from who asked and not
    // from what was asked.
    expect((await ask('PUT', '/shops/3/sales-status', { as: 'manager', body })).status).toBe(200);
  });

  it('closes at once when its owner says so', async () => {
    await ask('PUT', '/shops/1/sales-status', { as: 'owner', body: { holiday: true } });
    const { body } = await ask('GET', '/shop-page/1/index');
    // The label says that the shop is closed today. Its products can't be ordered either, which
    // the next check looks at.
    expect(body.shop).toMatchObject({ is_order: false, is_order_label: '오늘휴무' });
    const [first] = body.product_categories_data.product_categories;
    expect(first.products.some((row: { is_order: boolean }) => row.is_order)).toBe(false);
    // Opens shop 1 again for the tests that follow.
    await ask('PUT', '/shops/1/sales-status', { as: 'owner', body: { holiday: false } });
  });
});

it('has a thousand more shops when a developer wants them', async () => {
  // The added shops stay in the shared city, so the tests on lists run before this one.
  await fetch(`${running.origin}/sandbox/scene/thousand`, { method: 'POST' });
  const { body } = await ask('GET', '/radius-shops-v4?shop_category_id=1');
  expect(body.total).toBeGreaterThan(1000);
});

it('gives each customer a voucher once', async () => {
  const { body } = await ask('GET', '/coupons/shops/1/shop_coupons', { as: 'customer' });
  const path = `/coupons/${body.shop_coupons[0].id}/download`;
  // The second request starts after the first has been answered, so it is surely the repeated one
  // and gets the 422.
  const statuses = [await ask('POST', path, { as: 'customer' }), await ask('POST', path, { as: 'customer' })];
  expect(statuses.map(({ status }) => status)).toEqual([200, 422]);
  const held = await ask('GET', '/users/my/coupons', { as: 'customer' });
  expect(held.body.data[0]).toMatchObject({ shop: { name: 'Bún Chả Cô Ba' } });
});

describe('odd questions', () => {
  // A shop and a product that exist meet every body.
  const values = [...'1111', ...Array<string>(4).fill('1000'), '0', '-1', 'abc', '__proto__', '%00', '1e999', "'--"];
  const odd = ['NaN', '-1', '__proto__', '<b>', ',,,', '9'.repeat(400)];
  const names =
    'page width lat lng ids fields search_text search_type category_id depth parent_id sort_column sort_key sort_name ' +
    'sort_direction shop_category_id shop_filter_etc shop_filter_rate filter_price filter_tag latest_shop_ids zoom height';
  // From an empty body to wrong types at every depth: null in lists, text where a list belongs, a
  // number too large to be finite.
  const bodies = [
    {},
    { name: null, price: {}, files: 'x', translations: [null, 3], option_sets: [{ options: [null] }, 'x'], stock: 'y' },
    {
      name: 'x',
      price: '1e999',
      currency: 'x',
      timezone: 7,
      payment_methods: ['a'],
      sale_time_weeks: [{}],
      radius: null,
    },
    {
      name: ['x'],
      shop_id: 1,
      category_id: 100,
      files: [{}, { url: 4 }],
      weekly_holiday: {},
      sales_time_start: 'noon',
    },
  ];

  it.each(routes)('%s never fails', async (route) => {
    const [method = '', path = ''] = route.split(' ');
    // Keeps the last request for each status, so a failure shows a request that caused it.
    const statuses = new Map<number, string>();
    for (const [i, value] of values.entries()) {
      // The odd values move on by one with each request, so a name meets different ones. For i =
      // 1, page gets '-1' and width gets '__proto__'.
      const query = names.split(' ').map((name, j) => `${name}=${encodeURIComponent(odd[(i + j) % odd.length])}`);
      // Every parameter in the path gets the same value. Only odd positions carry the query.
      const asked = path.replace(/:\w+/g, value) + (i % 2 ? `?${query.join('&')}` : '');
      const body = method === 'GET' ? undefined : bodies[i % bodies.length];
      const headers = { lat: odd[i % odd.length], lng: '108', locale: i % 2 ? 'xx' : 'th' };
      // Positions 4, 9 and 14 ask without signing in; the others ask as a manager, who gets past
      // more of the checks on rights.
      const { status } = await ask(method, asked, { as: i % 5 === 4 ? '' : 'manager', body, headers });
      statuses.set(status, `${method} ${asked} ${JSON.stringify(body)}`);
    }
    // Refusals are fine here; what may not happen is a status of 500 or more.
    expect([...statuses].filter(([status]) => status >= 500)).toEqual([]);
  });

  // Has to come after the odd requests, as it shows that nothing they wrote breaks the main pages.
  it('leave a city that still answers', async () => {
    for (const path of [
      '/home-index',
      '/home-shops-products-v2',
      '/radius-shops-v4',
      '/shop-page/1/index',
      '/myshops',
    ]) {
      expect((await ask('GET', path, { as: 'owner' })).status).toBe(200);
    }
  });
});
