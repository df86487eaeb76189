import type { Locale } from '../../src/app/core/records/common';
import type { City } from './city';
import { banner } from './pictures';
import { menuOf, type ProductRow } from './product-view';
import type { Shop } from './records';
import { openVouchers, type Asker } from './shop-view';
import { lines, said, text } from './words';

const words = new Map(
  lines(`
  home | 홈 | Home | Trang chính | ホーム | 首页 | หน้าแรก
  new | 신상품 | New | Hàng mới | 新商品 | 新品 | สินค้าใหม่
  sale | 특가 | On sale | Giảm giá | セール | 特价 | ลดราคา
  best | 많이 찾는 상품 | Bought most | Bán chạy | 売れ筋 | 热卖商品 | ขายดี
  best-desc | 이번 달에 가장 많이 담았어요 | This month's favourites | Được mua nhiều nhất tháng này | 今月いちばん選ばれました | 本月大家买得最多 | ยอดนิยมประจำเดือนนี้
  all | 전체 | All | Tất cả | すべて | 全部 | ทั้งหมด
  voucher | 쿠폰 받고 장보기 | Take a voucher | Nhận voucher | クーポンでお買い物 | 领券再下单 | ช้อปพร้อมคูปอง
  events | 이번 주 혜택 | Weekly offers | Ưu đãi tuần này | 今週の特典 | 本周优惠 | สิทธิพิเศษสัปดาห์นี้
`).map(([key = '', ...cells]) => [key, text(cells)]),
);
const say = (key: string, locale: Locale): string => words.get(key)?.[locale] ?? '';

/** Which goods a tab's grid shows. */
const kinds: Record<string, (row: ProductRow) => boolean> = {
  all: () => true,
  new: (row) => row.is_new,
  sale: (row) => row.discount > 0,
};
const names = ['home', 'new', 'sale'];

export const isOfType = (row: ProductRow, type = ''): boolean => (kinds[type] ?? kinds['all'])(row);

/** The tabs of a shop's page. Their ids tell the shop and the tab. A group shows its first `most` products there. */
export function shopTabs(city: City, shop: Shop, asker: Asker, most = 12) {
  const { locale } = asker;
  const menu = menuOf(city, shop, asker);
  const goods = menu.flatMap(({ products }) => products);
  const news = city.promotions.all().slice(-1);
  const name = said(shop, 'name', locale);
  const group = (id: number, key: string, row_count: number, products: ProductRow[]) => ({
    id,
    shop_id: shop.id,
    name: say(key, locale),
    desc: say(`${key}-desc`, locale),
    row_count,
    products,
  });
  return names.map((key, at) => {
    const id = shop.id * 10 + at + 1;
    const product_type = at ? key : 'all';
    const ofType = (row: ProductRow) => isOfType(row, product_type);
    const best = goods.filter(ofType).sort((a, b) => b.order_items_count - a.order_items_count);
    const banners = [
      { link_type: 'coupon', thumb_url: banner('ticket', 0, say('voucher', locale), name) },
      { link_type: 'event', thumb_url: banner('wrapped-gift', 1, say('events', locale), name) },
      ...news.map((event) => ({
        link_type: 'promotion',
        link_path: `${event.id}/shop-${shop.id}`,
        thumb_url: banner('party-popper', 2, event.title[locale], name),
      })),
    ];
    return {
      id,
      name: say(key, locale),
      product_type,
      shop_tab_groups: at ? [] : [group(id * 10 + 1, 'best', 2, best.slice(0, most))],
      shop_tab_banners: at
        ? []
        : banners
            .filter(({ link_type }) => link_type !== 'coupon' || openVouchers(city, shop, asker.now).length)
            .map((one, i) => ({ id: id * 10 + i + 1, link_path: '', ...one })),
      shop_tab_product_categories: [
        { id: 0, grid_name: say('all', locale) },
        ...menu.filter(({ products }) => products.some(ofType)).map(({ id, grid_name }) => ({ id, grid_name })),
      ],
    };
  });
}
