import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { joinStatusNames, known, licence } from '../city/joins';
import { ids } from '../city/people';
import { list, savedFiles, word } from '../city/save';
import type { Tables, OwnerJoin, Todo } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { fileTodo, followTodo, isOperator, operators } from './manage-todos';
import { paged } from './resource';

const lengths = {
  owner_name: 50,
  owner_calling_code: 5,
  owner_telephone: 12,
  messenger_type: 20,
  messenger_id: 50,
  busy_number: 50,
  city_text: 50,
  shop_name: 50,
  shop_calling_code: 5,
  shop_telephone: 12,
  address: 500,
};
const needed = ['owner_name', 'owner_calling_code', 'owner_telephone', 'shop_name', 'address'] as const;

/** The coordinates of a body; without both of them there is no place. */
export function placeIn({ lat, lng }: Record<string, unknown>): { lat: number; lng: number } | undefined {
  const [y, x] = [lat, lng].map((value) => Number(word(value) || NaN));
  return Math.abs(y) <= 90 && Math.abs(x) <= 180 ? { lat: y, lng: x } : undefined;
}

function told({ body, city }: RequestContext) {
  const texts = Object.fromEntries(
    Object.entries(lengths).map(([name, most]) => [name, word(body[name]).trim().slice(0, most)]),
  ) as Record<keyof typeof lengths, string>;
  const place = placeIn(body);
  if (!place || needed.some((name) => !texts[name])) throw refuse(422, invalid);
  return {
    ...texts,
    ...place,
    is_delivery: body['is_delivery'] === true,
    files: savedFiles(list(body['files']), city.nextId),
  };
}

function view({ city, locale }: RequestContext, join: OwnerJoin) {
  return {
    ...join,
    status_name: joinStatusNames[join.status][locale],
    user_name: city.people.get(join.user_id)?.name,
    process_user_name: city.people.get(join.process_user_id)?.name,
  };
}

/** Licences and telephone numbers are nobody's business but the applicant's and the operator's. */
function visible(context: RequestContext) {
  const user = signedIn(context);
  const { ownerJoins } = context.tables;
  return (isOperator(user) ? ownerJoins.all() : ownerJoins.of(user.id)).reverse().map((join) => view(context, join));
}

function theirs(context: RequestContext): OwnerJoin {
  const user = signedIn(context);
  const join = context.tables.ownerJoins.get(context.params['id']);
  if (!join) throw refuse(404, 'Not found.');
  if (join.user_id !== user.id && !isOperator(user)) throw refuse(403, 'This action is unauthorized.');
  return join;
}

export const openJoins = (context: RequestContext) =>
  visible(context).filter(({ status }) => status === 'reception' || status === 'processing');

function file(
  ask: Pick<RequestContext, 'tables' | 'now'>,
  join: Omit<OwnerJoin, 'id' | 'created_at' | 'updated_at'>,
): OwnerJoin {
  const at = stamp(ask.now);
  const filed = ask.tables.ownerJoins.add({ ...join, created_at: at, updated_at: at });
  const { user_id, status } = join;
  fileTodo(ask, 'owner-join', join.shop_name, {
    user_id,
    ...(status !== 'reception' && { process_user_id: ids.manager }),
    status: todoStatus(status),
    redirect_path: pageOf(filed),
  });
  return filed;
}

const pageOf = ({ id }: OwnerJoin) => `/owner-joins/${id}`;
const isAbout = (join: OwnerJoin) => (todo: Todo) => todo.redirect_path === pageOf(join);
const todoStatus = (status: OwnerJoin['status']) => (status === 'rejected' ? 'completed' : status);

/** Applications from before the city started. */
export function openApplications(tables: Tables, city: City, now = new Date()): void {
  for (const [email, days, join] of known) {
    const [applicant] = city.people.of(email);
    if (!applicant) continue;
    file(
      { tables, now: daysFrom(now, -days) },
      {
        ...join,
        user_id: applicant.id,
        owner_calling_code: '84',
        messenger_type: 'zalo',
        messenger_id: join.owner_telephone,
        shop_calling_code: '84',
        shop_telephone: join.owner_telephone,
        is_delivery: true,
        files: [licence],
        process_user_id: join.status === 'reception' ? null : ids.manager,
      },
    );
  }
}

/** Applications to open a shop, about which the operator's people decide. */
export const ownerJoins = routes({
  'GET /owner-joins': visible,
  'GET /owner-joins-mass': (context) => paged(visible(context), context.query),

  /** An empty record where there is none. */
  'GET /owner-joins/:id': (context) =>
    context.tables.ownerJoins.get(context.params['id']) ? view(context, theirs(context)) : {},

  'POST /owner-joins': (context) => {
    const { id: user_id } = signedIn(context);
    return view(context, file(context, { ...told(context), user_id, status: 'reception', process_user_id: null }));
  },

  'PUT /owner-joins/:id': (context) => {
    const join = theirs(context);
    if (join.status !== 'reception') throw refuse(422, '이미 처리된 요청입니다');
    return view(context, context.tables.ownerJoins.change(join, { ...told(context), updated_at: stamp(context.now) }));
  },

  'PUT /owner-joins/:id/status/:status': (context) => {
    const { id: process_user_id } = operators(context);
    const join = theirs(context);
    const { status } = context.params;
    if (status !== 'processing' && status !== 'completed' && status !== 'rejected') throw refuse(422, invalid);
    followTodo(context, isAbout(join), { status: todoStatus(status), process_user_id });
    return view(
      context,
      context.tables.ownerJoins.change(join, { status, process_user_id, updated_at: stamp(context.now) }),
    );
  },

  'DELETE /owner-joins/:id': (context) => {
    const { id: process_user_id } = operators(context);
    const join = theirs(context);
    followTodo(context, isAbout(join), { status: 'completed', process_user_id });
    context.tables.ownerJoins.remove(join.id);
    return {};
  },
});
