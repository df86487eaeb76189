import { ShopListItem } from '@/core/records/shop-list-item';

export interface ClassHeader {
  is_header: true;
  shop_class: string;
  name: string;
}

export type ShopEntry = ShopListItem | ClassHeader;

const classes = [
  { shop_class: 'premium', name: '프리미엄 업소' },
  { shop_class: 'reply_good', name: '응답률 좋은 업소' },
  { shop_class: 'partner', name: '파트너 업소' },
  { shop_class: 'normal', name: '일반업소' },
];

export const isHeader = (entry: ShopEntry): entry is ClassHeader => 'is_header' in entry;

/** The shops under the names of their classes. Whatever belongs to none isn't shown. */
export function groupByClass(shops: readonly ShopListItem[]): ShopEntry[] {
  return classes.flatMap(({ shop_class, name }) => {
    const members = shops.filter((shop) => shop.shop_class === shop_class);
    return members.length ? [{ is_header: true as const, shop_class, name }, ...members] : [];
  });
}
