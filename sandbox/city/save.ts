import type { RecordFile, TranslationRow } from '../../src/app/core/records/common';
import type { MenuCategory, OptionSet, Product, Shop, WeekRow } from './records';
import { locales } from './words';

type Body = Record<string, unknown>;

/** Fields that may be empty, by the kind that they hold otherwise. */
const emptyNumbers = new Set([
  'discount_value',
  'agency_id',
  'manager_user_id',
  'main_product_id',
  'order_possible_cnt',
  'delivery_time',
  'service_product_id',
  'review_service_product_id',
]);
const emptyTexts = new Set(['sku', 'size_desc', 'make_company', 'unit']);

type Plain = string | number | boolean | null | undefined;

/** The given value in the field's type, or the old value if it doesn't fit. */
function kept(key: string, old: unknown, given: unknown): unknown {
  if (Array.isArray(old)) return Array.isArray(given) ? given.filter((one) => one && typeof one === 'object') : old;
  if (given && typeof given === 'object') return old;
  const value = given as Plain;
  // Phones write a blank behind a word that they suggest.
  const said = String(value ?? '').trim();
  if (emptyNumbers.has(key)) return said && Number.isFinite(Number(said)) ? Number(said) : null;
  if (emptyTexts.has(key) || old === null) return said || null;
  if (typeof old === 'boolean') return value === true || value === 1 || value === '1' || value === 'true';
  if (typeof old === 'number') return Number.isFinite(Number(value)) ? Number(value) : old;
  return said;
}

/** The fields of a body that may change this record, each in the kind that the record holds. */
function changes<T extends object>(record: T, body: Body, closed: readonly (keyof T)[]): Partial<T> {
  const open = Object.keys(record).filter((key) => Object.hasOwn(body, key) && !closed.includes(key as keyof T));
  return Object.fromEntries(open.map((key) => [key, kept(key, record[key as keyof T], body[key])])) as Partial<T>;
}

/** A value of a body as a record; anything else has no fields. */
export const record = (value: unknown): Record<string, unknown> =>
  value && typeof value === 'object' ? (value as Record<string, unknown>) : {};

/** A value of a body as text; lists and records have none. */
export const word = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value) : '';

const amount = (value: unknown): number => (Number.isFinite(Number(value)) ? Number(value) : 0);

export const list = (value: unknown): Record<string, unknown>[] => (Array.isArray(value) ? value.map(record) : []);

/** Rows of translations with nothing but texts in them. A language that a row doesn't have stays away. */
const savedRows = (value: unknown): TranslationRow[] =>
  list(value)
    .filter((row) => word(row['column']))
    .map((row) => ({
      column: word(row['column']),
      ...Object.fromEntries(locales.filter((locale) => locale in row).map((locale) => [locale, word(row[locale])])),
    }));

/** Sorts rows by their own `sort`; those without one count by their place in the list. */
const placed = <T>(value: unknown, read: (row: Record<string, unknown>) => T): (T & { sort: number })[] =>
  list(value)
    .map((row, i) => ({ ...read(row), sort: word(row['sort']) ? amount(row['sort']) : i + 1 }))
    .sort((a, b) => a.sort - b.sort);

/** Option sets as the editor sends them; new ones and new options get their ids here. */
const savedSets = (value: unknown, nextId: () => number): OptionSet[] =>
  placed(value, (set) => ({
    id: amount(set['id']) || nextId(),
    name: word(set['name']),
    type: set['type'] === 'multi' ? 'multi' : 'single',
    translations: savedRows(set['translations']),
    options: placed(set['options'], (option) => ({
      id: amount(option['id']) || nextId(),
      name: word(option['name']),
      price: amount(option['price']),
      discount_price: amount(option['discount_price']) || null,
      disabled: option['disabled'] === true,
      translations: savedRows(option['translations']),
    })),
  }));

/** Pictures that the editor marked as removed are gone; new ones get an id. */
export function savedFiles(files: RecordFile[], nextId: () => number): RecordFile[] {
  return files
    .filter((file) => file.status !== 'removed' && typeof file.url === 'string')
    .map(({ id, url, name, type }) => ({ id: id ?? nextId(), url, name, type }));
}

const counters = [
  'id',
  'view_count',
  'likes_count',
  'recent_trx_count',
  'all_trx_count',
  'reply_time',
  'created_at',
  'videos',
  'sale_areas',
] as const;

/** What only the operator's people ever set about a shop. */
const operators = [
  'user_id',
  'master_user_id',
  'manager_user_id',
  'shop_class',
  'is_approve',
  'is_partner',
  'is_test',
  'is_order_fee',
  'is_discounted_fee',
  'closed_delivery',
  'disabled_watch',
  'disabled_modify',
  'disabled_modify_owner',
  'is_card',
  'is_distance_limit_price',
  'delivery_time',
  'fixed_delivery_time',
  'nationality',
  'level',
  'hygiene',
  'new_end_at_static',
  'partner_end_at_static',
  'premium_end_at_static',
  'highlight_end_at_static',
  'agency_id',
  'point',
  'workers',
] as const satisfies readonly (keyof Shop)[];

/** Fields that an owner sets when opening a shop, and later only the operator. */
const agreed = [
  'name',
  'tags',
  'shop_category_id',
  'industry',
  'country',
  'city',
  'street',
  'timezone',
  'currency',
  'address',
  'lat',
  'lng',
] as const satisfies readonly (keyof Shop)[];

export type ShopRole = 'manager' | 'owner' | 'founder';

const clocks = ['sales', 'delivery', 'break'].flatMap((kind) => [`${kind}_time_start`, `${kind}_time_end`]);

/** Hours of single weekdays. Rows without a time zone mean the shop's. */
const savedWeeks = (value: unknown, type: WeekRow['type'], timezone: string): WeekRow[] =>
  list(value).map((row) => ({
    type,
    day_week: amount(row['day_week']),
    start_time_static: word(row['start_time'] ?? row['start_time_static']),
    end_time_static: word(row['end_time'] ?? row['end_time_static']),
    timezone: word(row['timezone']) || timezone,
  }));

/** Cards are paid to the operator first, so only its people decide who takes them. */
function withCardAsBefore(before: string, asked: string): string {
  const card = 'online-card';
  const methods = asked.split(',').filter(Boolean);
  if (!before.split(',').includes(card)) return methods.filter((method) => method !== card).join();
  // The first one is chosen beforehand at the checkout, so their order is the owner's.
  return (methods.includes(card) ? methods : [...methods, card]).join();
}

/** The changes of a shop editor's form. It has each time twice; the field without `_static` counts. */
export function shopChanges(shop: Shop, body: Body, role: ShopRole, nextId: () => number): Partial<Shop> {
  const times: [string, unknown][] = [...clocks, 'holiday_start', 'holiday_end', 'new_end_at', 'partner_end_at']
    .filter((key) => Object.hasOwn(body, key))
    .map((key) => [`${key}_static`, body[key]]);
  const closed = {
    manager: counters,
    founder: [...counters, ...operators],
    owner: [...counters, ...operators, ...agreed],
  }[role];
  const taken = changes(shop, { ...body, ...Object.fromEntries(times) }, closed);
  const timezone = taken.timezone ?? shop.timezone;
  for (const type of ['sale', 'delivery', 'break'] as const) {
    const rows = taken[`${type}_time_weeks`];
    if (rows) taken[`${type}_time_weeks`] = savedWeeks(rows, type, timezone);
  }
  if (taken.files) taken.files = savedFiles(taken.files, nextId);
  if (taken.translations) {
    const name = role === 'owner' && shop.translations.find(({ column }) => column === 'name');
    taken.translations = savedRows(taken.translations).map((row) => (name && row.column === 'name' ? name : row));
  }
  if (taken.payment_methods !== undefined && role !== 'manager') {
    taken.payment_methods = withCardAsBefore(shop.payment_methods, taken.payment_methods);
  }
  return taken;
}

export function productChanges(product: Product, body: Body, manager: boolean, nextId: () => number): Partial<Product> {
  const closed = [
    ...(manager ? [] : (['is_delete', 'is_translate'] as const)),
    'id',
    'shop_id',
    'currency',
    'likes_count',
    'order_items_count',
    'created_at',
    'thumb_url',
    'videos',
  ] satisfies (keyof Product)[];
  const taken = changes(product, body, closed);
  if (taken.translations) taken.translations = savedRows(taken.translations);
  if (taken.files) taken.files = savedFiles(taken.files, nextId);
  if (taken.option_sets) taken.option_sets = savedSets(taken.option_sets, nextId);
  return taken;
}

/** A part of a menu, whose hours the form sends beside those that it edits. */
export function categoryChanges(category: MenuCategory, body: Body, manager: boolean): Partial<MenuCategory> {
  const closed = ['id', 'shop_id', 'thumb_url', 'product_list_type', ...(manager ? [] : (['is_delete'] as const))];
  const times = ['sales_time_start', 'sales_time_end'].filter((key) => Object.hasOwn(body, key));
  const hours = Object.fromEntries(times.map((key) => [`${key}_static`, body[key]]));
  const taken = changes(category, { ...body, ...hours }, closed as (keyof MenuCategory)[]);
  if (taken.translations) taken.translations = savedRows(taken.translations);
  return taken;
}
