import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { word } from '../city/save';
import { compose } from '../city/words';
import type { Tables, Complaint } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { fileTodo } from './manage-todos';
import { paged } from './resource';

function said({ body, city }: RequestContext) {
  const description = word(body['description']).trim();
  const accused = city.people.get(word(body['complaint_user_id']));
  if (!description || !accused) throw refuse(422, invalid);
  return {
    description,
    complaint_user_id: accused.id,
    comment_id: city.reviews.get(word(body['comment_id']))?.id ?? null,
    shop_id: city.shops.get(word(body['shop_id']))?.id ?? null,
  };
}

function theirs(context: RequestContext): Complaint {
  const { id } = signedIn(context);
  const complaint = context.tables.complaints.get(context.params['id']);
  if (complaint?.user_id !== id) throw refuse(404, 'Not found.');
  return complaint;
}

/** Keeps the complaint, and makes a to-do of it for the operator's people. */
function report(
  world: Pick<RequestContext, 'tables' | 'city' | 'now'>,
  complaint: Omit<Complaint, 'id' | 'created_at'>,
) {
  const { tables, city, now } = world;
  const { complaint_user_id, description, shop_id, user_id } = complaint;
  fileTodo(world, 'complaint', city.people.get(complaint_user_id)!.name, {
    user_id: complaint_user_id,
    request_user_id: user_id,
    shop_id,
    description: compose(() => description.slice(0, 500)),
  });
  return tables.complaints.add({ ...complaint, created_at: stamp(now) });
}

/** An owner who doesn't agree with a review. */
export function openComplaints(tables: Tables, city: City, now = new Date()): void {
  const shop = city.shops.get(6);
  const review = shop && city.reviews.of(shop.id).find(({ parent_id }) => !parent_id);
  if (!review) return;
  report(
    { tables, city, now: daysFrom(now, -0.1) },
    {
      user_id: shop.user_id,
      complaint_user_id: review.user_id,
      comment_id: review.id,
      shop_id: shop.id,
      description: 'Khách này chưa từng đặt món ở quán tôi',
    },
  );
}

const own = (context: RequestContext) => context.tables.complaints.of(signedIn(context).id).reverse();

/** What people report of each other; the operator reads it elsewhere. */
export const complaints = routes({
  'GET /complaints': own,
  'GET /complaints-mass': (context) => paged(own(context), context.query),
  'GET /complaints/:id': theirs,
  'POST /complaints': (context) => {
    const { id: user_id } = signedIn(context);
    return report(context, { ...said(context), user_id });
  },
  'PUT /complaints/:id': (context) => context.tables.complaints.change(theirs(context), said(context)),
  'DELETE /complaints/:id': (context) => {
    context.tables.complaints.remove(theirs(context).id);
    return {};
  },
});
