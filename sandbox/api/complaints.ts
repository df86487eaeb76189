import { stamp } from '../city/dates';
import { word } from '../city/save';
import type { Complaint } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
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

const own = (ask: Ask) => ask.book.complaints.of(signedIn(ask).id).reverse();

/** What people report of each other; the operator reads it elsewhere. */
export const complaints = routes({
  'GET /complaints': own,
  'GET /complaints-mass': (ask) => paged(own(ask), ask.query),
  'GET /complaints/:id': theirs,
  'POST /complaints': (ask) => {
    const { id: user_id } = signedIn(ask);
    return ask.book.complaints.add({ ...said(ask), user_id, created_at: stamp(ask.now) });
  },
  'PUT /complaints/:id': (ask) => ask.book.complaints.change(theirs(ask), said(ask)),
  'DELETE /complaints/:id': (ask) => {
    ask.book.complaints.remove(theirs(ask).id);
    return {};
  },
});
