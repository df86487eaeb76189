import { ProductCategory } from '@/core/records/product';

import { menuRows } from './menu-rows';

const category = (id: number, name: string): ProductCategory => ({ id, name });
const product = (id: number, category_id: number | string) => ({ id, category_id, price: 1 });

describe('menuRows', () => {
  const products = [product(1, '8'), product(2, 7), product(3, 8), product(4, 99)];
  const told = (categories?: ProductCategory[]) =>
    menuRows(products, categories).map((row) => row.category?.name ?? row.product?.id);

  it('puts each dish under its part of the menu, and leaves out what no part shows', () => {
    expect(told([category(7, 'Rolls'), category(9, 'Drinks'), category(8, 'Soups')])).toEqual([
      'Rolls',
      2,
      'Soups',
      1,
      3,
    ]);
  });

  it('shows the dishes as they came while no parts are known', () => {
    expect(told([])).toEqual([1, 2, 3, 4]);
    expect(told()).toEqual([1, 2, 3, 4]);
  });
});
