import { Product } from '@/core/records/product';

/**
 * Opens the modal in which a product's options are chosen. The modal is in `shop/`, which may not be imported from
 * here: `app.config.ts` provides the opener.
 */
export abstract class ProductModalOpener {
  abstract open(product: Product): Promise<unknown>;
}
