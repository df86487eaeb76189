import { loginGuard } from '@/core/user/login-guard';

import { routes } from './app.routes';

/** All back-office pages except invoices, which open from a link, and all pages about one person. */
const personal =
  /^(shop-manage\/(?!order-invoices|shop-invoices)|(benefits|ceo-home|chats|checkout|my-address|my-reviews|my-transactions|notifications|onboard|profile|worker-home)(\/|$)|shops\/:id\/question$)/;

it('lets only signed-in people to personal pages, and everybody to the others', () => {
  const wrong = routes.filter(({ path, canActivate }) => personal.test(path!) !== !!canActivate?.includes(loginGuard));
  expect(wrong.map(({ path }) => path)).toEqual([]);
});

it('has the way home last, where it takes what nothing else took', () => {
  expect(routes.findIndex(({ path }) => path === '**')).toBe(routes.length - 1);
});
