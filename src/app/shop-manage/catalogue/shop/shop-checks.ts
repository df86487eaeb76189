import { isEmpty } from '../fields/number-of';
import { ShopForm } from './shop-build-form';

export type Segment = 'manage' | 'base' | 'sale' | 'payment' | 'translation' | 'promotion';
export type ShopField = keyof ShopForm['controls'];

/** Where a field is in the editor: its segment, and which part of that. */
export interface Place {
  segment: Segment;
  part?: string;
}

export interface Check {
  field: ShopField;
  /** The error message, which also shows beside the field. */
  text: string;
  fails: (form: ShopForm) => boolean;
  /** The segment that the editor opens then. Without it the editor stays, and only marks the segment's button. */
  opens?: Place;
}

const base: Place = { segment: 'base' };
const hours: Place = { segment: 'sale', part: 'base' };
const delivery: Place = { segment: 'sale', part: 'delivery' };
const payment: Place = { segment: 'payment' };
const promotion: Place = { segment: 'promotion' };

/** An empty field counts as 0, and no comparison holds for what is no number. */
const numberIn = (form: ShopForm, field: ShopField) => Number(form.controls[field]!.value ?? 0);
const lacks = (field: ShopField) => (form: ShopForm) => isEmpty(form.controls[field]!.value);

/** What a shop must have before it is saved; the first that fails is told. */
export const shopChecks: Check[] = [
  {
    field: 'name',
    text: '이름을 다시 확인해주세요|항목',
    fails: ({ controls }) => controls.name.invalid,
    opens: base,
  },
  { field: 'telephone', text: '전화번호를 입력해 주세요', fails: lacks('telephone'), opens: base },
  {
    field: 'address',
    text: '상점위치를 선택해주세요',
    fails: (form) => (['lat', 'lng', 'address'] as const).some((field) => lacks(field)(form)),
    opens: base,
  },
  { field: 'shop_category_id', text: '카테고리를 선택해주세요', fails: lacks('shop_category_id'), opens: base },
  { field: 'industry', text: '업종을 선택해주세요', fails: lacks('industry'), opens: base },
  {
    field: 'bank_account',
    text: '입금계좌번호를 입력해주세요',
    fails: (form) => !!form.controls.payment_methods.value?.includes('bank-transfer') && lacks('bank_account')(form),
  },
  {
    field: 'movie_url',
    text: 'Youtube Url을 확인해주세요',
    fails: ({ controls: { movie_url } }) => !!movie_url.value && !movie_url.value.includes('youtube.com'),
    opens: base,
  },
  {
    field: 'add_delivery_duration_minute',
    text: '예상도착추가시간은 15분이상으로 설정할 수 없습니다',
    fails: (form) => numberIn(form, 'add_delivery_duration_minute') > 15,
    opens: delivery,
  },
  {
    field: 'cooking_minute',
    text: '조리(준비)시간은  60분이상으로 설정할 수 없습니다',
    fails: (form) => numberIn(form, 'cooking_minute') > 60,
    opens: hours,
  },
  {
    field: 'save_point_percent',
    text: '주문 리뷰 적립 포인트는 최소 0.1프로 이상이어야 합니다',
    fails: (form) => numberIn(form, 'save_point_percent') < 0.1,
  },
  {
    field: 'save_point_percent',
    text: '주문 리뷰 적립 포인트는 최대 10프로 이하여야 합니다',
    fails: (form) => numberIn(form, 'save_point_percent') > 10,
  },
];

/** Where the fields stand that a save may complain about. */
export const places: Partial<Record<ShopField, Place>> = {
  delivery_time: { segment: 'manage' },
  name: base,
  tags: base,
  shop_category_id: base,
  country: base,
  city: base,
  industry: base,
  currency: base,
  lat: base,
  lng: base,
  address: base,
  calling_code: base,
  telephone: base,
  movie_url: base,
  blog_url: base,
  description: base,
  menu_description: base,
  sales_time_start_static: hours,
  sales_time_end_static: hours,
  cooking_minute: hours,
  sale_time_weeks: hours,
  delivery_time_weeks: hours,
  break_time_weeks: hours,
  add_delivery_duration_minute: delivery,
  order_possible_cnt: delivery,
  packing_discount_price: { segment: 'sale', part: 'packing' },
  bank_account: payment,
  save_point_percent: promotion,
  discount: promotion,
  discount_limit: promotion,
  service_product_limit: promotion,
};
