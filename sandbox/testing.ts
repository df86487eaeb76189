import type { Shop } from './city/records';
import { alwaysOpen } from './running-orders';
import { startCity, type RunningCity } from './server';

export interface Asked {
  /** Who asks: "customer" for customer@tovelo.test, nobody without it. */
  as?: string;
  body?: unknown;
  headers?: Record<string, string>;
}

export interface Answer {
  status: number;
  // eslint-disable-next-line @typescript-eslint/no-explicit-any -- tests look into answers of every shape
  body: any;
}

export interface TestCity extends RunningCity {
  ask(method: string, path: string, asked?: Asked): Promise<Answer>;
}

/** A city of a test's own, in which the named people have signed in. */
export async function openCity(...people: string[]): Promise<TestCity> {
  const running = await startCity({ port: 0 });
  const tokens = new Map<string, string>();

  const ask = async (method: string, path: string, { as, body, headers }: Asked = {}): Promise<Answer> => {
    const isRaw = typeof body === 'string' || body instanceof FormData;
    const answer = await fetch(`${running.origin}/api${path}`, {
      method,
      headers: {
        locale: 'en',
        ...(as && { authorization: `Bearer ${tokens.get(as)}` }),
        ...(body !== undefined && !(body instanceof FormData) && { 'content-type': 'application/json' }),
        ...headers,
      },
      ...(body !== undefined && { body: isRaw ? body : JSON.stringify(body) }),
    });
    const text = await answer.text();
    const isJson = answer.headers.get('content-type')?.includes('json');
    return { status: answer.status, body: isJson ? (JSON.parse(text) as unknown) : text };
  };

  for (const name of people) {
    const answer = await ask('POST', '/login', { body: { email: `${name}@tovelo.test`, password: 'tovelo1234' } });
    tokens.set(name, (answer.body as { token: string }).token);
  }
  return { ...running, ask };
}

/** Mrs Ba's noodle shop, open day and night, whenever a test runs. Its dishes come without a choice that must be made. */
export function sleeplessShop({ city }: TestCity, changes: Partial<Shop> = {}): Shop {
  for (const dish of city.products.of(1)) {
    city.products.change(dish, { option_sets: dish.option_sets.filter(({ type }) => type !== 'single') });
  }
  return city.shops.change(city.shops.get(1)!, { ...alwaysOpen, ...changes });
}

let rooms = 0;

/** What the app sends to order three of this dish. */
export const wish = (productId: number) => ({
  shop_id: 1,
  type: 'delivery',
  room_id: `room-${++rooms}`,
  payment_method: 'meet-cash',
  items: [{ product: { id: productId, price: 1 }, qty: 3, options: [] }],
  ship: { lat: 16.0522, lng: 108.2449, address: '24 An Thượng 4', address_detail: '2F' },
});
