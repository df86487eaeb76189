import { appContacts } from './contacts';
import { routes, signedIn } from './context';
import { dashboardShops, managedRow } from './own-shops';

/** The owner's home page. */
export const dashboard = routes({
  'GET /dashboard/owner': (context) => ({
    shops: dashboardShops(context).map((shop) => managedRow(context, shop)),
    notices: context.city.notices
      .of('owner')
      .reverse()
      .slice(0, 3)
      .map(({ id, title, created_at }) => ({ id, title: title[context.locale], updated_at: created_at })),
    app_contacts: appContacts,
    shop_task: context.tables.shopTasks.of(signedIn(context).id)[0] ?? null,
  }),
});
