import type { City } from './city';
import { dice } from './dice';
import { section, type Dish, type Section } from './dishes';
import { marts } from './goods';
import { optionSet, round } from './options';
import { picture } from './pictures';
import type { Product, Shop } from './records';
import type { ShopPlan } from './shop-list';
import { blank, lines, text, translated } from './words';

/** The platform's own classification of dishes, with the menu sections under it; the others hold what goes with a meal. */
const kinds = lines(`
  국수 | Noodles | Món nước | 麺類 | 面食 | ก๋วยเตี๋ยว | bun-cha pho mi-quang ramen
  밥 | Rice | Cơm | ごはん | 米饭 | ข้าว | viet-rice korean-rice donburi
  치킨 | Chicken | Gà rán | チキン | 炸鸡 | ไก่ทอด | fried-chicken wings
  버거·샌드위치 | Burgers and sandwiches | Burger và bánh mì | バーガー・サンド | 汉堡三明治 | เบอร์เกอร์และแซนด์วิช | burgers banh-mi
  피자·파스타 | Pizza and pasta | Pizza và mì Ý | ピザ・パスタ | 披萨意面 | พิซซ่าและพาสต้า | pizza pasta
  초밥 | Sushi | Sushi | 寿司 | 寿司 | ซูชิ | sushi
  해산물 | Seafood | Hải sản | 海鮮 | 海鲜 | อาหารทะเล | shellfish fish
  찌개·구이 | Stews and grill | Lẩu và nướng | 鍋・焼き物 | 汤锅烤肉 | หม้อไฟและปิ้งย่าง | korean-stews korean-grill
  샐러드 | Salads | Salad | サラダ | 沙拉 | สลัด | salads bowls
  간식 | Snacks | Ăn vặt | 軽食 | 小吃 | ของว่าง | rolls bunsik
  커피·차 | Coffee and tea | Cà phê và trà | コーヒー・お茶 | 咖啡茶饮 | กาแฟและชา | coffee tea juices
  디저트 | Desserts | Tráng miệng | デザート | 甜品 | ของหวาน | bakery viet-desserts
`);

export function menu(keys: string[]): (Section & { key: string })[] {
  return keys.flatMap((key) => (marts[key] ?? [section(key)]).map((one) => ({ ...one, key })));
}

/** A product of which nothing is known yet but its place. */
export const newProduct = (shop: Shop, category: number, nextId: () => number): Omit<Product, 'id'> => ({
  ...product(
    { name: blank, description: blank, price: 0, icons: '', options: [], drink: false },
    { shop, category, kind: 0, level: 1, sort: 1 },
    nextId,
  ),
  thumb_url: '',
  files: [],
  is_new: true,
  is_main: false,
  is_translate: false,
  likes_count: 0,
  order_items_count: 0,
});

function product(
  dish: Dish,
  at: { shop: Shop; category: number; kind: number; level: number; sort: number },
  nextId: () => number,
) {
  const throws = dice(at.category * 100 + at.sort);
  const price = round(dish.price * at.level);
  const url = picture(dish.icons, at.category * 2 + at.sort * 3);
  const scarce = at.sort > 2 && !throws(14);
  const out = at.sort > 3 && !throws(16);
  return {
    ...translated({ name: dish.name, description: dish.description, tags: dish.description }),
    shop_id: at.shop.id,
    category_id: at.category,
    menu_id: at.kind,
    sku: null,
    price,
    discount: 0,
    discount_value: null,
    discount_except: dish.drink,
    is_option_discount: true,
    currency: at.shop.currency,
    thumb_url: url,
    files: [{ id: nextId(), url, name: '1.webp', type: 'image/webp' }],
    videos: [],
    option_sets: dish.options.map((key, i) => optionSet(key, at.level, i + 1, nextId)),
    is_display: !out,
    is_hidden: false,
    is_delete: false,
    is_translate: true,
    is_stock: scarce,
    stock: scarce ? throws(4) : 0,
    is_new: !throws(11),
    is_freeze: dish.icons.startsWith('ice+'),
    is_drink: dish.drink,
    is_side: at.kind === 0,
    is_main: at.sort < 3,
    main_sort: at.sort,
    sort: at.sort,
    size_desc: null,
    make_company: null,
    unit: null,
    likes_count: throws(60),
    order_items_count: Math.round(((at.shop.all_trx_count + 20) * (1 + throws(9))) / (at.sort * 30)),
    created_at: at.shop.created_at,
  } satisfies Omit<Product, 'id'>;
}

export function addMenu(city: City, place: Shop, plan: Pick<ShopPlan, 'sections' | 'level'>): void {
  menu(plan.sections).forEach((part, i) => {
    const category = city.menuCategories.add({
      ...translated({ name: part.name, desc: blank }),
      shop_id: place.id,
      sort: i + 1,
      is_hidden: false,
      is_delete: false,
      is_limit_time: false,
      sales_time_start_static: null,
      sales_time_end_static: null,
      product_list_type: plan.sections[0]?.startsWith('mart') ? 'grid' : 'list',
      thumb_url: picture(part.icon, i + 2),
    });
    const kind = kinds.findIndex((cells) => cells[6]?.split(' ').includes(part.key)) + 1;
    part.dishes.forEach((dish, j) => {
      const at = { shop: place, category: category.id, kind, level: plan.level, sort: j + 1 };
      // What a mart sells has a barcode.
      const sku = part.key in marts ? String(8_936_000_000_000 + category.id * 1000 + j * 7) : null;
      city.products.add({ ...product(dish, at, city.nextId), sku });
    });
  });
}

export function addMenuKinds(city: City): void {
  kinds.forEach((cells) => city.menuKinds.add(translated({ name: text(cells.slice(0, 6)) })));
}
