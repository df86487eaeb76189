import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { word } from '../city/save';
import { compose } from '../city/words';
import type { Book, Complaint } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { fileTodo } from './manage-todos';
import { paged } from './resource';

function said({ body, city }: Ask) {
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

function theirs(ask: Ask): Complaint {
  const { id } = signedIn(ask);
  const complaint = ask.book.complaints.get(ask.params['id']);
  if (complaint?.user_id !== id) throw refuse(404, 'Not found.');
  return complaint;
}

/** The operator reads it, and somebody there has to see to it. */
function report(world: Pick<Ask, 'book' | 'city' | 'now'>, complaint: Omit<Complaint, 'id' | 'created_at'>) {
  const { book, city, now } = world;
  const { complaint_user_id, description, shop_id, user_id } = complaint;
  fileTodo(world, 'complaint', city.people.get(complaint_user_id)!.name, {
    user_id: complaint_user_id,
    request_user_id: user_id,
    shop_id,
    description: compose(() => description.slice(0, 500)),
  });
  return book.complaints.add({ ...complaint, created_at: stamp(now) });
}

/** An owner who doesn't agree with a review. */
export function openComplaints(book: Book, city: City, now = new Date()): void {
  const shop = city.shops.get(6);
  const review = shop && city.reviews.of(shop.id).find(({ parent_id }) => !parent_id);
  if (!review) return;
  report(
    { book, city, now: daysFrom(now, -0.1) },
    {
      user_id: shop.user_id,
      complaint_user_id: review.user_id,
      comment_id: review.id,
      shop_id: shop.id,
      description: 'Khách này chưa từng đặt món ở quán tôi',
    },
  );
}

const own = (ask: Ask) => ask.book.complaints.of(signedIn(ask).id).reverse();

/** What people report of each other; the operator reads it elsewhere. */
export const complaints = routes({
  'GET /complaints': own,
  'GET /complaints-mass': (ask) => paged(own(ask), ask.query),
  'GET /complaints/:id': theirs,
  'POST /complaints': (ask) => {
    const { id: user_id } = signedIn(ask);
    return report(ask, { ...said(ask), user_id });
  },
  'PUT /complaints/:id': (ask) => ask.book.complaints.change(theirs(ask), said(ask)),
  'DELETE /complaints/:id': (ask) => {
    ask.book.complaints.remove(theirs(ask).id);
    return {};
  },
});
