import { Product, ProductCategory } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';

/** A dish, or the name of the part of the menu that begins. */
export type MenuRow = { category: ProductCategory; product?: undefined } | { product: Product; category?: undefined };

export const isHeading = (row: MenuRow): row is { category: ProductCategory } => !!row.category;

/** The products as they came, or with categories those of each under its name; what belongs to none is left out. */
export function menuRows(products: Product[], categories?: ProductCategory[]): MenuRow[] {
  const rows = products.map((product) => ({ product }));
  // Without the categories a menu is still of use.
  if (!categories?.length) return rows;
  return categories.flatMap((category) => {
    const own = rows.filter(({ product }) => sameId(product.category_id, category.id));
    return own.length ? [{ category }, ...own] : [];
  });
}
