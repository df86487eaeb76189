import { stamp } from '../city/dates';
import { said } from '../city/words';
import { ownShops, visitor } from './app-events';
import type { Like } from './tables';
import { routes, type RequestContext } from './context';
import { paged } from './resource';

/** Keeps one entry for each thing: liking it again only renews the date. */
export function keepLike(
  { tables, device, now, user }: RequestContext,
  shop_id: number,
  product_id: number | null = null,
): void {
  const who = { user_id: user?.id ?? null, device_token: user ? '' : device.slice(0, 500) };
  const updated_at = stamp(now);
  const known = tables.likes
    .of(shop_id)
    .find(
      (one) => one.product_id === product_id && one.user_id === who.user_id && one.device_token === who.device_token,
    );
  if (known && (user || device)) tables.likes.change(known, { updated_at });
  else tables.likes.add({ ...who, shop_id, product_id, updated_at });
}

function likesOf(context: RequestContext, isAsked: (like: Like) => boolean, named: (like: Like) => object) {
  const isOwn = ownShops(context);
  const { filter_user_id: userId } = context.query;
  const found = context.tables.likes
    .all()
    .filter((like) => isOwn(like.shop_id) && isAsked(like) && (!userId || String(like.user_id) === userId))
    .sort((a, b) => Number(a.updated_at < b.updated_at) - Number(a.updated_at > b.updated_at));
  const { data, ...page } = paged(found, context.query);
  return {
    ...page,
    data: data.map((like) => {
      const { id, shop_id, updated_at } = like;
      return { id, shop_id, updated_at, ...visitor(context, like), ...named(like) };
    }),
  };
}

/** Who likes the shops that somebody runs, and their dishes. */
export const likes = routes({
  'GET /shop-likes-mass': (context) =>
    likesOf(
      context,
      ({ product_id }) => product_id === null,
      ({ shop_id }) => ({ shop_name: said(context.city.shops.get(shop_id)!, 'name', context.locale) }),
    ),
  'GET /product-likes-mass': (context) =>
    likesOf(
      context,
      ({ product_id }) => product_id !== null,
      ({ product_id }) => {
        const product = context.city.products.get(product_id);
        return { product_name: product ? said(product, 'name', context.locale) : '' };
      },
    ),
});
