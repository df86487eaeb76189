import { stamp } from '../city/dates';
import { courierFee, distance } from '../city/delivery';
import { filtered, inOrder, rowsAround, shopMarks, shopOrders, type ShopFilters } from '../city/lists';
import { money } from '../city/money';
import { findProduct, menuOf, productAcross } from '../city/product-view';
import type { Shop } from '../city/records';
import { word } from '../city/save';
import { mayRead } from '../city/review-view';
import { shopTabs } from '../city/shop-tabs';
import { deliveryTo, only, openVouchers, shopPage, shopRow } from '../city/shop-view';
import { said } from '../city/words';
import { dismiss, hire } from './deliverers';
import { countViews } from './figures';
import { shopCategories, tagsOf } from './home';
import { keepLike } from './likes';
import { paged } from './resource';
import { refuse, routes, type RequestContext } from './context';
import { theirShop } from './rights';

export function askedShop({ city, params }: RequestContext, name = 'id'): Shop {
  const shop = city.shops.get(params[name]);
  if (!shop) throw refuse(404, 'Not found.');
  return shop;
}

/** The shop in the path, when this person may change it. */
export const ownShop = (context: RequestContext, name = 'id'): Shop => theirShop(context, context.params[name]);

const options = (values: Record<string, { label: string }>) =>
  Object.entries(values).map(([value, { label }]) => ({ value, label }));

/** The choice that removes a filter. */
const any = { value: '', label: '전체' };

const upTo = (amounts: number[]) => amounts.map((amount) => ({ value: String(amount), label: `≤ ${money(amount)}` }));

/** By what lists of shops, and of what they sell, are sorted and narrowed. */
export const listOptions = {
  sort_column: options(shopOrders),
  delivery_price: [any, { value: '0', label: '무료' }, ...upTo([15_000, 25_000, 40_000])],
  rate: [any, ...['4.8', '4.5', '4', '3'].map((value) => ({ value, label: `★ ${value}+` }))],
  limit_price: [any, ...upTo([50_000, 100_000, 150_000, 250_000])],
  etc: options(shopMarks).map((option) => ({ ...option, byDefault: false })),
};

export const shops = routes({
  'GET /category-shops/index': (context) => ({
    shop_categories: [
      { id: '0', name: everything[context.locale], type: '', image_url: '' },
      ...shopCategories(context),
    ],
    sort_column_options: listOptions.sort_column,
    shop_filter_delivery_price_options: listOptions.delivery_price,
    shop_filter_rate_options: listOptions.rate,
    shop_filter_limit_price_options: listOptions.limit_price,
    shop_filter_etc_options: listOptions.etc,
  }),

  'GET /display-shop-categories': (context) => [
    { id: '0', name: everything[context.locale], type: '', image_url: '' },
    ...shopCategories(context),
  ],

  'GET /radius-shops-v4': (context) => {
    const { query } = context;
    const filters: ShopFilters = {
      category: query['shop_category_id'],
      isOrder: query['filter_is_order'] === 'true',
      isEvent: query['shop_filter_is_event'] === 'true',
      deliveryPrice: query['shop_filter_delivery_price'],
      rate: query['shop_filter_rate'],
      limitPrice: query['shop_filter_limit_price'] || query['filter_limit_price'],
      payments: query['filter_payment_methods'],
      marks: query['shop_filter_etc'],
    };
    const rows = inOrder(filtered(rowsAround(context.city, context), filters), query['sort_column'] ?? '');
    return { ...paged(rows, query, 30), query_type: 'simple' };
  },

  'GET /type-shops/:type': (context) => {
    const rows =
      context.params['type'] === 'new-shops' ? rowsAround(context.city, context).filter((row) => row.is_new) : [];
    return paged(inOrder(rows, 'distance'), context.query);
  },

  'GET /radius-is-order-shops/:lat/:lng': (context) => {
    const rows = filtered(rowsAround(context.city, fromPath(context)), { isOrder: true });
    return paged(inOrder(rows, 'delivery_time'), context.query);
  },

  'GET /promotion-shops': (context) =>
    paged(inOrder(filtered(rowsAround(context.city, context), { isEvent: true }), 'sort_num'), context.query),

  'GET /tag-shops': (context) => {
    const tag = (context.query['filter_tag'] ?? '').toLowerCase();
    const rows = rowsAround(context.city, context).filter(
      (row) => !tag || tagsOf(row.tags).some((word) => word.toLowerCase().includes(tag)),
    );
    return paged(inOrder(rows, 'sort_num'), context.query);
  },

  /** The records behind ids that a device keeps; what is gone is left out. */
  'GET /view/content-v2': (context) => {
    const { city, query } = context;
    const ids = (text: string) => text.split(',').filter(Boolean).slice(0, 60);
    const rows = (text: string) =>
      ids(text).flatMap((id) => {
        const shop = city.shops.get(id);
        return shop?.is_display ? [shopRow(city, shop, context)] : [];
      });
    const products = (text: string) =>
      ids(text).flatMap((id) => {
        const found = findProduct(city, id);
        return found ? [productAcross(found, context)] : [];
      });
    const lists = {
      store_shop_ids: rows,
      latest_shop_ids: rows,
      store_product_ids: products,
      latest_product_ids: products,
    };
    return Object.fromEntries(
      Object.entries(lists).flatMap(([key, list]) =>
        query[key] === undefined ? [] : [[key.replace('_ids', 's'), list(query[key] ?? '')]],
      ),
    );
  },

  'GET /shop-page/:id/index': (context) => {
    const { city } = context;
    const shop = askedShop(context);
    const menu = menuOf(city, shop, context);
    const isByTabs = shop.view_type === 'shop-tabs';
    const pictured = isByTabs ? menu.filter(({ thumb_url }) => thumb_url) : [];
    const best = menu
      .flatMap(({ products }) => products)
      .filter((product) => product.is_order && !product.is_drink)
      .sort((a, b) => b.order_items_count - a.order_items_count)
      .slice(0, 8);
    return {
      shop: shopPage(city, shop, context),
      shop_coupons: openVouchers(city, shop, context.now).map(({ id, price, currency }) => ({ id, price, currency })),
      product_categories_data: {
        only_category: shop.only_category,
        product_categories: shop.only_category ? menu.map(({ products: _, ...part }) => part) : menu,
        view_products: best.length > 3 ? best : [],
        view_product_title: '인기 메뉴',
      },
      is_third_part_delivery: shop.delivery_type === 'lalamove' && shop.is_delivery,
      is_shop_tab_view: isByTabs,
      // The first tab comes whole, of the others the name.
      shop_tab_views: isByTabs
        ? shopTabs(city, shop, context).map((tab, i) => ({
            shop_tab: i ? { id: tab.id, name: tab.name } : tab,
            loaded: !i,
          }))
        : [],
      product_grid_categories: pictured.slice(0, 12).map(({ products: _, ...part }) => part),
      product_grid_category_total: pictured.length,
    };
  },

  'GET /shop-tabs/:id': (context) => {
    const shop = context.city.shops.get(Math.floor(Number(context.params['id']) / 10));
    const shop_tab =
      shop?.view_type === 'shop-tabs' &&
      shopTabs(context.city, shop, context).find(({ id }) => String(id) === context.params['id']);
    if (!shop_tab) throw refuse(404, 'Not found.');
    return { shop_tab };
  },

  /** The courier's price for the way to the asker. The answer must repeat the position from the headers. */
  'GET /shop-page/:id/third-part-delivery': (context) => {
    const shop = askedShop(context);
    const km = distance(shop, context);
    const quote = { shop_id: shop.id, ship_lat: context.lat, ship_lng: context.lng };
    if (shop.delivery_type !== 'lalamove' || km > 40) return { ...quote, status: 'failed' };
    return {
      ...quote,
      status: 'success',
      delivery_price: courierFee(km),
      currency: shop.currency,
      expires_timestamp: context.now.getTime() + 10 * 60_000,
    };
  },

  'GET /shop-trx-options/:industry': ({ params }) => {
    const all = [
      { value: 'delivery', label: '배달' },
      { value: 'packing', label: '포장' },
      { value: 'reservation', label: '예약' },
    ];
    return params['industry'] === 'massage' ? all.slice(2) : all;
  },

  'GET /shops/all/field-shops': (context) => {
    const found = context.city.shops.all().filter((shop) => shop.is_display);
    return found.map((shop) => only(shopRow(context.city, shop, context), context.query['fields'] ?? ''));
  },

  'GET /shops/:id/field-shops': (context) => {
    const shop = askedShop(context);
    const grid = context.city.menuCategories.of(shop.id).some(({ product_list_type }) => product_list_type === 'grid');
    const record = { ...shopPage(context.city, shop, context), radius: shop.radius, is_product_grid_list: grid };
    return only(record, context.query['fields'] ?? '');
  },

  'GET /shops/:id/delivery-price': (context) => {
    const shop = askedShop(context);
    const to = {
      lat: Number(context.query['ship_lat'] || context.lat),
      lng: Number(context.query['ship_lng'] || context.lng),
    };
    const way = deliveryTo(shop, Number.isFinite(to.lat + to.lng) ? { ...context, ...to } : context);
    const price = money(way.pre_delivery_price, shop.currency);
    return {
      delivery_type: shop.delivery_type,
      delivery_price_text: price,
      pre_delivery_price_text: price,
      distance_text: `${way.distance.toFixed(1)} km`,
      pre_distance_text: `${way.distance.toFixed(1)} km`,
      duration_text: way.delivery_time_text,
      ...to,
    };
  },

  'GET /shops/:id/simple': (context) => shopRow(context.city, askedShop(context), context),

  'GET /shops/:id/base': (context) =>
    only(
      shopPage(context.city, askedShop(context), context),
      'name,description,thumb_url,is_delivery,sales_time_start_static,sales_time_end_static,delivery_time_start_static,delivery_time_end_static',
    ),

  'GET /shops/:id/sales-time': (context) =>
    only(
      shopPage(context.city, askedShop(context), context),
      'name,is_delivery,sales_time_start_static,sales_time_end_static,delivery_time_start_static,delivery_time_end_static',
    ),

  'GET /shops/:id/social-share': (context) => {
    const shop = askedShop(context);
    return { description: said(shop, 'description', context.locale), files: shop.files.map(({ url }) => ({ url })) };
  },

  'GET /shops/:id/pieces': (context) =>
    only(
      shopPage(context.city, askedShop(context), context),
      'id,name,thumb_url,description,view_count,likes_count,comments_count,lat,lng',
    ),

  'GET /shops/:id/location': (context) =>
    only(shopPage(context.city, askedShop(context), context), 'name,address,lat,lng'),

  'GET /shops/:id/statistics': (context) => {
    const shop = askedShop(context);
    const total = shop.all_trx_count;
    const average = (shop.cooking_minute + 12) * 60;
    return {
      shop_statistics: {
        delivery_total: total,
        delivery_success: Math.round(total * 0.97),
        delivery_avg: average,
        delivery_min: Math.round(average * 0.6),
        delivery_max: Math.round(average * 1.9),
      },
      reply_data: {
        reply_total: total,
        reply_success: Math.round(total * 0.98),
        reply_avg: shop.reply_time,
        reply_min: Math.round(shop.reply_time * 0.3),
        reply_max: Math.round(shop.reply_time * 3.2),
      },
    };
  },

  'GET /shops/:id/images': (context) => {
    const { city } = context;
    const shop = askedShop(context);
    const pictures = [
      ...shop.files.map(({ url }) => ({ type: 'shop-file', id: shop.id, url })),
      ...city.products.of(shop.id).map(({ id, thumb_url }) => ({ type: 'product-file', id, url: thumb_url })),
      ...city.reviews
        .of(shop.id)
        .filter((review) => mayRead(city, review, context))
        .flatMap(({ id, files }) => files.map(({ url }) => ({ type: 'shop-comment-file', id, url }))),
    ];
    return paged(pictures, context.query, 30);
  },

  'POST /shops/:id/likes': (context) => {
    const shop = askedShop(context);
    context.city.shops.change(shop, { likes_count: shop.likes_count + 1 });
    keepLike(context, shop.id);
    return {};
  },

  'POST /tracking-views-store-view/:type': (context) => {
    const shop = context.params['type'] === 'shop' ? context.city.shops.get(word(context.body['shop_id'])) : undefined;
    if (shop) {
      context.city.shops.change(shop, { view_count: shop.view_count + 1 });
      countViews(context.tables, shop.id, stamp(context.now));
    }
    return {};
  },

  'GET /shops/:id/workers-v2': (context) =>
    ownShop(context).workers.flatMap(({ user_id, is_approve }) => {
      const person = context.city.people.get(user_id);
      if (!person) return [];
      const { id, name, avatar_url, calling_code, telephone } = person;
      return [{ id, name, avatar_url, calling_code, telephone, is_approve }];
    }),

  'POST /shops/:id/attach-worker/:user_id': (context) => {
    const person = context.city.people.get(context.params['user_id']);
    if (!person) throw refuse(404, 'Not found.');
    hire(context, ownShop(context), person);
    return {};
  },

  'POST /shops/:id/detach-worker/:user_id': (context) => {
    dismiss(context, 'shop', ownShop(context), Number(context.params['user_id']));
    return {};
  },
});

const everything = { ko: '전체', en: 'All', vi: 'Tất cả', ja: 'すべて', zh: '全部', th: 'ทั้งหมด' };

/** The position that stands in the path instead of the headers. */
export function fromPath(context: RequestContext): RequestContext {
  const [lat, lng] = [Number(context.params['lat']), Number(context.params['lng'])];
  return Number.isFinite(lat + lng) ? { ...context, lat, lng } : context;
}
