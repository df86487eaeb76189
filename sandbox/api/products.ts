import { likeliest, likeness, likenessOfProduct } from '../city/likeness';
import { mixed, productsAround } from '../city/lists';
import {
  findProduct,
  menuOf,
  productAcross,
  productPage,
  productRow,
  type Found,
  type ProductRow,
} from '../city/product-view';
import { isOfType, shopTabs } from '../city/shop-tabs';
import { shopPage } from '../city/shop-view';
import { said } from '../city/words';
import { keepLike } from './likes';
import { paged } from './resource';
import { askedShop, fromPath } from './shops';
import { refuse, routes, type RequestContext } from './context';

function asked({ city, params }: RequestContext): Found {
  const found = findProduct(city, params['id']);
  if (!found) throw refuse(404, 'Not found.');
  return found;
}

/** As many pictures a row as the screen has room for. */
export const rowCount = (width?: string): number => {
  const pixels = Number(width ?? 0);
  return pixels >= 1200 ? 6 : pixels >= 768 ? 4 : pixels >= 480 ? 3 : 2;
};

/** The rows that match the typed text, the best first; without a text all of them. */
function searched<T extends { id: number }>({ city, query }: RequestContext, rows: T[]): T[] {
  const text = query['search_text']?.trim();
  if (!text) return rows;
  const like = likeness(text);
  return likeliest(rows, ({ id }) => likenessOfProduct(like, city.products.get(id)!)).map(({ row }) => row);
}

export const isAll = (category?: string): boolean => !category || category === '0';

/** The dishes of a shop's menu, in its order. */
const dishes = (context: RequestContext): ProductRow[] =>
  menuOf(context.city, askedShop(context), context).flatMap(({ products }) => products);

const ranked = (context: RequestContext, by: 'order_items_count' | 'likes_count') =>
  paged(
    dishes(context)
      .filter((row) => row[by] > 0)
      .sort((a, b) => b[by] - a[by]),
    context.query,
  );

/** A page of products across shops. */
function productPages(context: RequestContext, found: Found[]) {
  const { data, ...rest } = paged(found, context.query);
  return { data: data.map((one) => productAcross(one, context)), ...rest };
}

export const products = routes({
  'GET /shops/:id/product-search-v2': (context) => {
    const { category_id, filter_is_order, filter_product_type, width } = context.query;
    const found = searched(context, dishes(context)).filter(
      (row) =>
        (isAll(category_id) || String(row.category_id) === category_id) &&
        (filter_is_order !== 'true' || row.is_order) &&
        isOfType(row, filter_product_type),
    );
    return { ...paged(found, context.query, 30), row_count: rowCount(width) };
  },

  'GET /shop-tab-groups/:id/products': (context) => {
    const { city, params, query } = context;
    const shop = city.shops.get(Math.floor(Number(params['id']) / 100));
    const group =
      shop?.view_type === 'shop-tabs' &&
      shopTabs(city, shop, context, Infinity)
        .flatMap(({ shop_tab_groups }) => shop_tab_groups)
        .find(({ id }) => String(id) === params['id']);
    if (!group) throw refuse(404, 'Not found.');
    const { products, ...shop_tab_group } = group;
    return { shop_tab_group, page_data: { ...paged(products, query, 30), row_count: rowCount(query['width']) } };
  },

  'GET /shops/:id/product-categories-display': (context) =>
    menuOf(context.city, askedShop(context), context).map(({ id, name, product_list_type }) => ({
      id,
      name,
      product_list_type,
    })),

  'GET /product-category-page/:id/index': (context) => {
    const shop = askedShop(context);
    const page = shopPage(context.city, shop, context);
    const { id, name, is_question, user_id, calling_code, telephone } = page;
    const parts = menuOf(context.city, shop, context).map(({ products: _, ...part }) => part);
    const isGrid = (part: (typeof parts)[number]) => part.product_list_type === 'grid';
    return {
      shop: { id, name, is_question, user_id, calling_code, telephone },
      product_grid_categories: parts.filter(isGrid),
      product_no_grid_categories: parts.filter((part) => !isGrid(part)),
    };
  },

  'GET /shops/:id/products': (context) =>
    dishes(context).map(({ id, name, price, currency, thumb_url }) => ({ id, name, price, currency, thumb_url })),

  'GET /shops/:id/resent-products': (context) => {
    const { category_id } = context.query;
    return searched(context, dishes(context))
      .filter((row) => isAll(category_id) || String(row.category_id) === category_id)
      .sort((a, b) => b.order_items_count - a.order_items_count)
      .slice(0, 10);
  },

  'GET /shops/:id/order-products-v2': (context) => ranked(context, 'order_items_count'),
  'GET /shops/:id/like-products-v2': (context) => ranked(context, 'likes_count'),

  'GET /product-display-v2/:id': (context) => productPage(context.city, asked(context), context),

  'GET /product-page/:shop_id/:id/index': (context) => {
    const shop = askedShop(context, 'shop_id');
    const found = asked(context);
    if (found.shop !== shop) throw refuse(404, 'Not found.');
    const menu = menuOf(context.city, shop, context);
    const others = menu.flatMap((part) => part.products).filter((row) => row.id !== found.product.id && row.is_order);
    const best = others.sort((a, b) => b.order_items_count - a.order_items_count).slice(0, 8);
    return {
      shop: shopPage(context.city, shop, context),
      product: productPage(context.city, found, context),
      product_categories_data: {
        only_category: shop.only_category,
        product_categories: shop.only_category ? menu.map(({ products: _, ...part }) => part) : menu,
        view_products: best.length > 3 ? best : [],
        view_product_title: '인기 메뉴',
      },
    };
  },

  'GET /products/all/params': (context) => {
    const ids = (context.query['ids'] ?? '').split(',').filter(Boolean).slice(0, 100);
    const rows = ids.flatMap((id) => {
      const found = findProduct(context.city, id);
      return found ? [productRow(found.product, found.shop, context)] : [];
    });
    return { row_count: rowCount(context.query['width']), products: rows };
  },

  'GET /menus/:menu_id/products': (context) => {
    const { menu_id } = context.params;
    // The filter offers prices in won, whatever the shops sell in.
    const most = Number(context.query['filter_price'] || NaN) * 18.5;
    const rows = productsAround(
      context.city,
      context,
      (product) =>
        (menu_id === 'all' || String(product.menu_id) === menu_id) && (Number.isNaN(most) || product.price <= most),
    );
    return productPages(context, menu_id === 'all' ? mixed(rows, 6) : rows);
  },

  'GET /radius-menu-rank-v2/:lat/:lng': (context) =>
    productPages(
      context,
      productsAround(context.city, fromPath(context), (product) => !product.is_drink),
    ),

  'GET /products-images': (context) => {
    const { menu_id } = context.query;
    const rows = productsAround(
      context.city,
      context,
      (product) => isAll(menu_id) || String(product.menu_id) === menu_id,
    );
    const { data, ...rest } = paged(rows, context.query, 30);
    const pictures = data.map(({ product: { id, shop_id, thumb_url } }) => ({ id, shop_id, thumb_url }));
    const lines = Array.from({ length: Math.ceil(pictures.length / 3) }, (_, i) => pictures.slice(i * 3, i * 3 + 3));
    return { ...rest, data: lines };
  },

  'GET /menu-categories': (context) =>
    context.city.menuKinds.all().map((kind) => ({ id: kind.id, name: said(kind, 'name', context.locale) })),

  'POST /shops/:shop_id/products/:id/likes': (context) => {
    const { product } = asked(context);
    context.city.products.change(product, { likes_count: product.likes_count + 1 });
    keepLike(context, product.shop_id, product.id);
    return {};
  },
});
