import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

/** Without data it was dismissed some other way. */
type Chosen<T> = Closed<{ state: 'close' } | ({ state: 'selected' } & T)>;

/** Lets somebody of the back office point to a shop. */
export async function searchForShop(modals: ModalController): Promise<Chosen<{ shop: Partial<Shop> }>> {
  const { ShopSearchModal } = await import('./shop-search-modal');
  return openModal(modals, ShopSearchModal);
}

/** Lets somebody of the back office point to a person, whose address they know. */
export async function searchForUser(modals: ModalController): Promise<Chosen<{ user: Partial<User> }>> {
  const { UserSearchModal } = await import('./user-search-modal');
  return openModal(modals, UserSearchModal);
}
