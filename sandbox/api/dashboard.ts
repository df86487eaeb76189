import { appContacts } from './contacts';
import { routes, signedIn } from './context';
import { dashboardShops, managedRow } from './own-shops';

/** What an owner finds on coming home. */
export const dashboard = routes({
  'GET /dashboard/owner': (ask) => ({
    shops: dashboardShops(ask).map((shop) => managedRow(ask, shop)),
    notices: ask.city.notices
      .of('owner')
      .reverse()
      .slice(0, 3)
      .map(({ id, title, created_at }) => ({ id, title: title[ask.locale], updated_at: created_at })),
    app_contacts: appContacts,
    shop_task: ask.book.shopTasks.of(signedIn(ask).id)[0] ?? null,
  }),
});
