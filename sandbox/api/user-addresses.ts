import type { Person } from '../city/records';
import { word } from '../city/save';
import type { SavedAddress } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { paged } from './resource';

function own(context: RequestContext): SavedAddress {
  const person = signedIn(context);
  const address = context.tables.addresses.get(context.params['id']);
  if (address?.user_id !== person.id) throw refuse(404, 'Not found.');
  return address;
}

/** What the form sent, as far as it is an address that somebody can find. */
function sent({ body }: RequestContext, { id }: Person): Omit<SavedAddress, 'id'> {
  const [lat, lng] = [Number(body['lat'] || NaN), Number(body['lng'] || NaN)];
  const [name, address] = [word(body['name']).trim(), word(body['address'])];
  const isPlace = Math.abs(lat) <= 90 && Math.abs(lng) <= 180;
  if (!name || name.length > 50 || !address || !isPlace) throw refuse(422, invalid);
  return {
    user_id: id,
    name,
    lat,
    lng,
    address,
    short_address: word(body['short_address']),
    address_detail: word(body['address_detail']).slice(0, 50),
  };
}

export const userAddresses = routes({
  /** Newest first; somebody without an account has none. */
  'GET /user-addresses': ({ tables, user, query }) => {
    const size = Math.min(Math.max(Math.trunc(Number(query['page_size'])) || 20, 1), 100);
    return paged(user ? tables.addresses.of(user.id).reverse() : [], query, size);
  },
  'GET /user-addresses/:id': own,
  'POST /user-addresses': (context) => context.tables.addresses.add(sent(context, signedIn(context))),
  'PUT /user-addresses/:id': (context) =>
    context.tables.addresses.change(own(context), sent(context, signedIn(context))),
  'DELETE /user-addresses/:id': (context) => {
    context.tables.addresses.remove(own(context).id);
    return {};
  },
});
