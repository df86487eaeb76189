import { isManager, isSupporter } from '../city/product-view';
import type { Person } from '../city/records';
import { easy, locales, said } from '../city/words';
import { refuse, routes, signedIn, type RequestContext } from './context';
import { isOperator, operators } from './manage-todos';
import { shopsRun } from './rights';

const found = ({ id, name, email, avatar_url }: Person) => ({ id, name, email, avatar_url });

/** Those who run something: they look people up, and buy from the operator. */
export function staff(context: RequestContext): Person {
  const user = signedIn(context);
  if (!isManager(user) && !shopsRun(context).length) throw refuse(403, 'This action is unauthorized.');
  return user;
}

/** What the back office needs to point to shops and people. */
export const shopManage = routes({
  'GET /search-text/shops': (context) => {
    const wanted = easy(context.query['search_text'] ?? '');
    const shops = isOperator(signedIn(context)) ? context.city.shops.all() : shopsRun(context);
    return shops
      .filter((shop) => locales.some((locale) => easy(said(shop, 'name', locale)).includes(wanted)))
      .map((shop) => {
        const { id, thumb_url, point, currency } = shop;
        const owner = context.city.people.get(shop.user_id);
        return {
          id,
          name: said(shop, 'name', context.locale),
          thumb_url,
          point,
          currency,
          owner: owner && found(owner),
        };
      });
  },

  'GET /search/user-email/:email': (context) => {
    if (!isOperator(signedIn(context))) staff(context);
    const email = context.params['email']?.trim().toLowerCase();
    const person = context.city.people.all().find((one) => one.email.toLowerCase() === email);
    return person ? found(person) : {};
  },

  'GET /shop-manage/shop-managers': (context) => {
    operators(context);
    return context.city.people
      .all()
      .filter((person) => isManager(person) || isSupporter(person))
      .map(found);
  },
});
