import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';

import { ShopPageIndex, withSales } from './shop-page-service';

type Sales = Pick<Partial<Shop>, 'is_order' | 'is_order_label' | 'is_order_color'>;

const closed = { is_order_label: '영업종료', is_order_color: 'medium' };
const dayOff = { is_order_label: '오늘휴무', is_order_color: 'medium' };

it.each<[string, Partial<Shop>, boolean[], Sales | undefined, Sales]>([
  ['is open where nothing is said', {}, [], undefined, { is_order: true }],
  ['is open with a dish to order', {}, [false, true], undefined, { is_order: true }],
  ['is closed without one', {}, [false, false], undefined, { is_order: false, ...closed }],
  ['is closed for the reason that the list gave', {}, [false], dayOff, { is_order: false, ...dayOff }],
  ['only takes orders for later', { on_pre_order: true }, [true], undefined, { is_order: false }],
  ['says it itself', { is_order: false, ...dayOff }, [true], closed, { is_order: false, ...dayOff }],
])('a shop %s', (_, shop, dishes, listed, sales) => {
  const products = dishes.map((is_order): Product => ({ price: 1, is_order }));
  const index = { shop, product_categories_data: { product_categories: [{ products }], view_products: [] } };
  const { is_order, is_order_label, is_order_color } = withSales(index as unknown as ShopPageIndex, listed);
  expect({ is_order, is_order_label, is_order_color }).toEqual(sales);
});
