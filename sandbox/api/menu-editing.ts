import { newProduct } from '../city/menus';
import { discountOf, isManager } from '../city/product-view';
import type { MenuCategory, Product, Shop } from '../city/records';
import { categoryChanges, productChanges, word } from '../city/save';
import { easy, locales, plain, said } from '../city/words';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { isAll } from './products';
import { paged } from './resource';
import { theirShop } from './rights';
import { ownShop } from './shops';

const shopOf = (context: RequestContext, id: unknown): Shop => ownShop({ ...context, params: { id: word(id) } });

/** What the path names, hidden or not, when this person looks after its shop. */
function own<T extends Product | MenuCategory>(context: RequestContext, found: T | undefined): T {
  theirShop(context, found?.shop_id);
  return found!;
}

const ownProduct = (context: RequestContext): Product => own(context, context.city.products.get(context.params['id']));
const ownCategory = (context: RequestContext): MenuCategory =>
  own(context, context.city.menuCategories.get(context.params['id']));

/** The record as its owner edits it, with what its discount comes to. */
const editable = ({ city }: RequestContext, product: Product) => ({
  ...product,
  discount_price: discountOf(city.shops.get(product.shop_id)!, product).discount_price,
});

const row = (context: RequestContext, product: Product) => ({
  ...editable(context, product),
  locale_name: context.locale === 'ko' ? '' : said(product, 'name', context.locale),
});

/** Lists show texts in the reader's language; the editor gets them as they were written. */
const listed = (context: RequestContext, product: Product) => ({
  ...row(context, product),
  tags: said(product, 'tags', context.locale),
  description: said(product, 'description', context.locale),
});

/** What an owner may look for: a name in any language, a word of the tags, or the number under the barcode. */
function matches(wanted: string, product: Product): boolean {
  const names = locales.map((locale) => said(product, 'name', locale));
  return plain([...names, product.tags, product.sku ?? ''].join(' '))
    .toLowerCase()
    .includes(wanted);
}

/** Only managers still see what was deleted: they can bring it back. */
const visible = <T extends { is_delete: boolean }>({ user }: RequestContext, records: T[]): T[] =>
  isManager(user) ? records : records.filter(({ is_delete }) => !is_delete);

function ownerList(context: RequestContext, products: Product[]) {
  const { search_text = '', category_id } = context.query;
  const wanted = easy(search_text);
  const found = visible(context, products)
    .filter((one) => (isAll(category_id) || String(one.category_id) === category_id) && matches(wanted, one))
    .sort((a, b) => a.sort - b.sort || a.category_id - b.category_id);
  return paged(
    found.map((product) => listed(context, product)),
    context.query,
    30,
  );
}

/** The changes of a form. They are refused as a whole if they don't fit together. */
function changed(context: RequestContext, product: Product): Partial<Product> {
  const fields = productChanges(product, context.body, isManager(context.user), context.city.nextId);
  const { name, price, category_id, discount_value } = { ...product, ...fields };
  const isSound = name.trim() && price >= 0 && (discount_value === null || discount_value < price);
  const isMoved = category_id !== product.category_id;
  const isOwnPart = context.city.menuCategories.get(category_id)?.shop_id === product.shop_id;
  if (!isSound || (isMoved && !isOwnPart)) throw refuse(422, invalid);
  return { ...fields, ...(fields.files && { thumb_url: fields.files[0]?.url ?? '' }) };
}

function changedCategory(context: RequestContext, category: MenuCategory): Partial<MenuCategory> {
  const fields = categoryChanges(category, context.body, isManager(context.user));
  if (!(fields.name ?? category.name).trim()) throw refuse(422, invalid);
  return fields;
}

/** The form reads the hours from fields of their own. */
const editableCategory = (category: MenuCategory) => ({
  ...category,
  sales_time_start_local: category.sales_time_start_static,
  sales_time_end_local: category.sales_time_end_static,
});

/** How owners keep their menus. */
export const menuEditing = routes({
  'GET /products': (context) => {
    const user = signedIn(context);
    const { category_id } = context.query;
    if (!isAll(category_id)) {
      const { shop_id } = own(context, context.city.menuCategories.get(category_id));
      return ownerList(context, context.city.products.of(shop_id));
    }
    return ownerList(
      context,
      context.city.shops.of(user.id).flatMap((shop) => context.city.products.of(shop.id)),
    );
  },

  'GET /shops/:id/simple-product-page': (context) => ownerList(context, context.city.products.of(ownShop(context).id)),

  'GET /products/:id': (context) => editable(context, ownProduct(context)),

  'POST /products': (context) => {
    const shop = shopOf(context, context.body['shop_id']);
    const blank = { ...newProduct(shop, 0, context.city.nextId), id: 0 };
    const { id: _, ...product } = { ...blank, ...changed(context, blank) };
    return { product: editable(context, context.city.products.add(product)) };
  },

  'PUT /products/:id': (context) => {
    const product = ownProduct(context);
    return { product: row(context, context.city.products.change(product, changed(context, product))) };
  },

  'PUT /products/:id/is-display': (context) => {
    const product = ownProduct(context);
    return editable(
      context,
      context.city.products.change(product, { is_display: context.body['is_display'] === true }),
    );
  },

  'PUT /products/:id/make-thumb': (context) => {
    const product = ownProduct(context);
    return editable(
      context,
      context.city.products.change(product, { thumb_url: product.files[0]?.url ?? product.thumb_url }),
    );
  },

  'DELETE /products/:id': (context) => {
    context.city.products.remove(ownProduct(context).id);
    return {};
  },

  'PUT /product-translations/products/:id': (context) => {
    const product = ownProduct(context);
    if (!isManager(context.user)) throw refuse(403, 'This action is unauthorized.');
    context.city.products.change(product, { is_translate: context.body['is_translate'] === true });
    return {};
  },

  'GET /shops/:id/product-categories-update': (context) =>
    visible(context, context.city.menuCategories.of(ownShop(context).id))
      .sort((a, b) => a.sort - b.sort)
      .map((category) => ({ ...category, name: said(category, 'name', context.locale) })),

  'GET /product-categories/:id': (context) => editableCategory(ownCategory(context)),

  'POST /product-categories': (context) => {
    const shop = shopOf(context, context.body['shop_id']);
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
    const { id: _, ...category } = { ...blank, ...changedCategory(context, blank) };
    return editableCategory(context.city.menuCategories.add(category));
  },

  'PUT /product-categories/:id': (context) => {
    const category = ownCategory(context);
    return editableCategory(context.city.menuCategories.change(category, changedCategory(context, category)));
  },

  /** Its dishes stay with the owner, who can put them elsewhere. */
  'DELETE /product-categories/:id': (context) => {
    context.city.menuCategories.remove(ownCategory(context).id);
    return {};
  },

  'POST /product-categories/:id/product-display': (context) => {
    const category = ownCategory(context);
    const products = visible(context, context.city.products.of(category.shop_id))
      .filter(({ category_id }) => category_id === category.id)
      .sort((a, b) => a.sort - b.sort);
    for (const product of products)
      context.city.products.change(product, { is_display: context.body['is_display'] === true });
    return { products: products.map((product) => listed(context, product)) };
  },
});
