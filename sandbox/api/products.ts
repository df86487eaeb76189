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
import { refuse, routes, type Ask } from './context';

function asked({ city, params }: Ask): Found {
  const found = findProduct(city, params['id']);
  if (!found) throw refuse(404, 'Not found.');
  return found;
}

/** As many pictures a row as the screen has room for. */
export const rowCount = (width?: string): number => {
  const pixels = Number(width ?? 0);
  return pixels >= 1200 ? 6 : pixels >= 768 ? 4 : pixels >= 480 ? 3 : 2;
};

/** Those that the typed text finds, the best first; all of them without one. */
function searched<T extends { id: number }>({ city, query }: Ask, rows: T[]): T[] {
  const text = query['search_text']?.trim();
  if (!text) return rows;
  const like = likeness(text);
  return likeliest(rows, ({ id }) => likenessOfProduct(like, city.products.get(id)!)).map(({ row }) => row);
}

export const isAll = (category?: string): boolean => !category || category === '0';

/** The dishes of a shop's menu, in its order. */
const dishes = (ask: Ask): ProductRow[] => menuOf(ask.city, askedShop(ask), ask).flatMap(({ products }) => products);

const ranked = (ask: Ask, by: 'order_items_count' | 'likes_count') =>
  paged(
    dishes(ask)
      .filter((row) => row[by] > 0)
      .sort((a, b) => b[by] - a[by]),
    ask.query,
  );

/** A page of products across shops. */
function productPages(ask: Ask, found: Found[]) {
  const { data, ...rest } = paged(found, ask.query);
  return { data: data.map((one) => productAcross(one, ask)), ...rest };
}

export const products = routes({
  'GET /shops/:id/product-search-v2': (ask) => {
    const { category_id, filter_is_order, filter_product_type, width } = ask.query;
    const found = searched(ask, dishes(ask)).filter(
      (row) =>
        (isAll(category_id) || String(row.category_id) === category_id) &&
        (filter_is_order !== 'true' || row.is_order) &&
        isOfType(row, filter_product_type),
    );
    return { ...paged(found, ask.query, 30), row_count: rowCount(width) };
  },

  'GET /shop-tab-groups/:id/products': (ask) => {
    const { city, params, query } = ask;
    const shop = city.shops.get(Math.floor(Number(params['id']) / 100));
    const group =
      shop?.view_type === 'shop-tabs' &&
      shopTabs(city, shop, ask, Infinity)
        .flatMap(({ shop_tab_groups }) => shop_tab_groups)
        .find(({ id }) => String(id) === params['id']);
    if (!group) throw refuse(404, 'Not found.');
    const { products, ...shop_tab_group } = group;
    return { shop_tab_group, page_data: { ...paged(products, query, 30), row_count: rowCount(query['width']) } };
  },

  'GET /shops/:id/product-categories-display': (ask) =>
    menuOf(ask.city, askedShop(ask), ask).map(({ id, name, product_list_type }) => ({ id, name, product_list_type })),

  'GET /product-category-page/:id/index': (ask) => {
    const shop = askedShop(ask);
    const page = shopPage(ask.city, shop, ask);
    const { id, name, is_question, user_id, calling_code, telephone } = page;
    const parts = menuOf(ask.city, shop, ask).map(({ products: _, ...part }) => part);
    const isGrid = (part: (typeof parts)[number]) => part.product_list_type === 'grid';
    return {
      shop: { id, name, is_question, user_id, calling_code, telephone },
      product_grid_categories: parts.filter(isGrid),
      product_no_grid_categories: parts.filter((part) => !isGrid(part)),
    };
  },

  'GET /shops/:id/products': (ask) =>
    dishes(ask).map(({ id, name, price, currency, thumb_url }) => ({ id, name, price, currency, thumb_url })),

  'GET /shops/:id/resent-products': (ask) => {
    const { category_id } = ask.query;
    return searched(ask, dishes(ask))
      .filter((row) => isAll(category_id) || String(row.category_id) === category_id)
      .sort((a, b) => b.order_items_count - a.order_items_count)
      .slice(0, 10);
  },

  'GET /shops/:id/order-products-v2': (ask) => ranked(ask, 'order_items_count'),
  'GET /shops/:id/like-products-v2': (ask) => ranked(ask, 'likes_count'),

  'GET /product-display-v2/:id': (ask) => productPage(ask.city, asked(ask), ask),

  'GET /product-page/:shop_id/:id/index': (ask) => {
    const shop = askedShop(ask, 'shop_id');
    const found = asked(ask);
    if (found.shop !== shop) throw refuse(404, 'Not found.');
    const menu = menuOf(ask.city, shop, ask);
    const others = menu.flatMap((part) => part.products).filter((row) => row.id !== found.product.id && row.is_order);
    const best = others.sort((a, b) => b.order_items_count - a.order_items_count).slice(0, 8);
    return {
      shop: shopPage(ask.city, shop, ask),
      product: productPage(ask.city, found, ask),
      product_categories_data: {
        only_category: shop.only_category,
        product_categories: shop.only_category ? menu.map(({ products: _, ...part }) => part) : menu,
        view_products: best.length > 3 ? best : [],
        view_product_title: '인기 메뉴',
      },
    };
  },

  'GET /products/all/params': (ask) => {
    const ids = (ask.query['ids'] ?? '').split(',').filter(Boolean).slice(0, 100);
    const rows = ids.flatMap((id) => {
      const found = findProduct(ask.city, id);
      return found ? [productRow(found.product, found.shop, ask)] : [];
    });
    return { row_count: rowCount(ask.query['width']), products: rows };
  },

  'GET /menus/:menu_id/products': (ask) => {
    const { menu_id } = ask.params;
    // The filter offers prices in won, whatever the shops sell in.
    const most = Number(ask.query['filter_price'] || NaN) * 18.5;
    const rows = productsAround(
      ask.city,
      ask,
      (product) =>
        (menu_id === 'all' || String(product.menu_id) === menu_id) && (Number.isNaN(most) || product.price <= most),
    );
    return productPages(ask, menu_id === 'all' ? mixed(rows, 6) : rows);
  },

  'GET /radius-menu-rank-v2/:lat/:lng': (ask) =>
    productPages(
      ask,
      productsAround(ask.city, fromPath(ask), (product) => !product.is_drink),
    ),

  'GET /products-images': (ask) => {
    const { menu_id } = ask.query;
    const rows = productsAround(ask.city, ask, (product) => isAll(menu_id) || String(product.menu_id) === menu_id);
    const { data, ...rest } = paged(rows, ask.query, 30);
    const pictures = data.map(({ product: { id, shop_id, thumb_url } }) => ({ id, shop_id, thumb_url }));
    const lines = Array.from({ length: Math.ceil(pictures.length / 3) }, (_, i) => pictures.slice(i * 3, i * 3 + 3));
    return { ...rest, data: lines };
  },

  'GET /menu-categories': (ask) =>
    ask.city.menuKinds.all().map((kind) => ({ id: kind.id, name: said(kind, 'name', ask.locale) })),

  'POST /shops/:shop_id/products/:id/likes': (ask) => {
    const { product } = asked(ask);
    ask.city.products.change(product, { likes_count: product.likes_count + 1 });
    keepLike(ask, product.shop_id, product.id);
    return {};
  },
});
