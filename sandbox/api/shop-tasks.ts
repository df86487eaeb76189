import { stamp } from '../city/dates';
import { isManager } from '../city/product-view';
import { record, word } from '../city/save';
import { newShop } from '../city/shops';
import { compose } from '../city/words';
import type { ShopTask, Todo } from './tables';
import { optionsOf } from './code-groups';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { fileTodo, followTodo, operators } from './manage-todos';
import { placeIn } from './owner-joins';

/** The operator's fields, which nobody changes here. */
const kept = {
  type: 'new',
  channel: 'app',
  is_counsel: false,
  is_added_product: false,
  is_education: false,
  is_biz_money: false,
  is_translate: false,
  manager_user_id: null,
  onboard_user_id: null,
  have_offline: false,
  contact_messenger: '',
  owner_country: '',
  manager_country: '',
};

const blankTask: Omit<ShopTask, 'id' | 'user_id'> = {
  task_shop_name: '',
  task_shop_address: '',
  task_shop_calling_code: '84',
  task_shop_telephone: '',
  inflow: '',
  note: '',
  lat: null,
  lng: null,
  city: '',
  status: 'pending',
  shop_id: null,
};

/** The countries where the service is at work, with their cities. */
const serviceAreas = ({ city: { areas } }: RequestContext) =>
  areas
    .all()
    .filter(({ depth }) => depth === 0)
    .map(({ id, code, name, calling_code }) => ({
      title: name,
      value: code,
      calling_code,
      children: areas.of(id).map((one) => ({ key: one.code, title: one.name })),
    }))
    .filter(({ children }) => children.length);

function told(context: RequestContext) {
  const form = record(context.body['shop_task_form']);
  const said = (name: string, most = 191) => word(form[name]).trim().slice(0, most);
  const task = {
    task_shop_name: said('task_shop_name'),
    task_shop_address: said('task_shop_address', 500),
    task_shop_calling_code: said('task_shop_calling_code'),
    task_shop_telephone: said('task_shop_telephone'),
    inflow: said('inflow'),
    note: said('note', 500),
    ...(placeIn(form) ?? { lat: null, lng: null }),
    city: said('city'),
  };
  const hasNumber = [task.task_shop_calling_code, task.task_shop_telephone].every((text) => /^\d+$/.test(text));
  const isKnown = serviceAreas(context).some(({ children }) => children.some(({ key }) => key === task.city));
  if (!task.task_shop_name || !isKnown || !hasNumber) throw refuse(422, invalid);
  return task;
}

function asked(context: RequestContext): ShopTask {
  const task = context.tables.shopTasks.get(context.params['id']);
  if (!task) throw refuse(404, 'Not found.');
  return task;
}

/** Short requests to join with a shop. Each person has one, and can change it. */
export const shopTasks = routes({
  'GET /shop-tasks/create/edit/onboard': (context) => {
    const [task] = context.tables.shopTasks.of(signedIn(context).id);
    const { id = '', user_id: _, ...form } = task ?? { user_id: 0, ...blankTask };
    return {
      id,
      form: { ...kept, ...form },
      options: {
        shop_task_type_options: [],
        shop_task_channel_options: [],
        shop_task_inflow_options: optionsOf('shop-task-inflow'),
        shop_task_status_options: optionsOf('shop-task-status'),
        shop_manager_options: [],
        shop_task_contact_messenger_options: [],
        service_area_options: serviceAreas(context),
      },
    };
  },

  /** From a second window it changes the request that the first one has made. */
  'POST /shop-tasks': (context) => {
    const { id: user_id } = signedIn(context);
    const [known] = context.tables.shopTasks.of(user_id);
    const form = told(context);
    if (known) return { shop_task: context.tables.shopTasks.change(known, form) };
    const { note, task_shop_name } = form;
    fileTodo(context, 'shop-task', task_shop_name, { user_id, description: compose(() => note) });
    return { shop_task: context.tables.shopTasks.add({ ...blankTask, ...form, user_id }) };
  },

  'PUT /shop-tasks/:id': (context) => {
    const user = signedIn(context);
    const task = asked(context);
    if (task.user_id !== user.id && !isManager(user)) throw refuse(403, 'This action is unauthorized.');
    return { shop_task: context.tables.shopTasks.change(task, told(context)) };
  },

  /** The operator accepts the request: the applicant gets an empty shop, which customers don't see yet. */
  'POST /shop-tasks/:id/store-shop': (context) => {
    const { id: process_user_id } = operators(context);
    const task = asked(context);
    if (task.shop_id) throw refuse(422, '이미 처리된 요청입니다');
    const blank = newShop(task.user_id, context.now);
    const shop = context.city.shops.add({
      ...blank,
      user_id: task.user_id,
      name: task.task_shop_name,
      address: task.task_shop_address,
      calling_code: task.task_shop_calling_code,
      telephone: task.task_shop_telephone,
      city: task.city,
      lat: task.lat ?? blank.lat,
      lng: task.lng ?? blank.lng,
      updated_at: stamp(context.now),
    });
    context.tables.shopTasks.change(task, { status: 'completed', shop_id: shop.id });
    const isAbout = ({ type, user_id }: Todo) => type === 'shop-task' && user_id === task.user_id;
    followTodo(context, isAbout, { status: 'completed', process_user_id });
    return { shop };
  },
});
