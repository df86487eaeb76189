import { stamp } from '../city/dates';
import { said } from '../city/words';
import { ownShops, visitor } from './app-events';
import type { Like } from './book';
import { routes, type Ask } from './context';
import { paged } from './resource';

/** Whoever likes the same thing again only does so later. */
export function keepLike({ book, device, now, user }: Ask, shop_id: number, product_id: number | null = null): void {
  const who = { user_id: user?.id ?? null, device_token: user ? '' : device.slice(0, 500) };
  const updated_at = stamp(now);
  const known = book.likes
    .of(shop_id)
    .find(
      (one) => one.product_id === product_id && one.user_id === who.user_id && one.device_token === who.device_token,
    );
  if (known && (user || device)) book.likes.change(known, { updated_at });
  else book.likes.add({ ...who, shop_id, product_id, updated_at });
}

function likesOf(ask: Ask, isAsked: (like: Like) => boolean, named: (like: Like) => object) {
  const isOwn = ownShops(ask);
  const { filter_user_id: userId } = ask.query;
  const found = ask.book.likes
    .all()
    .filter((like) => isOwn(like.shop_id) && isAsked(like) && (!userId || String(like.user_id) === userId))
    .sort((a, b) => Number(a.updated_at < b.updated_at) - Number(a.updated_at > b.updated_at));
  const { data, ...page } = paged(found, ask.query);
  return {
    ...page,
    data: data.map((like) => {
      const { id, shop_id, updated_at } = like;
      return { id, shop_id, updated_at, ...visitor(ask, like), ...named(like) };
    }),
  };
}

/** Who likes the shops that somebody runs, and their dishes. */
export const likes = routes({
  'GET /shop-likes-mass': (ask) =>
    likesOf(
      ask,
      ({ product_id }) => product_id === null,
      ({ shop_id }) => ({ shop_name: said(ask.city.shops.get(shop_id)!, 'name', ask.locale) }),
    ),
  'GET /product-likes-mass': (ask) =>
    likesOf(
      ask,
      ({ product_id }) => product_id !== null,
      ({ product_id }) => {
        const product = ask.city.products.get(product_id);
        return { product_name: product ? said(product, 'name', ask.locale) : '' };
      },
    ),
});
