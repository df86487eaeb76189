import { canEdit, isSupporter } from '../city/product-view';
import type { Person, Shop } from '../city/records';
import { word } from '../city/save';
import { easy, said } from '../city/words';
import type { AskedQuestion, Job, PlacedOrder } from './tables';
import { refuse, signedIn, type RequestContext } from './context';

type Role = 'customer' | 'shop' | 'worker' | 'agency';

/** Owner and representative manager; the operator's managers stand in for every shop. */
export const runsShop = (shop: Shop | undefined, user: Person): boolean => !!shop && canEdit(shop, { user });

/** All that somebody runs. */
export function shopsRun(context: RequestContext): Shop[] {
  const user = signedIn(context);
  return context.city.shops.all().filter((shop) => runsShop(shop, user));
}

/** The records of the shops that somebody runs, newest first, in which a text stands. */
export function recordsOfShops<T extends { id: number; shop_id: number }>(
  context: RequestContext,
  records: T[],
  textOf: (record: T) => string = () => '',
): { record: T; shop: Shop }[] {
  const user = signedIn(context);
  const wanted = easy(context.query['search_text'] ?? '');
  return records.reverse().flatMap((record) => {
    const shop = context.city.shops.get(record.shop_id);
    if (!shop || !runsShop(shop, user)) return [];
    const words = `${record.id} ${shop.name} ${said(shop, 'name', context.locale)} ${textOf(record)}`;
    return easy(words).includes(wanted) ? [{ record, shop }] : [];
  });
}

/** The shop with this id, for those who run it or help with it. */
export function theirShop(context: RequestContext, id: unknown): Shop {
  const user = signedIn(context);
  const shop = context.city.shops.get(word(id));
  if (!shop) throw refuse(404, 'Not found.');
  if (!runsShop(shop, user) && !isSupporter(user)) throw refuse(403, 'This action is unauthorized.');
  return shop;
}

/** Its owner, and those who deliver for it. */
function worksForAgency({ city }: RequestContext, agencyId: number | null, user: Person): boolean {
  const agency = city.agencies.get(agencyId);
  return agency?.owner_id === user.id || !!agency?.workers.some((one) => one.user_id === user.id && one.is_approve);
}

function admitted<T extends { shop_id: number }>(
  context: RequestContext,
  found: T | undefined,
  roles: (found: T, user: Person) => Role[],
  wanted: Role[],
): T {
  const user = signedIn(context);
  if (!found || !context.city.shops.get(found.shop_id)) throw refuse(404, 'Not found.');
  if (!roles(found, user).some((role) => wanted.includes(role))) throw refuse(403, 'This action is unauthorized.');
  return found;
}

const held = (roles: Record<Role, boolean>): Role[] => (Object.keys(roles) as Role[]).filter((role) => roles[role]);

export const everyone: Role[] = ['customer', 'shop', 'worker', 'agency'];

export const rolesIn = (context: RequestContext, order: PlacedOrder, user: Person): Role[] =>
  held({
    customer: order.user_id === user.id,
    shop: runsShop(context.city.shops.get(order.shop_id), user),
    worker: order.worker_id === user.id,
    agency: worksForAgency(context, order.agency_id, user),
  });

/** The order in the path, for those of the people around it who may do this. */
export const theirOrder = (context: RequestContext, wanted = everyone): PlacedOrder =>
  admitted(
    context,
    context.tables.orders.get(context.params['id']),
    (order, user) => rolesIn(context, order, user),
    wanted,
  );

export const theirQuestion = (context: RequestContext, wanted = everyone): AskedQuestion =>
  admitted(
    context,
    context.tables.questions.get(context.params['id']),
    ({ user_id, shop_id }, user) =>
      held({
        customer: user_id === user.id,
        shop: runsShop(context.city.shops.get(shop_id), user),
        worker: false,
        agency: false,
      }),
    wanted,
  );

/** A delivery for an agency; "agency" is whoever runs it, "worker" who delivers for it. */
export const theirJob = (context: RequestContext, wanted = everyone): Job =>
  admitted(
    context,
    context.tables.jobs.get(context.params['id']),
    (job, user) =>
      held({
        customer: false,
        shop: runsShop(context.city.shops.get(job.shop_id), user),
        worker: job.worker_id === user.id,
        agency: context.city.agencies.get(job.agency_id)?.owner_id === user.id,
      }),
    wanted,
  );
