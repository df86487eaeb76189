import type { City } from './city';
import { daysFrom, endOfDay, onTheClock, stamp } from './dates';
import { dice } from './dice';
import type { Section } from './dishes';
import { film } from './films';
import { salesState, type Schedule } from './hours';
import { addMenu, addMenuKinds, menu } from './menus';
import { boards, greetings, menuNotes } from './notes';
import { round } from './options';
import { ids } from './people';
import { picture } from './pictures';
import type { Shop, ShopClass, Text } from './records';
import { addReviews } from './reviews';
import { defaultArea } from './sale-areas';
import { shopList, type ShopPlan } from './shop-list';
import { fullAddress, house, streets } from './streets';
import { shownVoucher } from './vouchers';
import { blank, compose, lines, listed, said, text, translated } from './words';

/** Id, type, six names, picture, plate and badge of the home tab's tiles. */
const categories = lines(`
  1 | 1_food | 국수 | Noodles | Phở & bún | 麺 | 面食 | ก๋วยเตี๋ยว | steaming-bowl | 2
  2 | 2_other | 마트 | Mart | Siêu thị | スーパー | 超市 | ซูเปอร์ | convenience-store | 3
  3 | 1_food | 치킨 | Chicken | Gà rán | チキン | 炸鸡 | ไก่ทอด | poultry-leg | 0
  4 | 1_food | 한식 | Korean | Món Hàn | 韓国料理 | 韩餐 | อาหารเกาหลี | curry-rice | 6
  5 | 1_food | 일식 | Japanese | Món Nhật | 和食 | 日料 | อาหารญี่ปุ่น | sushi | 4
  6 | 1_food | 피자 | Pizza | Pizza | ピザ | 披萨 | พิซซ่า | pizza | 2
  7 | 1_food | 해산물 | Seafood | Hải sản | 海鮮 | 海鲜 | อาหารทะเล | shrimp | 4
  8 | 1_food | 건강식 | Healthy | Healthy | ヘルシー | 轻食 | สุขภาพ | green-salad | 1
  9 | 1_food | 카페 | Cafe | Cà phê | カフェ | 咖啡 | คาเฟ่ | bubble-tea | 5
  10 | 2_other | 마사지 | Massage | Massage | マッサージ | 按摩 | นวด | lotus | 4
  11 | 2_other | 꽃 | Flowers | Hoa | 花 | 鲜花 | ดอกไม้ | bouquet | 1
`);

type Hours = Pick<Schedule, `${'sales' | 'delivery' | 'break'}_time_${'start' | 'end'}_static`>;

function hours(from: string, to: string, pause = ['16:00', '16:00']): Hours {
  return {
    sales_time_start_static: onTheClock(from),
    sales_time_end_static: onTheClock(to),
    delivery_time_start_static: onTheClock(from),
    delivery_time_end_static: onTheClock(to),
    break_time_start_static: onTheClock(pause[0] ?? '16:00'),
    break_time_end_static: onTheClock(pause[1] ?? '16:00'),
  };
}

const noWeeks = {
  timezone: 'Asia/Ho_Chi_Minh',
  holiday: false,
  disabled_delivery: false,
  holiday_start_static: null,
  holiday_end_static: null,
  weekly_holiday: '',
  weekly_holiday_weeks: '',
  sale_time_weeks: [],
  delivery_time_weeks: [],
  break_time_weeks: [],
};

/** Hours at which a shop is open (or shut) for the next three hours, so that the city sells food at night, too. */
function hoursAround(now: Date, open: boolean): Hours {
  const days = open
    ? [hours('08:00', '22:00'), hours('16:00', '04:00'), hours('00:00', '12:00')]
    : [hours('17:00', '22:30'), hours('06:00', '10:30'), hours('11:00', '14:00')];
  const suits = (day: Hours) =>
    [0, 1.5, 3].every((ahead) => {
      const at = new Date(now.getTime() + ahead * 3_600_000);
      return (salesState({ ...noWeeks, ...day }, at) === 'open') === open;
    });
  return days.find(suits) ?? hours('00:00', '00:00');
}

function shopHours(has: (trait: string) => boolean, now: Date): Hours {
  if (has('always')) return hours('00:00', '00:00');
  if (has('night')) return hours('17:00', '02:00');
  if (has('break')) return hours('10:00', '21:00', ['14:30', '16:00']);
  return hoursAround(now, !has('shut') && !has('preorder'));
}

/** What a shop's own film shows, by its category. */
const clips: Record<number, [name: string, poster: string]> = {
  1: ['noodles', picture('steaming-bowl', 2, 'wide')],
  3: ['hamburger', picture('hamburger', 4)],
  4: ['pot-of-food', picture('pot-of-food', 0)],
  6: ['pizza', picture('pizza', 0, 'wide')],
  9: ['coffee', picture('hot-beverage', 6, 'wide')],
};

const martFaces: Record<string, string> = {
  mart: 'convenience-store',
  'mart-korean': 'shopping-bags',
  'mart-fruit': 'grapes+red-apple',
  'mart-small': 'shopping-cart',
};

/** The shop's tags: the first part of its menu, and what its first dish is made of. */
const known = (part?: Section): Text[] => (part?.dishes[0] ? [part.name, part.dishes[0].description] : []);

/** The traits as a small record: "off:10" is `off` 10, "voucher:20/150" stays a text, "new" is true. */
function traits(plan: ShopPlan) {
  const value = (name: string) => plan.traits.find((trait) => trait.startsWith(`${name}:`))?.slice(name.length + 1);
  return {
    has: (name: string) => plan.traits.includes(name),
    amount: (name: string, otherwise = 0) => Number(value(name) ?? otherwise),
    all: (name: string) =>
      plan.traits.filter((trait) => trait.startsWith(`${name}:`)).map((trait) => trait.slice(name.length + 1)),
  };
}

function shop(plan: ShopPlan, at: number, now: Date): Omit<Shop, 'id'> {
  const { has, amount } = traits(plan);
  const throws = dice(at + 1);
  const street = streets.find((one) => one.name === plan.street);
  if (!street) throw new Error(`No street "${plan.street}"`);
  const place = house(street, plan.number);
  const sections = menu(plan.sections);
  const owner = plan.owner in ids ? ids[plan.owner as keyof typeof ids] : Number(plan.owner);
  const mart = plan.category === 2;
  const visit = has('booking');
  const delivers = !visit && !has('pickup');
  const greeting = greetings[visit ? 'visit' : mart ? 'mart' : 'food'];
  const shopClass: ShopClass = has('reply') ? 'reply_good' : has('partner') || has('premium') ? 'partner' : 'normal';
  const own = clips[plan.category];
  const plate = Number(categories.find(([id]) => Number(id) === plan.category)?.[9]);
  const face = martFaces[plan.sections[0] ?? ''] ?? sections[0]?.icon ?? '';
  const icons = [face, sections[1]?.icon, (sections[3] ?? sections[2])?.icon].filter((icon) => icon !== undefined);
  const pictures = icons.map((icon, i) => picture(icon, plate + i * 6, 'wide'));
  const board = has('busy') || throws(6) ? undefined : boards[throws(boards.length)];
  const note = menuNotes[throws(menuNotes.length)];
  const orders = amount('busy') * 9 + throws(40);
  return {
    ...noWeeks,
    ...shopHours(has, now),
    ...place,
    ...translated({
      name: plan.name,
      tags: listed(mart ? sections.slice(0, 3).map((one) => one.name) : known(sections[0])),
      description: paragraph(greeting[at % greeting.length]),
      menu_description: paragraph(plan.category < 10 && !mart && throws(2) ? note : undefined),
      blackboard: board ?? blank,
    }),
    user_id: owner,
    master_user_id: ids.manager,
    manager_user_id: ids.manager,
    shop_category_id: plan.category,
    shop_class: shopClass,
    industry: mart ? 'mart' : visit ? 'massage' : plan.category === 11 ? 'flower' : 'food',
    country: 'VN',
    city: street.quarter === 'Hội An' ? 'hoian' : 'danang',
    street: '',
    currency: 'VND',
    lang: owner === ids.owner2 ? 'ko,en,vi' : 'vi,en',
    nationality: plan.category === 4 ? 'KR' : 'VN',
    address: fullAddress(street, plan.number),
    calling_code: '84',
    telephone: `2363${String(820_000 + at * 131)}`,
    radius: amount('near', 9),
    thumb_url: picture(face, plate),
    files: pictures.map((url, i) => ({ id: at * 10 + i + 1, url, name: `${i + 1}.webp`, type: 'image/webp' })),
    videos: own && has('video') ? [film(at * 10 + 1, ...own)] : [],
    view_type: has('tabs') ? 'shop-tabs' : '',
    only_category: has('chips'),
    is_display: true,
    is_approve: true,
    is_partner: !has('new'),
    holiday: has('holiday'),
    disabled_reservation: false,
    disabled_chat: false,
    disabled_modify: false,
    is_test: false,
    is_order_fee: true,
    is_discounted_fee: false,
    closed_delivery: false,
    disabled_watch: true,
    disabled_modify_owner: false,
    disabled_other_discount: false,
    level: 0,
    hygiene: '',
    delivery_time: null,
    fixed_delivery_time: false,
    kakaotalk_id: '',
    blog_url: '',
    movie_url: '',
    main_product_id: null,
    is_recent: false,
    is_event_notification: true,
    is_sale_question: false,
    is_master_noti: false,
    order_possible_cnt: null,
    new_end_at_static: has('new') ? stamp(daysFrom(now, 30)) : null,
    partner_end_at_static: stamp(daysFrom(now, 365)),
    premium_end_at_static: has('premium') ? stamp(daysFrom(now, 18)) : null,
    highlight_end_at_static: has('highlight') ? stamp(daysFrom(now, 4)) : null,
    is_delivery: delivers,
    can_packing: !visit,
    can_reservation: visit || (!has('shut') && !has('holiday') && !has('courier')),
    can_pickup: has('pickup') || visit,
    is_require_location: delivers,
    delivery_type: has('courier') ? 'lalamove' : has('chat') ? 'etc' : 'app',
    is_door_to_door: has('door') || has('courier'),
    agency_id: delivers && street.quarter !== 'Hội An' ? 1 : null,
    workers: at === 0 ? [{ user_id: ids.worker, is_approve: true }] : [],
    sale_areas: [],
    cooking_minute: mart ? 10 : 12 + throws(4) * 3,
    add_delivery_duration_minute: 0,
    ship_price: round(amount('fee')),
    add_delivery_distance: 2,
    each_distance: 1,
    each_distance_price: has('chat') ? 0 : 4000,
    min_ship_price: 0,
    max_ship_price: 60_000,
    limit_price: delivers ? round(amount('min')) : 0,
    is_distance_limit_price: has('bydistance'),
    limit_free_price: round(amount('free')),
    packing_discount_price: round(amount('packing')),
    payment_methods: [
      'meet-cash',
      ...(throws(3) ? ['online-card'] : []),
      ...(throws(2) ? ['bank-transfer'] : []),
    ].join(),
    is_card: throws(3) > 0,
    is_point: !has('courier'),
    point: 500_000,
    bank_account: `Vietcombank 0071 000${100 + at} 226`,
    korea_bank_account: plan.category === 4 ? `하나은행 620-${200 + at}-118403` : '',
    gcash_account: '',
    is_discount: amount('off') > 0,
    discount: amount('off'),
    discount_limit: round(amount('from')),
    is_service_product: false,
    service_product_id: null,
    service_product_limit: round(amount('gift')),
    is_review_service: false,
    review_service_product_id: null,
    save_point_percent: 1,
    view_count: orders * 11 + throws(90),
    likes_count: Math.round(orders / 7) + throws(9),
    recent_trx_count: Math.round(orders / 30) + throws(5),
    all_trx_count: orders,
    reply_time: has('reply') ? 40 + throws(30) : 90 + throws(240),
    created_at: stamp(daysFrom(now, has('new') ? -9 : -200 - throws(500))),
    updated_at: stamp(daysFrom(now, -throws(20))),
  };
}

/** An empty shop, before its owner has filled it in. */
export const newShop = (owner: number, now: Date): Omit<Shop, 'id'> => ({
  ...shop(
    {
      owner: String(owner),
      category: 1,
      number: 1,
      street: 'An Thượng 4',
      name: blank,
      sections: [],
      level: 1,
      traits: ['new', 'always'],
    },
    0,
    now,
  ),
  workers: [],
  thumb_url: '',
  files: [],
  is_approve: false,
  point: 0,
  save_point_percent: 0.1,
  all_trx_count: 0,
  recent_trx_count: 0,
  view_count: 0,
  likes_count: 0,
});

const paragraph = (words = blank): Text => compose((locale) => words[locale] && `<p>${words[locale]}</p>`);

export function addShops(city: City, now: Date): void {
  for (const [id, type, ...cells] of categories) {
    const fresh = id === '8';
    city.shopCategories.add({
      ...translated({ name: text(cells.slice(0, 6)) }),
      type: type as '1_food' | '2_other',
      image_url: picture(cells[6] ?? '', Number(cells[7])),
      badge_text: fresh ? 'NEW' : '',
      badge_color: fresh ? 'dark' : '',
    });
  }
  addMenuKinds(city);
  shopList.forEach((plan, at) => {
    const place = city.shops.add(shop(plan, at, now));
    addMenu(city, place, plan);
    // The others deliver around themselves.
    if (plan.owner in ids) place.sale_areas.push(defaultArea(place, city.nextId()));
    finish(city, place, plan, now);
    addReviews(city, place, traits(plan).amount('busy'), now);
  });
}

/** What needs the menu: a dish of the week, the free dish of an offer, vouchers. */
function finish(city: City, place: Shop, plan: ShopPlan, now: Date): void {
  const { amount, all } = traits(plan);
  const dishes = city.products.of(place.id);
  const special = dishes[3];
  if (special && !place.is_discount) special.discount_value = Math.round((special.price * 0.78) / 1000) * 1000;
  const gift = amount('gift') ? dishes.findLast((dish) => !dish.is_drink && dish.price <= 80_000) : undefined;
  if (gift) Object.assign(place, { is_service_product: true, service_product_id: gift.id });
  const treat = dishes.find((dish) => dish.price < 50_000 && !dish.is_drink);
  if (treat && place.premium_end_at_static && place.is_delivery) {
    Object.assign(place, { is_review_service: true, review_service_product_id: treat.id });
  }
  for (const voucher of all('voucher')) {
    const [price = 0, limit = 0] = voucher.split('/').map(Number);
    city.vouchers.add({
      ...translated({ name: text(voucherNames) }),
      shop_id: place.id,
      code: null,
      price: round(price),
      currency: 'VND',
      limit_price: round(limit),
      ...shownVoucher(now),
      use_end_at: endOfDay(daysFrom(now, 30)),
    });
  }
}

const voucherNames = [
  '단골 쿠폰',
  'Voucher for regulars',
  'Voucher khách quen',
  'ご愛顧クーポン',
  '熟客优惠券',
  'คูปองลูกค้าประจำ',
];

/** A thousand more noodle shops, to see how the lists bear them. */
export function withThousandShops(usual: City): City {
  const city = {
    ...usual,
    shops: usual.shops.copy(),
    menuCategories: usual.menuCategories.copy(),
    products: usual.products.copy(),
  };
  const models = city.shops.all().filter((one) => one.shop_category_id === 1 && one.is_approve);
  const open = models[0];
  if (!open) return city;
  for (let i = 1; i <= 1000; i++) {
    const model = models[i % models.length] ?? open;
    const street = streets[i % 30] ?? streets[0];
    if (!street) return city;
    const number = 1 + ((i * 7) % street.numbers);
    const { id: _, ...fields } = model;
    const named = translated({ name: compose((locale) => `${said(model, 'name', locale)} ${i}`) });
    const place = city.shops.add({
      ...fields,
      ...house(street, number),
      name: named.name,
      translations: [...named.translations, ...model.translations.filter((row) => row.column !== 'name')],
      address: fullAddress(street, number),
      user_id: 23,
      workers: [],
      sale_areas: [],
      highlight_end_at_static: null,
    });
    addMenu(city, place, { sections: ['viet-sides'], level: 1 });
  }
  return city;
}
