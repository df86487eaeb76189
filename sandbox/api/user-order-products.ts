import { findProduct, productRow } from '../city/product-view';
import { rowCount } from './products';
import { paged } from './resource';
import { askedShop } from './shops';
import { routes, signedIn } from './context';

/** What people have ordered in a shop, dish by dish, until they have the list emptied. */
export const userOrderProducts = routes({
  'GET /user-order-products/shops/:id/order/products': (context) => {
    const { tables, city, query, user } = context;
    const shop = askedShop(context);
    const cleared = tables.clearedProducts.get(`${user?.id} ${shop.id}`) ?? 0;
    const lines = (user ? tables.orders.of(user.id) : [])
      .filter(({ shop_id, status, timestamp }) => shop_id === shop.id && status > 0 && timestamp > cleared)
      .reverse()
      .flatMap(({ items }) => items);
    const ids = [...new Set(lines.map(({ product_id }) => product_id))];
    const rows = ids.flatMap((id) => {
      const found = findProduct(city, id);
      return found ? [productRow(found.product, found.shop, context)] : [];
    });
    return { page_data: { ...paged(rows, query, 30), row_count: rowCount(query['width']) } };
  },

  'DELETE /user-order-products/shops/:id/order/products': (context) => {
    context.tables.clearedProducts.set(`${signedIn(context).id} ${askedShop(context).id}`, context.now.getTime());
    return {};
  },
});
