import { Product } from '@/core/records/product';

/**
 * Opens the modal in which a product's options are chosen. The shop room, which stands above, has the
 * modal; the shell provides the opener.
 */
export abstract class ProductModalOpener {
  abstract open(product: Product): Promise<unknown>;
}
