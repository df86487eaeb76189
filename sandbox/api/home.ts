import { filtered, inOrder, mixed, productsAround, rowsAround, shopsAround } from '../city/lists';
import { productAcross } from '../city/product-view';
import { isPast, type ShopRow } from '../city/shop-view';
import { said } from '../city/words';
import { recommended } from './reviews';
import { routes, type RequestContext } from './context';

/** How many tiles a strip of the home tab holds; a greater total adds the tile that leads to all. */
const strip = 9;

export const shopCategories = (context: RequestContext) =>
  context.city.shopCategories.all().map((category) => ({
    id: category.id,
    name: said(category, 'name', context.locale),
    type: category.type,
    image_url: category.image_url,
    badge_text: category.badge_text,
    badge_color: category.badge_color,
  }));

const cafes = 9;

/** The kinds of dishes that someone around sells. */
export function menuKinds(context: RequestContext): { id: number; name: string }[] {
  const kinds = new Set(
    shopsAround(context.city, context).flatMap((shop) =>
      context.city.products.of(shop.id).map(({ menu_id }) => menu_id),
    ),
  );
  return context.city.menuKinds
    .all()
    .filter(({ id }) => kinds.has(id))
    .map((kind) => ({ id: kind.id, name: said(kind, 'name', context.locale) }));
}

/** Words that several shops around are known for. */
function tagWords(context: RequestContext): string[] {
  const counts = new Map<string, number>();
  for (const shop of shopsAround(context.city, context)) {
    for (const word of tagsOf(said(shop, 'tags', context.locale))) counts.set(word, (counts.get(word) ?? 0) + 1);
  }
  return [...counts]
    .filter(([, count]) => count > 1)
    .sort((a, b) => b[1] - a[1])
    .slice(0, 12)
    .map(([word]) => word.charAt(0).toUpperCase() + word.slice(1));
}

export const tagsOf = (tags: string): string[] =>
  tags
    .split(/[,、]/)
    .map((tag) => tag.trim())
    .filter(Boolean);

const tile = (row: ShopRow) => ({
  id: row.id,
  name: row.name,
  thumb_url: row.thumb_url,
  is_discount: row.is_discount,
  discount: row.discount,
  delivery_time_start_static: row.delivery_time_start_static,
  delivery_time_end_static: row.delivery_time_end_static,
  videos_count: row.videos_count,
  view_type: row.view_type,
});

/** Cards only tell a fee that is known ("app") from one that is agreed in the room ("etc"). A courier's is known. */
const card = (row: ShopRow) => ({ ...row, delivery_type: row.delivery_type === 'etc' ? 'etc' : 'app' });

export const home = routes({
  'GET /home-index': (context) => {
    const { city, locale } = context;
    const rows = inOrder(rowsAround(city, context), 'sort_num');
    const food = new Set(city.shopCategories.of('1_food').map(({ id }) => id));
    const newsOf = <T extends { id: number; title: Record<string, string> }>(all: T[]) =>
      all.slice(-3).map(({ id, title }) => ({ id, title: title[locale] }));
    const cards = rows.filter((row) => food.has(row.shop_category_id) && row.on_sale);
    return {
      mart_list: filtered(rows, { category: '2' }).map(({ id, name, thumb_url, videos_count, view_type }) => ({
        id,
        name,
        thumb_url,
        videos_count,
        view_type,
      })),
      shop_page: { data: cards.slice(0, 20).map(card) },
      shop_categories: rows.length ? shopCategories(context) : [],
      last_notices: newsOf(city.notices.of('user')),
      last_promotions: newsOf(city.promotions.all()),
      menu_categories: menuKinds(context),
      tag_words: tagWords(context),
      app_info: {
        biz_name: 'Tovelo',
        biz_address: '120 Hồ Nghinh, Sơn Trà, Đà Nẵng',
        biz_ceo_name: 'Alex Tan',
        biz_number: '0401 226 118',
      },
      home_banners: city.banners.all().flatMap(({ picture, display_end_at, below: _, ...banner }) => {
        if (!picture || !banner.position.startsWith('home') || isPast(display_end_at, context.now)) return [];
        const url = picture(locale);
        return { ...banner, name: banner.name[locale], url, files: [{ id: banner.id, url }] };
      }),
    };
  },

  'GET /home-shops-products-v2': (context) => {
    const rows = inOrder(rowsAround(context.city, context), 'sort_num');
    const offering = rows.filter((row) => row.promotions.length && row.on_sale);
    const open = inOrder(filtered(rows, { isOrder: true }), 'delivery_time');
    const delivering = new Set(open.map(({ id }) => id));
    const fresh = rows.filter((row) => row.is_new);
    const dishes = productsAround(context.city, context, (product) => !product.is_side);
    const ranked = mixed(dishes, 2);
    const meals = new Set(context.city.shopCategories.of('1_food').flatMap(({ id }) => (id === cafes ? [] : [id])));
    // Meals for one: cheap dishes, first from shops that bring small orders.
    const cheap = mixed(
      dishes
        .filter(
          ({ product: { price }, shop }) =>
            price <= 80_000 && meals.has(shop.shop_category_id) && delivering.has(shop.id),
        )
        .sort((a, b) => a.shop.limit_price - b.shop.limit_price),
      2,
    );
    const comments = recommended(context);
    return {
      all_promotion_shops: offering.slice(0, strip),
      all_promotion_shop_total: offering.length,
      new_shops: fresh.slice(0, strip).map(tile),
      new_shop_total: fresh.length,
      is_order_shops: open.slice(0, strip).map(tile),
      is_order_shop_total: open.length,
      cheap_products: cheap.slice(0, strip).map((one) => productAcross(one, context)),
      cheap_product_total: cheap.length,
      rank_products: ranked.slice(0, strip).map((one) => productAcross(one, context)),
      rank_product_total: ranked.length,
      shop_comments: comments.slice(0, strip),
      shop_comment_total: comments.length,
    };
  },

  'GET /tag-words': tagWords,

  'GET /radius-menu-categories/:lat/:lng': menuKinds,
});
