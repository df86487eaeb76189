import type { City } from '../city/city';
import { daysFrom, stamp } from '../city/dates';
import { ids } from '../city/people';
import { isManager, isSupporter } from '../city/product-view';
import type { Person, Text } from '../city/records';
import { word } from '../city/save';
import { onTheDesk, statusNames, subjects } from '../city/todos';
import { blank, compose, easy, said } from '../city/words';
import type { Tables, Todo } from './tables';
import { typesOfTodos } from './code-groups';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { paged } from './resource';

const most = { title: 50, description: 500, comment: 1000 };

const add = (
  { tables, now }: Pick<RequestContext, 'tables' | 'now'>,
  todo: Pick<Todo, 'type' | 'title'> & Partial<Todo>,
): Todo =>
  tables.todos.add({
    description: blank,
    shop_id: null,
    user_id: null,
    request_user_id: null,
    process_user_id: null,
    backup_user_id: null,
    comment: '',
    status: 'reception',
    redirect_path: '',
    created_at: stamp(now),
    updated_at: stamp(now),
    ...todo,
  });

/**
 * Puts what has come up before the operator's people; `about` ends its title:
 *
 *   fileTodo(ask, 'owner-join', join.shop_name, { user_id: user.id, redirect_path: `/owner-joins/${join.id}` });
 */
export function fileTodo(
  ask: Pick<RequestContext, 'tables' | 'now'>,
  type: 'inspection-word' | 'complaint' | 'owner-join' | 'shop-task',
  about: string,
  rest: Partial<Omit<Todo, 'id' | 'type' | 'title'>> = {},
): Todo {
  const title = compose((locale) => `${subjects[type][locale]}: ${about}`.slice(0, most.title));
  return add(ask, { type, title, request_user_id: rest.user_id ?? null, ...rest });
}

/** Updates the to-do about something that has changed. */
export function followTodo(
  { tables, now }: Pick<RequestContext, 'tables' | 'now'>,
  isAbout: (todo: Todo) => boolean,
  changes: Partial<Todo>,
): void {
  const todo = tables.todos.all().find(isAbout);
  if (todo) tables.todos.change(todo, { ...changes, updated_at: stamp(now) });
}

/** To-dos from before the city started. */
export function openTodos(tables: Tables, city: City, now = new Date()): void {
  for (const { days, shop_id, ...todo } of onTheDesk) {
    const [created_at, updated_at] = days.map((ago) => stamp(daysFrom(now, -ago)));
    const known = { ...todo, shop_id: city.shops.get(shop_id)?.id ?? null, request_user_id: ids.manager };
    add({ tables, now }, { ...known, type: 'custom', created_at, updated_at });
  }
}

export const isOperator = (user: Person): boolean => isManager(user) || isSupporter(user);

export function operators(context: RequestContext): Person {
  const user = signedIn(context);
  if (!isOperator(user)) throw refuse(403, 'This action is unauthorized.');
  return user;
}

function asked(context: RequestContext): Todo {
  operators(context);
  const todo = context.tables.todos.get(context.params['id']);
  if (!todo) throw refuse(404, 'Not found.');
  return todo;
}

function todoView({ city, locale }: RequestContext, { request_user_id, ...todo }: Todo) {
  const [user, assignee, backup, requester] = [
    todo.user_id,
    todo.process_user_id,
    todo.backup_user_id,
    request_user_id,
  ].map((id) => city.people.get(id));
  const shop = city.shops.get(todo.shop_id);
  return {
    ...todo,
    title: todo.title[locale],
    description: todo.description[locale],
    shop_name: shop && said(shop, 'name', locale),
    user_name: user?.name,
    process_user_name: assignee?.name,
    backup_user: backup && { id: backup.id, name: backup.name },
    request_user_name: requester?.name ?? 'Tovelo',
    status_name: statusNames[todo.status][locale],
  };
}

const newest = (context: RequestContext, todos = context.tables.todos.all()) =>
  todos.sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id).map((todo) => todoView(context, todo));

/** To-dos that wait, and those that somebody works on. */
export function running(context: RequestContext) {
  operators(context);
  const all = newest(context);
  const those = (status: Todo['status']) => all.filter((todo) => todo.status === status);
  return { reception: those('reception'), processing: those('processing') };
}

/** The fields that a to-do takes from its page. A text that wasn't changed keeps its other languages. */
function fields({ body, city, locale }: RequestContext, old?: Todo) {
  const said = (name: 'title' | 'description'): Text => {
    const given = word(body[name]).trim().slice(0, most[name]);
    return old?.[name][locale] === given ? old[name] : compose(() => given);
  };
  const title = said('title');
  const type = word(body['type']);
  if (!title[locale] || !typesOfTodos.includes(type)) throw refuse(422, invalid);
  const person = (name: string) => city.people.get(word(body[name]))?.id ?? null;
  return {
    type,
    title,
    description: said('description'),
    process_user_id: person('process_user_id'),
    backup_user_id: person('backup_user_id'),
    comment: word(body['comment']).slice(0, most.comment),
  };
}

/** The work of the operator's own people. Nobody else sees it. */
export const manageTodos = routes({
  'GET /manage-todos': (context) => {
    operators(context);
    return newest(context);
  },

  'GET /manage-todos-mass': (context) => {
    operators(context);
    const { filter_status: status, search_text = '' } = context.query;
    const rows = newest(context).filter(
      (todo) =>
        (!status || todo.status === status) &&
        easy([todo.title, todo.shop_name, todo.user_name].join(' ')).includes(easy(search_text)),
    );
    return paged(rows, context.query);
  },

  'GET /manage-todos-ing': running,

  'GET /manage-todos/shops/:id/histories': (context) => {
    operators(context);
    return newest(context, context.tables.todos.of(Number(context.params['id'])));
  },

  'GET /manage-todos/users/:id/histories': (context) => {
    operators(context);
    return newest(context).filter(({ user_id }) => user_id === Number(context.params['id']));
  },

  'GET /manage-todos/:id': (context) => todoView(context, asked(context)),

  'POST /manage-todos': (context) => {
    const { id: request_user_id } = operators(context);
    const { body, city } = context;
    const shop_id = city.shops.get(word(body['shop_id']))?.id ?? null;
    const user_id = city.people.get(word(body['user_id']))?.id ?? null;
    add(context, { ...fields(context), shop_id, user_id, request_user_id });
    return {};
  },

  'PUT /manage-todos/:id': (context) => {
    const todo = asked(context);
    context.tables.todos.change(todo, { ...fields(context, todo), updated_at: stamp(context.now) });
    return {};
  },

  /** Without a chosen person, the to-do is given to whoever changes its status. */
  'PUT /manage-todos/:id/status/:status': (context) => {
    const todo = asked(context);
    const user = operators(context);
    const status = context.params['status'];
    const changes = fields(context, todo);
    if ((status !== 'processing' && status !== 'completed') || !changes.comment.trim()) throw refuse(422, invalid);
    const process_user_id = changes.process_user_id ?? user.id;
    context.tables.todos.change(todo, { ...changes, process_user_id, status, updated_at: stamp(context.now) });
    return {};
  },

  'DELETE /manage-todos/:id': (context) => {
    context.tables.todos.remove(asked(context).id);
    return {};
  },
});
