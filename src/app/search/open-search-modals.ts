import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { Closed, openModal } from '@/shared/once/open-modal';

/** Without data it was dismissed some other way. */
type Chosen<T> = Closed<{ state: 'close' } | ({ state: 'selected' } & T)>;

/** Lets somebody of the back office point to a shop. */
export function searchForShop(modals: ModalController): Promise<Chosen<{ shop: Partial<Shop> }>> {
  const modal = import('./shop-search-modal').then((code) => code.ShopSearchModal);
  return openModal(modals, modal);
}

/** Lets somebody of the back office point to a person, whose address they know. */
export function searchForUser(modals: ModalController): Promise<Chosen<{ user: Partial<User> }>> {
  const modal = import('./user-search-modal').then((code) => code.UserSearchModal);
  return openModal(modals, modal);
}
