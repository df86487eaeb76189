import { refuse, type RequestContext } from './api/context';
import type { City } from './city/city';
import { withThousandShops } from './city/shops';
import { Table } from './city/table';
import { later } from './couriers';
import { evening, goOn, oneMore, rush } from './evening';
import { rideOut } from './riders';
import { promised } from './promised';
import { lunchtime, talkative } from './running-orders';

/** How the city behaves; tests and curious people change it while it runs. */
export interface Scene {
  /** Every answer of the backend takes this many milliseconds more. */
  delay: number;
  /** The next answer of the backend, or all of them, fail with this status. */
  fail?: { status: number; once: boolean } | undefined;
  /** Changes the answer to a request such as "GET /shops/:id/base". */
  tell?: (route: string, answer: unknown) => unknown;
  /** Changes how a field of an answer is written. */
  write?: (name: string, value: unknown) => unknown;
  /** Changes the city when the scene begins, or returns another one to show. */
  begin?: (city: City, world: Pick<RequestContext, 'tables' | 'realtime'>) => City | void;
  /** Keeps changing the city from then on; returns how to end that. */
  live?: (world: Pick<RequestContext, 'city' | 'tables' | 'realtime'>) => () => void;
}

const usual: Scene = { delay: 0 };

/** The same people in the same streets, before the first shop opened. */
const withoutShops = (city: City): City => ({
  ...city,
  shops: new Table('user_id'),
  menuCategories: new Table('shop_id'),
  products: new Table('shop_id'),
  reviews: new Table('shop_id'),
  vouchers: new Table('shop_id'),
  issuedVouchers: new Table('user_id'),
  notices: new Table('category'),
  promotions: new Table('id'),
  banners: new Table('position'),
});

/** As some backends do: all numbers but ids leave as text, yes and no as "1" and "0", and empty lists as nothing. */
function asText(name: string, value: unknown): unknown {
  if (typeof value === 'boolean') return value ? '1' : '0';
  if (name && Array.isArray(value) && !value.length) return null;
  if (typeof value !== 'number' || /(^|_)id$|^\d*$/.test(name)) return value;
  return /(price|total|amount|point)$/.test(name) ? value.toFixed(2) : String(value);
}

/**
 * Something empty that says something: an order is cancelled, a list has no rows, a discount counts whatever one orders,
 * a text isn't translated yet.
 */
const telling = ['status', 'total', 'shop_discount_limit', 'en', 'vi', 'ja', 'zh', 'th'];

/** As other backends do: whatever is empty, zero or false doesn't arrive. Entries of a list do, or the rest would move. */
function leaveOut(name: string, value: unknown): unknown {
  const isEntry = !name || /^\d+$/.test(name);
  const isEmpty = !value || (typeof value === 'object' && !Object.keys(value).length);
  return isEmpty && !isEntry && !telling.includes(name) ? undefined : value;
}

export const scenes: Record<string, Scene> = {
  fresh: usual,
  slow: { delay: 2000 },
  empty: { delay: 0, begin: withoutShops },
  thousand: { delay: 0, begin: withThousandShops },
  lunchtime: { delay: 0, begin: lunchtime },
  riding: { delay: 0, begin: lunchtime, live: rideOut },
  talkative: { delay: 0, begin: talkative },
  evening: { delay: 0, begin: evening, live: goOn },
  rush: { delay: 0, begin: rush },
  'one-more': { delay: 0, begin: oneMore },
  later: { delay: 0, begin: later },
  'as-text': { delay: 0, write: asText },
  sparse: { delay: 0, write: leaveOut },
  bare: { delay: 0, tell: promised },
  broken: { delay: 0, fail: { status: 500, once: false } },
};

const messages: Record<number, string> = {
  401: '',
  403: 'This action is unauthorized.',
  422: 'The given data was invalid.',
  429: 'Too Many Attempts.',
  500: 'Server Error',
};

/**
 * "slow", "broken", "empty", "thousand" more noodle shops, orders under way at "lunchtime", the same with deliverers
 * "riding" through the streets, "talkative" people in one of the rooms, a busy "evening" that goes on by itself, 200
 * open orders in a "rush" and "one-more", couriers a quarter of an hour "later", a backend that writes numbers and flags
 * "as-text", is "sparse" with fields that are empty or zero, or tells only the "bare" ones that it promises, "fresh"
 * again, or "status-429" for the next request alone.
 */
export function sceneOf(name: string): Scene | undefined {
  const status = Number(/^status-([45]\d\d)$/.exec(name)?.[1]);
  if (status) return { delay: 0, fail: { status, once: true } };
  return Object.hasOwn(scenes, name) ? { ...scenes[name] } : undefined;
}

/** Delays a request or lets it fail, as the scene wants. */
export async function play(scene: Scene): Promise<void> {
  if (scene.delay) await new Promise((resolve) => setTimeout(resolve, scene.delay));
  const { fail } = scene;
  if (!fail) return;
  if (fail.once) scene.fail = undefined;
  throw refuse(fail.status, messages[fail.status] ?? 'Error');
}
