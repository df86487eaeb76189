import { newProduct } from '../city/menus';
import { discountOf, isManager } from '../city/product-view';
import type { MenuCategory, Product, Shop } from '../city/records';
import { categoryChanges, productChanges, word } from '../city/save';
import { easy, plain } from '../city/streets';
import { locales, said } from '../city/words';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { isAll } from './products';
import { paged } from './resource';
import { theirShop } from './rights';
import { ownShop } from './shops';

const shopOf = (ask: Ask, id: unknown): Shop => ownShop({ ...ask, params: { id: word(id) } });

/** What the path names, hidden or not, when this person looks after its shop. */
function own<T extends Product | MenuCategory>(ask: Ask, found: T | undefined): T {
  theirShop(ask, found?.shop_id);
  return found!;
}

const ownProduct = (ask: Ask): Product => own(ask, ask.city.products.get(ask.params['id']));
const ownCategory = (ask: Ask): MenuCategory => own(ask, ask.city.menuCategories.get(ask.params['id']));

/** The record as its owner edits it, with what its discount comes to. */
const editable = ({ city }: Ask, product: Product) => ({
  ...product,
  discount_price: discountOf(city.shops.get(product.shop_id)!, product).discount_price,
});

const row = (ask: Ask, product: Product) => ({
  ...editable(ask, product),
  locale_name: ask.locale === 'ko' ? '' : said(product, 'name', ask.locale),
});

/** In a list, people read; an editor gets the words as they were written. */
const listed = (ask: Ask, product: Product) => ({
  ...row(ask, product),
  tags: said(product, 'tags', ask.locale),
  description: said(product, 'description', ask.locale),
});

/** What an owner may look for: a name in any language, a word of the tags, or the number under the barcode. */
function matches(wanted: string, product: Product): boolean {
  const names = locales.map((locale) => said(product, 'name', locale));
  return plain([...names, product.tags, product.sku ?? ''].join(' '))
    .toLowerCase()
    .includes(wanted);
}

/** Deleted ones stay in sight of those who may bring them back. */
const visible = <T extends { is_delete: boolean }>({ user }: Ask, records: T[]): T[] =>
  isManager(user) ? records : records.filter(({ is_delete }) => !is_delete);

function ownerList(ask: Ask, products: Product[]) {
  const { search_text = '', category_id } = ask.query;
  const wanted = easy(search_text);
  const found = visible(ask, products)
    .filter((one) => (isAll(category_id) || String(one.category_id) === category_id) && matches(wanted, one))
    .sort((a, b) => a.sort - b.sort || a.category_id - b.category_id);
  return paged(
    found.map((product) => listed(ask, product)),
    ask.query,
    30,
  );
}

/** The changes of a form that hold together; nothing is stored when one doesn't. */
function changed(ask: Ask, product: Product): Partial<Product> {
  const fields = productChanges(product, ask.body, isManager(ask.user), ask.city.nextId);
  const { name, price, category_id, discount_value } = { ...product, ...fields };
  const isSound = name.trim() && price >= 0 && (discount_value === null || discount_value < price);
  const isMoved = category_id !== product.category_id;
  const isOwnPart = ask.city.menuCategories.get(category_id)?.shop_id === product.shop_id;
  if (!isSound || (isMoved && !isOwnPart)) throw refuse(422, invalid);
  return { ...fields, ...(fields.files && { thumb_url: fields.files[0]?.url ?? '' }) };
}

function changedCategory(ask: Ask, category: MenuCategory): Partial<MenuCategory> {
  const fields = categoryChanges(category, ask.body, isManager(ask.user));
  if (!(fields.name ?? category.name).trim()) throw refuse(422, invalid);
  return fields;
}

/** The form reads the hours again as it has sent them. */
const editableCategory = (category: MenuCategory) => ({
  ...category,
  sales_time_start_local: category.sales_time_start_static,
  sales_time_end_local: category.sales_time_end_static,
});

/** How owners keep their menus. */
export const menuEditing = routes({
  'GET /products': (ask) => {
    const user = signedIn(ask);
    const { category_id } = ask.query;
    if (!isAll(category_id)) {
      const { shop_id } = own(ask, ask.city.menuCategories.get(category_id));
      return ownerList(ask, ask.city.products.of(shop_id));
    }
    return ownerList(
      ask,
      ask.city.shops.of(user.id).flatMap((shop) => ask.city.products.of(shop.id)),
    );
  },

  'GET /shops/:id/simple-product-page': (ask) => ownerList(ask, ask.city.products.of(ownShop(ask).id)),

  'GET /products/:id': (ask) => editable(ask, ownProduct(ask)),

  'POST /products': (ask) => {
    const shop = shopOf(ask, ask.body['shop_id']);
    const blank = { ...newProduct(shop, 0, ask.city.nextId), id: 0 };
    const { id: _, ...product } = { ...blank, ...changed(ask, blank) };
    return { product: editable(ask, ask.city.products.add(product)) };
  },

  'PUT /products/:id': (ask) => {
    const product = ownProduct(ask);
    return { product: row(ask, ask.city.products.change(product, changed(ask, product))) };
  },

  'PUT /products/:id/is-display': (ask) => {
    const product = ownProduct(ask);
    return editable(ask, ask.city.products.change(product, { is_display: ask.body['is_display'] === true }));
  },

  'PUT /products/:id/make-thumb': (ask) => {
    const product = ownProduct(ask);
    return editable(ask, ask.city.products.change(product, { thumb_url: product.files[0]?.url ?? product.thumb_url }));
  },

  'DELETE /products/:id': (ask) => {
    ask.city.products.remove(ownProduct(ask).id);
    return {};
  },

  'PUT /product-translations/products/:id': (ask) => {
    const product = ownProduct(ask);
    if (!isManager(ask.user)) throw refuse(403, 'This action is unauthorized.');
    ask.city.products.change(product, { is_translate: ask.body['is_translate'] === true });
    return {};
  },

  'GET /shops/:id/product-categories-update': (ask) =>
    visible(ask, ask.city.menuCategories.of(ownShop(ask).id))
      .sort((a, b) => a.sort - b.sort)
      .map((category) => ({ ...category, name: said(category, 'name', ask.locale) })),

  'GET /product-categories/:id': (ask) => editableCategory(ownCategory(ask)),

  'POST /product-categories': (ask) => {
    const shop = shopOf(ask, ask.body['shop_id']);
    const blank: MenuCategory = {
      id: 0,
      shop_id: shop.id,
      name: '',
      translations: [],
      desc: '',
      sort: 0,
      is_hidden: false,
      is_delete: false,
      is_limit_time: false,
      sales_time_start_static: null,
      sales_time_end_static: null,
      product_list_type: 'list',
      thumb_url: '',
    };
    const { id: _, ...category } = { ...blank, ...changedCategory(ask, blank) };
    return editableCategory(ask.city.menuCategories.add(category));
  },

  'PUT /product-categories/:id': (ask) => {
    const category = ownCategory(ask);
    return editableCategory(ask.city.menuCategories.change(category, changedCategory(ask, category)));
  },

  /** Its dishes stay with the owner, who can put them elsewhere. */
  'DELETE /product-categories/:id': (ask) => {
    ask.city.menuCategories.remove(ownCategory(ask).id);
    return {};
  },

  'POST /product-categories/:id/product-display': (ask) => {
    const category = ownCategory(ask);
    const products = visible(ask, ask.city.products.of(category.shop_id))
      .filter(({ category_id }) => category_id === category.id)
      .sort((a, b) => a.sort - b.sort);
    for (const product of products) ask.city.products.change(product, { is_display: ask.body['is_display'] === true });
    return { products: products.map((product) => listed(ask, product)) };
  },
});
