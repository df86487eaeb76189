/*
 * Builds the sandbox's catalogue in memory: a set of empty tables, which one function after
 * another then fills. They all get the same city object and add to it, so a later one can find
 * what an earlier one has put there. The moment passed in reaches those that work with time, which
 * lets a test build the city for any hour.
 */
import { addAdvertising } from './advertising';
import { addAgencies, addAreas } from './areas';
import { addFilms } from './films';
import { addNews } from './news';
import { people } from './people';
import { addPosts } from './posts';
import type {
  Agency,
  AppProduct,
  Area,
  Banner,
  IssuedVoucher,
  MenuCategory,
  MenuKind,
  Notice,
  Person,
  Post,
  Product,
  Promotion,
  Review,
  Shop,
  ShopCategory,
  Voucher,
} from './records';
import { addShops } from './shops';
import { Table } from './table';

/** Everything that the city's catalogue knows; the second type says by which field records are also found. */
export interface City {
  /**
   * The second type must match the field name given to the table's constructor below, since that
   * is the field of() is asked by.
   */
  people: Table<Person, 'email'>;
  shops: Table<Shop, 'user_id'>;
  menuCategories: Table<MenuCategory, 'shop_id'>;
  products: Table<Product, 'shop_id'>;
  shopCategories: Table<ShopCategory, 'type'>;
  menuKinds: Table<MenuKind>;
  areas: Table<Area, 'parent_id'>;
  agencies: Table<Agency, 'owner_id'>;
  reviews: Table<Review, 'shop_id'>;
  vouchers: Table<Voucher, 'shop_id'>;
  issuedVouchers: Table<IssuedVoucher, 'user_id'>;
  notices: Table<Notice, 'category'>;
  promotions: Table<Promotion>;
  posts: Table<Post, 'parent_id'>;
  banners: Table<Banner, 'position'>;
  appProducts: Table<AppProduct>;
  /** Ids of what lies inside records: pictures, option sets, options. */
  nextId: () => number;
}

/** A small part of Da Nang, as it is when the sandbox starts. */
export function createCity(now = new Date()): City {
  // One counter serves all that lies inside records, so a picture and an option never share an id.
  // The first is 1.
  let last = 0;
  // Each call makes new tables and a new counter, so records added to one city don't appear in
  // another. catalogue.spec.ts counts on 1000 being the id of a product.
  const city: City = {
    nextId: () => ++last,
    people: new Table('email'),
    shops: new Table('user_id'),
    menuCategories: new Table('shop_id', 100),
    products: new Table('shop_id', 1000),
    shopCategories: new Table('type'),
    menuKinds: new Table('id'),
    areas: new Table('parent_id'),
    agencies: new Table('owner_id'),
    reviews: new Table('shop_id'),
    vouchers: new Table('shop_id'),
    issuedVouchers: new Table('user_id'),
    notices: new Table('category'),
    promotions: new Table('id'),
    posts: new Table('parent_id'),
    banners: new Table('position'),
    appProducts: new Table('id'),
  };
  // People come first, as shops and agencies refer to their owners and workers by id.
  people(now).forEach((person) => city.people.add(person));
  addAreas(city);
  addAgencies(city);
  addShops(city, now);
  addFilms(city);
  addNews(city, now);
  addPosts(city, now);
  addAdvertising(city);
  return city;
}
