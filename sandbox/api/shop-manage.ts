import { isManager, isSupporter } from '../city/product-view';
import type { Person } from '../city/records';
import { easy } from '../city/streets';
import { locales, said } from '../city/words';
import { refuse, routes, signedIn, type Ask } from './context';
import { isOperator, operators } from './manage-todos';
import { shopsRun } from './rights';

const found = ({ id, name, email, avatar_url }: Person) => ({ id, name, email, avatar_url });

/** Those who run something: they look people up, and buy from the operator. */
export function staff(ask: Ask): Person {
  const user = signedIn(ask);
  if (!isManager(user) && !shopsRun(ask).length) throw refuse(403, 'This action is unauthorized.');
  return user;
}

/** What the back office needs to point to shops and people. */
export const shopManage = routes({
  'GET /search-text/shops': (ask) => {
    const wanted = easy(ask.query['search_text'] ?? '');
    const shops = isOperator(signedIn(ask)) ? ask.city.shops.all() : shopsRun(ask);
    return shops
      .filter((shop) => locales.some((locale) => easy(said(shop, 'name', locale)).includes(wanted)))
      .map((shop) => {
        const { id, thumb_url, point, currency } = shop;
        const owner = ask.city.people.get(shop.user_id);
        return { id, name: said(shop, 'name', ask.locale), thumb_url, point, currency, owner: owner && found(owner) };
      });
  },

  'GET /search/user-email/:email': (ask) => {
    if (!isOperator(signedIn(ask))) staff(ask);
    const email = ask.params['email']?.trim().toLowerCase();
    const person = ask.city.people.all().find((one) => one.email.toLowerCase() === email);
    return person ? found(person) : {};
  },

  'GET /shop-manage/shop-managers': (ask) => {
    operators(ask);
    return ask.city.people
      .all()
      .filter((person) => isManager(person) || isSupporter(person))
      .map(found);
  },
});
