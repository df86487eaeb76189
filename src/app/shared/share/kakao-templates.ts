import { environment } from '@/core/environment';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { internationalNumber } from '@/core/format/telephone';
import { RecordFile } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';

import { stripHtmlTags } from './strip-html-tags';

/** The arguments of a feed message. Their names are those of the template that is registered with Kakao. */
export interface KakaoFeedTemplate {
  templateId: string;
  logo_url?: string;
  image_count: number;
  title: string;
  content: string;
  images: string[];
  view_count: number;
  like_count: number;
  comment_count: number;
  first_button_title: string;
  first_button_path: string;
  first_button_web_path: string;
  member_name?: string;
}

export interface KakaoListItem {
  title: string;
  description: string;
  image_url?: string;
  path: string;
  web_path: string;
}

export interface KakaoListTemplate {
  templateId: string;
  title: string;
  first_button_title: string;
  first_button_path: string;
  first_button_web_path: string;
  list: KakaoListItem[];
}

const clock = (time: string | undefined) => new DateToTimePipe().transform(time);
const ways = (route: string) => ({ path: `location=/${route}`, web_path: route });
const buttonTo = (route: string) => ({ first_button_path: `location=/${route}`, first_button_web_path: route });
const productRoute = ({ id, shop_id }: Product) => `products/${id}/shop/${shop_id}`;

/** The template has room for three pictures. */
function threePictures(files: RecordFile[] | undefined, thumb: string | undefined): string[] {
  const urls = (files ?? []).map(({ url }) => url ?? '');
  const missing = urls.length === 1 || urls.length === 2 ? 3 - urls.length : 0;
  return [...urls, ...Array.from({ length: missing }, () => thumb ?? '')];
}

/** The shop's delivery hours, or its opening hours where it doesn't deliver. */
export function salesTimeText(shop: Partial<Shop>): string {
  const [from, until, always] = shop.is_delivery
    ? [shop.delivery_time_start_static, shop.delivery_time_end_static, '24시간배달']
    : [shop.sales_time_start_static, shop.sales_time_end_static, '24시간영업'];
  return from === until ? always : `${clock(from)}-${clock(until)}`;
}

export function shopFeed(shop: Partial<Shop>): KakaoFeedTemplate {
  const hours = `${clock(shop.sales_time_start_static)}~${clock(shop.sales_time_end_static)}`;
  return {
    templateId: environment.kakaoFeedTemplateId,
    logo_url: shop.thumb_url,
    image_count: 0,
    title: `전화번호 ${internationalNumber(shop)}\n영업시간 ${hours}(현지시간)`,
    content: stripHtmlTags(shop.description),
    images: threePictures(shop.files, shop.thumb_url),
    view_count: 0,
    like_count: 0,
    comment_count: shop.comments_count ?? 0,
    first_button_title: '주문하기',
    ...buttonTo(`shops/${shop.id}`),
    member_name: shop.name,
  };
}

/** For the photo viewer: with all pictures, and how often the shop was seen, liked and reviewed. */
export function shopPicturesFeed(shop: Partial<Shop>, images: string[]): KakaoFeedTemplate {
  return {
    templateId: environment.kakaoFeedTemplateId,
    logo_url: shop.thumb_url,
    image_count: 0,
    title: shop.name ?? '',
    content: shop.description ?? '',
    images,
    view_count: shop.view_count ?? 0,
    like_count: shop.likes_count ?? 0,
    comment_count: shop.comments_count ?? 0,
    first_button_title: '주문하기',
    ...buttonTo(`shops/${shop.id}`),
    member_name: '',
  };
}

export function productFeed(product: Product): KakaoFeedTemplate {
  return {
    templateId: environment.kakaoFeedTemplateId,
    logo_url: product.thumb_url,
    image_count: 0,
    title: product.name ?? '',
    content: stripHtmlTags(product.description),
    images: threePictures(product.files, product.thumb_url),
    view_count: 0,
    like_count: 0,
    comment_count: 0,
    first_button_title: '주문하기',
    ...buttonTo(productRoute(product)),
    member_name: product.shop_name,
  };
}

const joinRequest: KakaoListItem = {
  title: '가맹점 입점 요청',
  description: '',
  image_url: `${environment.appUrl}/assets/icon/favicon.png`,
  ...ways('contact'),
};

const withRequest = (rows: KakaoListItem[], hasRequest: boolean) => (hasRequest ? [joinRequest, ...rows] : rows);

export const shopRows = (shops: Partial<Shop>[], hasRequest: boolean): KakaoListItem[] =>
  withRequest(
    shops.map((shop) => ({
      title: shop.name ?? '',
      description: `리뷰 ${shop.comments_count ?? 0} | ${salesTimeText(shop)}`,
      image_url: shop.thumb_url,
      ...ways(`shops/${shop.id}`),
    })),
    hasRequest,
  );

type Money = (amount: number, currency?: string) => string;

const productRow = (product: Product, place: number, description: (price: string) => string, money: Money) => ({
  title: `${place + 1}. ${product.name}`,
  description: description(money(product.discount_price || product.price || 0, product.currency)),
  image_url: product.thumb_url,
  ...ways(productRoute(product)),
});

export const productRows = (products: Product[], money: Money, hasRequest: boolean): KakaoListItem[] =>
  withRequest(
    products.map((product, i) => productRow(product, i, (price) => `${price} | ${product.shop_name}`, money)),
    hasRequest,
  );

export const shopProductRows = (products: Product[], shop: Partial<Shop>, money: Money): KakaoListItem[] => [
  {
    title: `${shop.is_delivery ? '배달가능시간' : '영업시간'} ${salesTimeText(shop)}`,
    description: stripHtmlTags(shop.description),
    image_url: shop.thumb_url,
    ...ways(`shops/${shop.id}`),
  },
  ...products.map((product, i) => productRow(product, i, (price) => price, money)),
];

export function listOf(list: KakaoListItem[], title: string, moreRoute: string): KakaoListTemplate {
  return {
    templateId: environment.kakaoListTemplateId,
    title,
    first_button_title: '더보기',
    ...buttonTo(moreRoute),
    list,
  };
}
