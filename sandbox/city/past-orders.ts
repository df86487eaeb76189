import type { OrderType } from '../../src/app/core/records/order';
import type { Tables, Destination, Invoice, OrderLine, PlacedOrder } from '../api/tables';
import { countViews } from '../api/figures';
import { partnerOf, stretch } from '../api/order-terms';
import { bill, type Line } from '../api/totals';
import type { City } from './city';
import { daysFrom, momentOf, stamp } from './dates';
import { distance, feeOver } from './delivery';
import { dice } from './dice';
import { isoIn } from './hours';
import { pointsOf } from './money';
import { ids } from './people';
import { discountOf, isAvailable, isOnMenu, optionRow, requiredSets } from './product-view';
import type { Person, Shop } from './records';
import { fullAddress, house, streets } from './streets';

const dayLength = 86_400_000;

/** How a day's orders spread over its hours: a digit for each from seven o'clock on. */
const hours = (weights: string) => [...weights].flatMap((weight, i) => Array<number>(Number(weight)).fill(7 + i));
const meals = hours('1112684212587421');
const cups = hours('4664234664223210');
const visits = hours('0123334555543210');

/** Monday to Sunday, in tenths of an ordinary day. */
const week = [8, 7, 9, 9, 11, 14, 13];

/** What the customers to sign in as have had: the shop, how many days ago and at which hour. */
const own: [customer: number, shop: number, daysAgo: number, hour: number][] = [
  [ids.customer, 1, 20, 18],
  [ids.customer2, 4, 16, 19],
  [ids.customer, 2, 13, 9],
  [ids.customer, 4, 9, 19],
  [ids.customer2, 1, 8, 12],
  [ids.customer, 1, 5, 12],
];

interface Plan {
  shop: Shop;
  customer: Person;
  at: number;
  throws: (sides: number) => number;
}

/** Who ordered where and when, oldest first. A day that is over looks the same whenever the city starts. */
function plans(city: City, now: Date): Plan[] {
  const here = new Date(now.getTime() + 7 * 3_600_000);
  const today = Math.floor(here.getTime() / dayLength);
  const first = Date.UTC(here.getUTCFullYear(), here.getUTCMonth() - 1, 1) / dayLength;
  const people = city.people.all().filter(({ id, roles }) => id > ids.manager && !roles.length);
  // Shops open around the hour at which the city starts; early in the morning their day began at midnight.
  const sooner = here.getUTCHours() < 9 ? 7 : 0;
  const begin = (day: number, hour: number) => day * dayLength + (hour - 7 - (day === today ? sooner : 0)) * 3_600_000;
  const found: Plan[] = [];
  for (const shop of city.shops.all()) {
    const usual = shop.recent_trx_count / 30;
    const isWatched = shop.user_id === ids.owner || shop.user_id === ids.owner2;
    const perDay = isWatched ? 6 + 1.6 * usual : usual;
    const when = shop.shop_category_id === 9 ? cups : shop.shop_category_id > 9 ? visits : meals;
    for (let day = first; day <= today; day++) {
      const throws = dice(shop.id * 100_000 + day);
      const wanted = (perDay * week[(day + 3) % 7] * (7 + throws(7))) / 100;
      for (let count = Math.floor(wanted + throws(100) / 100); count > 0; count--) {
        // Some customers come again and again, different ones in each shop.
        const customer =
          people[(shop.id * 37 + Math.min(throws(people.length), throws(people.length))) % people.length];
        const at = begin(day, when[throws(when.length)]) + throws(3600) * 1000;
        if (customer.id !== shop.user_id) found.push({ shop, customer, at, throws });
      }
    }
  }
  for (const [customer, shop, daysAgo, hour] of own) {
    const at = begin(today - daysAgo, hour) + 1_260_000;
    found.push({ shop: city.shops.get(shop)!, customer: city.people.get(customer)!, at, throws: dice(daysAgo) });
  }
  // Leaves out the last hour, whose orders would still be on their way.
  return found.filter(({ at }) => at < now.getTime() - 4_000_000).sort((a, b) => a.at - b.at);
}

interface Dish {
  line: Omit<OrderLine, 'id' | 'qty'>;
  priced: Omit<Line, 'qty'>;
}

/** What a shop sells, each with the choices that must be made. */
function menuOf(city: City, shop: Shop): Dish[] {
  const dishes = city.products.of(shop.id).filter((one) => isAvailable(one) && isOnMenu(city, one));
  return dishes.map((product) => {
    const { discount, discount_price } = discountOf(shop, product);
    const { id: product_id, price, is_option_discount } = product;
    const options = requiredSets(product).map((set) => set.options.find(({ disabled }) => !disabled)!);
    return {
      line: { product_id, product_price: price, discount, is_option_discount, options },
      priced: {
        product: { price, discount_price, shop_discount_limit: shop.is_discount ? shop.discount_limit : 0 },
        options: options.map((option) => optionRow(option, product, discount, 'vi')),
      },
    };
  });
}

/** One to three dishes, more often from the top of the menu, and more until the shop would deliver them. */
function choose(menu: Dish[], least: number, throws: (sides: number) => number) {
  const chosen = new Map<Dish, number>();
  let sum = 0;
  for (let i = throws(3); i >= 0 || sum < least; i--) {
    const dish = menu[Math.min(throws(menu.length), throws(menu.length), throws(menu.length))];
    chosen.set(dish, (chosen.get(dish) ?? 0) + 1);
    sum += dish.line.product_price;
  }
  return [...chosen].map(([dish, qty]) => ({ ...dish, qty }));
}

function typeOf(shop: Shop, throws: (sides: number) => number): OrderType {
  if (!shop.can_packing) return 'reservation';
  return shop.is_delivery && throws(6) ? 'delivery' : 'packing';
}

/** Asks once for what doesn't change from order to order. */
function remembered<K, V>(find: (key: K) => V): (key: K) => V {
  const known = new Map<K, V>();
  return (key) => {
    const value = known.get(key) ?? find(key);
    known.set(key, value);
    return value;
  };
}

/** The way to somebody's door, or to where they stay in the shop's town, and what it costs. */
function wayTo(shop: Shop, user: Person): { ship: Destination; fee: number } {
  const near = streets.filter(({ quarter }) => (quarter === 'Hội An') === (shop.city === 'hoian'));
  const street = near[(user.id * 7) % near.length];
  const number = 1 + ((user.id * 13) % street.numbers);
  const at = house(street, number);
  const km = Number(distance(shop, at).toFixed(2));
  const { name: buyer_name, calling_code, telephone } = user;
  const address = fullAddress(street, number);
  return {
    fee: feeOver(shop, km),
    ship: { ...at, address, address_detail: '', buyer_name, calling_code, telephone, ...stretch(shop, km) },
  };
}

/**
 * What the city ordered since the first day of last month, finished or called off, so that its figures have a past.
 * These are orders like those placed today: ask for them through `api/figures.ts`, and whatever is ordered while the
 * city runs counts at once.
 */
export function openPast(tables: Tables, city: City, now = new Date()): void {
  const menu = remembered((shop: Shop) => menuOf(city, shop));
  const ways = remembered((shop: Shop) => remembered((user: Person) => wayTo(shop, user)));
  const past = plans(city, now).map(({ shop, customer, at, throws }, i): Omit<PlacedOrder, 'id'> => {
    const type = typeOf(shop, throws);
    const { ship, fee } = ways(shop)(customer);
    const lines = choose(menu(shop), Math.max(shop.limit_price, 50_000), throws);
    const sums = bill(
      lines.map(({ priced, qty }) => ({ ...priced, qty })),
      {
        type,
        fee,
        is_pickup: false,
        is_courier: shop.delivery_type === 'lalamove',
        limit_free_price: shop.limit_free_price,
        packing_discount_price: shop.packing_discount_price,
      },
    );
    const goods = sums.sub_total - sums.discount_amount;
    const isCalledOff = customer.id > ids.manager && throws(20) === 0;
    const payments = shop.payment_methods.split(',');
    const payment_method = payments[throws(5) < 2 ? 0 : throws(payments.length)];
    const minutes = shop.cooking_minute + 8 + throws(25);
    const created_at = stamp(new Date(at));
    const ended = stamp(new Date(at + minutes * 60_000));
    return {
      // No spreads: they would make thousands of such records slow.
      sub_total: sums.sub_total,
      discount_amount: sums.discount_amount,
      packing_discount_price: sums.packing_discount_price,
      ship_price: sums.ship_price,
      payment_point: 0,
      grand_total: sums.grand_total,
      user_id: customer.id,
      shop_id: shop.id,
      room_id: `past-${i + 1}`,
      type,
      is_pickup: false,
      status: isCalledOff ? 0 : 6,
      items: lines.map(({ line, qty }, at) => ({ ...line, id: at + 1, qty })),
      ship,
      discount: shop.is_discount ? shop.discount : 0,
      use_point: 0,
      user_coupon_id: null,
      currency: shop.currency,
      payment_method,
      meet_cash_method: payment_method === 'meet-cash' ? shop.currency : '',
      bank_account: payment_method === 'bank-transfer' ? shop.bank_account : '',
      comment: '',
      service_product_id: null,
      review_service_product_id: null,
      reservation_date: type === 'reservation' ? isoIn(momentOf(ended), shop.timezone) : null,
      worker_id: null,
      agency_id: null,
      delivery_type: '',
      shop_delivery_type: partnerOf(shop, type),
      delivery_order_id: null,
      delivery_room_id: '',
      grab_price: null,
      cooking_minute: shop.cooking_minute,
      pre_moving_sec: type === 'delivery' ? ship.delivery_duration_value : 0,
      pre_delay_sec: 0,
      arrived_count: 0,
      reply_time: Math.round((shop.reply_time * (5 + throws(11))) / 10),
      delivery_time: isCalledOff ? null : ended,
      delivery_start_timestamp: null,
      save_point: pointsOf(goods, shop.save_point_percent),
      benefit_point: pointsOf(goods, customer.level),
      saved_point: false,
      timestamp: at,
      created_at,
      updated_at: ended,
      is_deleted: false,
    };
  });
  tables.orders.addPast(past);
  // Several views for each order, as people look before they order.
  for (const { id, shop_id, created_at, timestamp } of tables.orders.all()) {
    countViews(tables, shop_id, created_at, 3 + (id % 4));
    countViews(tables, shop_id, stamp(new Date(timestamp + ((id % 7) - 3) * 3_600_000)), 2 + (id % 5));
  }
  tables.invoices.addPast(tables.orders.all().flatMap((order) => cardPayment(city, order)));
  countLately(tables, city, now);
}

/** Shops show how many orders they had in thirty days. */
function countLately(tables: Tables, city: City, now: Date): void {
  const month = stamp(daysFrom(now, -30));
  const counts = new Map<number, number>();
  for (const { shop_id, created_at } of tables.orders.all()) {
    if (created_at > month) counts.set(shop_id, (counts.get(shop_id) ?? 0) + 1);
  }
  for (const shop of city.shops.all()) shop.recent_trx_count = counts.get(shop.id) ?? 0;
}

function cardPayment(city: City, order: PlacedOrder): Omit<Invoice, 'id'>[] {
  if (order.payment_method !== 'online-card') return [];
  const { id, user_id, status, grand_total, currency, created_at, updated_at } = order;
  return [
    {
      user_id,
      payment_transaction_id: `${(id * 7_368_787).toString(16)}${id.toString(16)}`,
      wish: null,
      order_id: id,
      status: status === 0 ? 'refunded' : 'paid',
      grand_total,
      currency,
      card_id: null,
      keeps_card: false,
      locale: city.people.get(user_id)!.locale,
      timezone: 'Asia/Ho_Chi_Minh',
      back: '',
      created_at,
      updated_at: status === 0 ? updated_at : created_at,
    },
  ];
}
