import { filtered, inOrder, rowsAround } from '../city/lists';
import { isOnMenu, productAcross } from '../city/product-view';
import type { Product, Video } from '../city/records';
import type { ShopRow } from '../city/shop-view';
import { paged } from './resource';
import { listOptions } from './shops';
import { routes, type RequestContext } from './context';

/** How many cells a row has, how many of them a film takes, and how many rows without a film follow one with it. */
const gridFor = (width: number) => ({
  product_per_row: width >= 1224 ? 12 : width >= 769 ? 8 : 6,
  product_per_video: 4,
  video_empty_line: 1,
});

const filmsPerPage = 4;

/** The shops around that pass the filters, in the asked order. */
function chosenShops(context: RequestContext): ShopRow[] {
  const { query } = context;
  const rows = filtered(rowsAround(context.city, context), {
    deliveryPrice: query['product_filter_delivery_price'],
    rate: query['product_filter_rate'],
    limitPrice: query['product_filter_limit_price'],
    marks: query['product_filter_etc'],
  });
  return inOrder(rows, query['sort_column'] ?? '');
}

/** One of each in turn, so that no shop fills the screen alone. */
function inTurn<T>(lists: T[][]): T[] {
  const longest = Math.max(0, ...lists.map((list) => list.length));
  return Array.from({ length: longest }, (_, i) => lists.flatMap((list) => list.slice(i, i + 1))).flat();
}

export const pick = routes({
  'GET /pick-page': (context) => {
    const { city, query } = context;
    const config = gridFor(Number(query['width']) || 0);
    const shops = chosenShops(context);
    const menus = shops.map(({ id }) =>
      city.products
        .of(id)
        .filter((product) => product.is_display && isOnMenu(city, product))
        .sort((a, b) => b.order_items_count - a.order_items_count),
    );
    const dishes = menus.map((products) => products.filter(({ is_drink, is_side }) => !is_drink && !is_side));
    const across = (product: Product) => productAcross({ product, shop: city.shops.get(product.shop_id)! }, context);
    const films = shops.map((shop, i) => [
      ...(city.shops.get(shop.id)?.videos ?? []).map((video) => ({ video, shop, product: undefined })),
      ...(menus[i] ?? []).flatMap((product) => product.videos.map((video) => ({ video, shop, product }))),
    ]);
    const pickVideo = ({ video, shop, product }: { video: Video; shop: ShopRow; product?: Product | undefined }) => ({
      id: `${product?.id ?? 'shop'}-${video.id}`,
      shop_id: shop.id,
      product_id: product?.id ?? '',
      product: product ? across(product) : null,
      shop,
      hls_thumb_url: video.hls_thumb_url,
      poster_thumb_url: video.poster_thumb_url,
    });
    const { product_per_row: row, product_per_video: wide, video_empty_line: lines } = config;
    // As many dishes as fit beside the films of the page and into the rows between them.
    const products = paged(inTurn(dishes), query, filmsPerPage * (row - wide + row * lines));
    const videos = paged(inTurn(films), query, filmsPerPage);
    return {
      config,
      product_row_page_size: row * 5,
      product_page_data: { ...products, data: products.data.map(across) },
      video_page_data: { ...videos, data: videos.data.map(pickVideo) },
    };
  },

  'GET /pick-page-options': () => ({
    sort_column_options: listOptions.sort_column,
    product_filter_delivery_price_options: listOptions.delivery_price,
    product_filter_limit_price_options: listOptions.limit_price,
    product_filter_rate_options: listOptions.rate,
    product_filter_etc_options: listOptions.etc,
  }),
});
