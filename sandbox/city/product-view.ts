import type { Id, Locale } from '../../src/app/core/records/common';
import type { City } from './city';
import { isWithin } from './hours';
import { rounded } from './money';
import type { MenuCategory, Option, OptionSet, Person, Product, Shop } from './records';
import { deliveryTo, salesNow, type Asker } from './shop-view';
import { said } from './words';

/** The price after the product's own discount or else the shop's; nothing where neither applies. */
export function discountOf(shop: Shop, product: Product): { discount_price: number | null; discount: number } {
  const { price, discount_value: value } = product;
  if (value && value < price) return { discount_price: value, discount: Math.round((1 - value / price) * 100) };
  const shops = shop.is_discount && !product.discount_except ? Number(shop.discount) : 0;
  const discount = Number(product.discount) || shops || 0;
  if (discount <= 0 || discount > 100) return { discount_price: null, discount: 0 };
  return { discount_price: rounded((price * (100 - discount)) / 100, product.currency), discount };
}

/** On sale and not sold out. */
export const isAvailable = (product: Product): boolean =>
  product.is_display && (!product.is_stock || product.stock > 0);

type Hideable = Pick<Product, 'is_hidden' | 'is_delete'>;

const isShown = ({ is_hidden, is_delete }: Hideable): boolean => !is_hidden && !is_delete;

/** Whether customers see it at all: its part of the menu can be hidden with all that is in it. */
export function isOnMenu(city: City, product: Product): boolean {
  const part = city.menuCategories.get(product.category_id);
  return !!part && isShown(part) && isShown(product);
}

/** Some parts of a menu are served only at certain hours. */
export function isServed(part: MenuCategory | undefined, shop: Shop, now: Date): boolean {
  const { is_limit_time, sales_time_start_static: start = null, sales_time_end_static: end = null } = part ?? {};
  return !is_limit_time || isWithin(start, end, now, shop.timezone);
}

export interface Found {
  product: Product;
  shop: Shop;
}

/** A product with its shop, unless it was removed or hidden. */
export function findProduct(city: City, id: Id | undefined): Found | undefined {
  const product = city.products.get(id);
  const shop = city.shops.get(product?.shop_id);
  return product && shop && isOnMenu(city, product) ? { product, shop } : undefined;
}

function takesOrders(shop: Shop, now: Date): boolean {
  const sales = salesNow(shop, now);
  return sales.is_order || sales.on_pre_order || sales.is_packing_order || sales.is_reservation_order;
}

/** A product as lists, menus and cart lines hold it. */
export function productRow(product: Product, shop: Shop, asker: Asker, taken = takesOrders(shop, asker.now)) {
  return {
    id: product.id,
    shop_id: shop.id,
    shop_name: said(shop, 'name', asker.locale),
    category_id: product.category_id,
    name: said(product, 'name', asker.locale),
    description: said(product, 'description', asker.locale),
    thumb_url: product.thumb_url,
    price: product.price,
    ...discountOf(shop, product),
    discount_except: product.discount_except,
    // Without this field a cart gives no discount at all.
    shop_discount_limit: shop.is_discount ? shop.discount_limit : 0,
    currency: product.currency,
    is_order: taken && isAvailable(product),
    is_display: product.is_display,
    is_stock: product.is_stock,
    stock: product.stock,
    is_new: product.is_new,
    is_freeze: product.is_freeze,
    is_drink: product.is_drink,
    option_sets_count: product.option_sets.length,
    files_count: product.files.length,
    videos_count: product.videos.length,
    order_items_count: product.order_items_count,
    likes_count: product.likes_count,
    score: Math.round(Math.log2(product.order_items_count + 1) * 10),
  };
}

export type ProductRow = ReturnType<typeof productRow>;

/** A product in a list across shops, with what its shop asks of an order. */
export function productAcross({ product, shop }: Found, asker: Asker) {
  const { limit_price, distance } = deliveryTo(shop, asker);
  const { is_order, is_order_label, is_order_color } = salesNow(shop, asker.now);
  return {
    ...productRow(product, shop, asker, is_order),
    limit_price,
    distance,
    is_order_label,
    is_order_color,
  };
}

/** The sets of which one option must be chosen; none of those that have nothing left to choose. */
export const requiredSets = ({ option_sets }: Product): OptionSet[] =>
  option_sets.filter(({ type, options }) => type === 'single' && options.some(({ disabled }) => !disabled));

/** An option as it can be chosen now; the product's percentage reaches it where the shop wants so. */
export function optionRow(option: Option, product: Product, discount: number, locale: Locale) {
  const off = product.is_option_discount && !product.discount_value ? discount : 0;
  const reduced = off && option.price ? rounded((option.price * (100 - off)) / 100, product.currency) : null;
  return {
    id: option.id,
    name: said(option, 'name', locale),
    price: option.price,
    discount_price: option.discount_price ?? reduced,
    disabled: option.disabled,
  };
}

/** The reviews that everybody may read and that speak of a product, newest first. */
const judgementsOf = (city: City, product: Product) =>
  city.reviews
    .of(product.shop_id)
    .filter((review) => !review.parent_id && !review.is_blind && !review.is_pending && !review.is_owner)
    .map((review) => ({ review, verdict: review.verdicts.find((one) => one.product_id === product.id) }))
    .filter(({ verdict }) => verdict)
    .reverse();

/** What people said about it in one line. */
export const remarksOf = (city: City, product: Product, locale: Locale) =>
  judgementsOf(city, product)
    .filter(({ verdict }) => verdict?.comment && verdict.up !== null)
    .map(({ review, verdict }) => ({
      comment: verdict?.translations?.[locale] ?? verdict?.comment,
      rating: verdict?.up ? 5 : 1,
      created_at: review.created_at,
    }));

/** The product with its options, pictures and what people said about it. */
export function productPage(city: City, { product, shop }: Found, asker: Asker) {
  const isNow = isServed(city.menuCategories.get(product.category_id), shop, asker.now);
  const row = productRow(product, shop, asker, isNow && takesOrders(shop, asker.now));
  const reviews = judgementsOf(city, product);
  const up = reviews.filter(({ verdict }) => verdict?.up).length;
  const down = reviews.filter(({ verdict }) => verdict?.up === false).length;
  const remarks = remarksOf(city, product, asker.locale);
  return {
    ...row,
    owner_id: shop.user_id,
    files: product.files,
    videos: product.videos,
    option_sets: product.option_sets.map((set) => ({
      id: set.id,
      name: said(set, 'name', asker.locale),
      type: set.type,
      options: set.options.map((option) => optionRow(option, product, row.discount, asker.locale)),
    })),
    is_edit: canEdit(shop, asker),
    rate: up + down ? Math.round((up / (up + down)) * 50) / 10 : 0,
    up_comments_count: up,
    down_comments_count: down,
    exist_comments_count: remarks.length,
    exist_comments: remarks.slice(0, 10),
    shop_comment_files: reviews
      .flatMap(({ review }) => review.files.map((file) => ({ url: file.url, shop_comment_id: review.id })))
      .slice(0, 20),
  };
}

const managers = ['shop-manager', 'shop-area-manager', 'system'];

export const isManager = (user?: Person): boolean => !!user?.roles.some(({ name }) => managers.includes(name));

/** The operator's supporters: they do its to-dos and help with every shop, but take no part in orders. */
export const isSupporter = (user?: Person): boolean => !!user?.roles.some(({ name }) => name === 'supporter');

/** Owners and their representatives change their own shops, managers all. */
export const canEdit = (shop: Shop, { user }: Pick<Asker, 'user'>): boolean =>
  !!user && (user.id === shop.user_id || user.id === shop.master_user_id || isManager(user));

/** A part of the menu as the shop page lists it. */
function menuPart(category: MenuCategory, asker: Asker, products: ProductRow[]) {
  return {
    id: category.id,
    category_id: category.id,
    shop_id: category.shop_id,
    name: said(category, 'name', asker.locale),
    desc: said(category, 'desc', asker.locale),
    product_list_type: category.product_list_type,
    thumb_url: category.thumb_url,
    grid_name: said(category, 'name', asker.locale),
    is_limit_time: category.is_limit_time,
    sales_time_start: category.sales_time_start_static,
    sales_time_end: category.sales_time_end_static,
    sales_time_start_static: category.sales_time_start_static,
    sales_time_end_static: category.sales_time_end_static,
    new_products_count: products.filter((one) => one.is_new).length,
    products_count: products.length,
    products,
  };
}

/** The whole menu in its order, without hidden parts and dishes. */
export function menuOf(city: City, shop: Shop, asker: Asker) {
  const taken = takesOrders(shop, asker.now);
  const dishes = city.products
    .of(shop.id)
    .filter(isShown)
    .sort((a, b) => a.sort - b.sort);
  return city.menuCategories
    .of(shop.id)
    .filter(isShown)
    .sort((a, b) => a.sort - b.sort)
    .map((part) => {
      const isTaken = taken && isServed(part, shop, asker.now);
      const own = dishes.filter(({ category_id }) => category_id === part.id);
      return menuPart(
        part,
        asker,
        own.map((product) => productRow(product, shop, asker, isTaken)),
      );
    })
    .filter((part) => part.products.length);
}
