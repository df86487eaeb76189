import { TestBed } from '@angular/core/testing';

import { LiveCity, openLiveCity } from '../../testing/live-city';
import { ActivityRealtimeService } from './activity-realtime-service';
import { ChatRealtimeService } from './chat-realtime-service';
import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { OrderMirror } from './order-mirror';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { RealtimeDatabase } from './realtime-database';
import { ChatUser, RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';
import { WorkerRealtimeService } from './worker-realtime-service';

const mina = { id: 1, name: 'Mina' };
const ba = { id: 3, name: 'Ba' };
const hung = { id: 5, name: 'Hung' };
const minh = { id: 6, name: 'Minh' };
const shop = { id: 7, user_id: 3, name: 'Noodles', owner: ba };
const order = { id: 12, room_id: 'room', user_id: 1, shop_id: 7, status: 1, ship: { buyer: mina, buyer_id: 1 }, shop };
const carried = { ...order, worker_id: 5, worker: hung };

describe('in the live database', () => {
  let city: LiveCity;
  let now: number;

  beforeAll(async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() });
    city = await openLiveCity();
  });
  afterAll(async () => {
    await city.close();
    vi.useRealTimers();
  });
  beforeEach(async () => {
    city.clear();
    await city.startPhone();
  });

  /** All that a step changed, with null where something was taken away. Keys of new messages are m1, m2 … */
  async function changes(step: () => Promise<unknown>): Promise<unknown> {
    now = Date.now() + 1000;
    vi.setSystemTime(now);
    const before = city.tree.get('');
    await step();
    const keys: string[] = [];
    const changed = JSON.stringify(difference(before, city.tree.get('')) ?? {});
    const named = changed.replace(/"(-[\w-]{19})"/g, (_, key: string) => {
      if (!keys.includes(key)) keys.push(key);
      return `"m${keys.indexOf(key) + 1}"`;
    });
    return JSON.parse(named);
  }

  const written = (by: ChatUser, message: string, more: object = {}) => ({
    id: 'm1',
    user_id: by.id,
    user_name: city.city.people.get(by.id)!.name,
    user_avatar: city.city.people.get(by.id)!.avatar_url,
    message,
    status: 'pending',
    type: 'text',
    locale: 'ko',
    created_at: now,
    timestamp: now,
    ...more,
  });
  const unseenBy = (...ids: number[]) => ({
    m1: { no_seen_user_ids: Object.fromEntries(ids.map((id) => [id, true])) },
  });
  const last = (last_message: string, no_seen_count?: number) => ({
    last_message,
    last_updated_at: now,
    ...(no_seen_count !== undefined && { no_seen_count }),
  });
  /** An entry of the room list as it begins. */
  const entry = (text: string, room_type: string, room_type_id: number, other: object, shop_name = 'Noodles') => ({
    room: { ...last(text, 1), shop_name, room_type, room_type_id, to_users: { 0: other } },
  });

  describe('an order', () => {
    let orders: OrderRealtimeService;

    beforeEach(() => {
      orders = TestBed.inject(OrderRealtimeService);
    });

    /** An order under way, on which everybody has one unread message. */
    function begin(copy: object, ...members: ChatUser[]): void {
      const open = {
        ...copy,
        timestamp: 1,
        chatActivity: { last_message: 'Hi', last_updated_at: 1, no_seen_count: 1 },
      };
      const rooms = members.map(({ id }) => {
        const to_users = members.filter((other) => other.id !== id);
        const about = { room_type: 'orders', room_type_id: 12 };
        return [`chats/activities/${id}/room`, { ...about, ...last('Hi', 1), last_updated_at: 1, to_users }];
      });
      city.tree.update('', {
        'chats/rooms/room': { type: 'orders', type_id: 12, last_created_at: 1 },
        'chats/users/room': Object.fromEntries(members.map((member) => [member.id, member])),
        'transaction/orders/12': open,
        'transaction/order_shops/7/12': open,
        'transaction/order_users/process/1/12': open,
        ...(members.includes(hung) && { 'transaction/worker_orders/5/12': open }),
        ...(Object.fromEntries(rooms) as object),
      });
    }

    it('is created in one go, with its room, its copies and its place in the lists', async () => {
      await city.signIn('customer');
      const placed = { ...order, reservation_date: null, comment: undefined, items: [], worker: { name: undefined } };
      const changed = await changes(() => orders.createOrder(placed as unknown as RealtimeOrder, '2 × Bún'));
      const copy = { 12: { ...order, timestamp: now, chatActivity: last('2 × Bún', 1) } };
      expect(changed).toEqual({
        chats: {
          rooms: { room: { type: 'orders', type_id: 12, last_created_at: now } },
          users: { room: { 1: mina, 3: ba } },
          messages: {
            room: { room: written(mina, '2 × Bún', { id: 'room', trx: 'orders', trx_status: 1, trx_id: 12 }) },
          },
          messages_seens: { room: { room: unseenBy(3).m1 } },
          activities: { 1: entry('2 × Bún', 'orders', 12, ba), 3: entry('2 × Bún', 'orders', 12, mina) },
        },
        transaction: { orders: copy, order_shops: { 7: copy }, order_users: { process: { 1: copy } } },
      });
    });

    const step = { reply_time: 90, updated_at: 'today' };
    const blank = { delivery_time: '', delivery_start_timestamp: '' };
    const stepTo = async (status: number, by = 'owner', copy: object = carried) => {
      await city.signIn(by);
      const moved = { ...copy, ...step, status, timestamp: 1 } as unknown as RealtimeOrder;
      return changes(() => orders.updateOrderStatus(moved, 'Next'));
    };
    const announced = (status: number, ...unseen: number[]) => ({
      rooms: { room: { last_created_at: now } },
      messages: { room: { m1: written(ba, 'Next', { trx: 'orders', trx_status: status, trx_id: 12 }) } },
      messages_seens: { room: unseenBy(...unseen) },
    });

    it('comes back to an owner who had left its room, which says what it is about', async () => {
      begin(order, mina, ba);
      city.tree.set('chats/activities/3/room', null);
      await city.signIn('customer');
      await orders.updateOrderWithMessage({ ...order } as unknown as RealtimeOrder, [], 'Thanks');
      const back = { last_message: 'Thanks', room_type: 'orders', room_type_id: 12 };
      expect(city.tree.get('chats/activities/3/room')).toMatchObject(back);
    });

    it.each([2, 3, 4, 5])('moves on to %i in everybody’s copy', async (status) => {
      begin(carried, mina, ba, hung);
      const changed = await stepTo(status);
      const copy = (unread: number) => ({ 12: { status, ...step, ...blank, chatActivity: last('Next', unread) } });
      expect(changed).toEqual({
        chats: {
          ...announced(status, 1, 5),
          activities: { 1: { room: last('Next', 2) }, 3: { room: last('Next', 0) }, 5: { room: last('Next', 2) } },
        },
        transaction: {
          orders: copy(0),
          order_shops: { 7: copy(0) },
          order_users: { process: { 1: copy(2) } },
          worker_orders: { 5: copy(2) },
        },
      });
    });

    it.each([
      [6, 'the shop’s deliverer', { order_count: 1 }, { order_id: '', order_count: 0 }],
      [6, 'a deliverer of an agency', null, null],
      [0, 'a deliverer whose count is wrong', { order_count: 0 }, { order_id: '' }],
    ])('ends with %i and lets go of %s', async (status, _, held, left) => {
      begin(carried, mina, ba, hung);
      if (held) city.tree.set('delivery/shop_workers/7/5', { id: 5, order_id: 12, status: 'ready', ...held });
      const changed = await stepTo(status);
      const ended = {
        ...carried,
        ...step,
        ...blank,
        status,
        timestamp: 1,
        chatActivity: { ...last('Hi', 1), last_updated_at: 1 },
      };
      expect(changed).toEqual({
        chats: {
          ...announced(status, 1, 5),
          users: { room: { 5: null } },
          activities: { 1: { room: last('Next', 2) }, 3: { room: last('Next', 0) }, 5: null },
        },
        transaction: {
          orders: { 12: { status, ...step, ...blank } },
          order_shops: null,
          order_users: status === 6 ? { process: null, complete: { 1: { 12: ended } } } : null,
          worker_orders: null,
        },
        ...(left && { delivery: { shop_workers: { 7: { 5: left } } } }),
      });
    });

    it.each<[string, () => Promise<unknown>]>([
      ['by somebody who knows nothing of its deliverer', () => stepTo(6, 'owner', order)],
      ['by its customer', () => stepTo(0, 'customer')],
      [
        'before everybody knew its deliverer',
        () => {
          city.tree.set('transaction/orders/12/status', 6);
          const ended = { ...carried, status: 6 } as unknown as RealtimeOrder;
          return TestBed.inject(OrderMirror).follow(async () => ({ order: ended }));
        },
      ],
    ])('ends %s, who lets go of it all the same', async (_, end) => {
      begin(carried, mina, ba, hung);
      city.tree.set('delivery/shop_workers/7/5', { id: 5, order_id: 12, order_count: 1 });
      await city.signIn('owner');
      await end();
      const left = ['transaction/worker_orders', 'chats/users/room/5', 'delivery/shop_workers/7/5/order_count'];
      expect(left.map((path) => city.tree.get(path))).toEqual([null, null, 0]);
    });

    it('stays ended, whatever arrives later', async () => {
      begin(carried, mina, ba, hung);
      const end = () =>
        city.tree.update('', {
          'placed/orders/12/is_over': true,
          'transaction/orders/12/status': 6,
          'transaction/order_shops/7/12': null,
          'transaction/order_users/process/1/12': null,
          'transaction/worker_orders/5/12': null,
          'chats/users/room/5': null,
          'chats/activities/5/room': null,
        });
      // The owner ends it while the deliverer's word is under way.
      const { database } = orders as unknown as { database: RealtimeDatabase };
      const write = database.update.bind(database);
      vi.spyOn(database, 'update').mockImplementationOnce((update) => {
        end();
        return write(update);
      });
      await stepTo(5, 'worker');
      const left = () => ({
        status: city.tree.get('transaction/orders/12/status'),
        lists: [city.tree.get('transaction/order_shops'), city.tree.get('transaction/order_users')],
        deliverer: [city.tree.get('transaction/worker_orders'), city.tree.get('chats/users/room/5')],
        rooms: city.tree.get('chats/activities/5'),
      });
      const nothing = { status: 6, lists: [null, null], deliverer: [null, null], rooms: null };
      expect(left()).toEqual(nothing);

      expect(await stepTo(5, 'worker')).toEqual({});
      const late = { ...carried, status: 5, arrived_count: 1 } as unknown as RealtimeOrder;
      await orders.updateOrder(late, ['arrived_count']);
      await TestBed.inject(ActivityRealtimeService).updateOrderActivities(late, 'Hello?');
      expect(left()).toEqual(nothing);
    });

    it.each<[string, object, number[]]>([
      ['whose buyer has left Tovelo', { ship: { buyer: null, buyer_id: 1 } }, [3]],
      ['that comes without its owner', { shop: { ...shop, owner: undefined } }, [1, 3]],
    ])('moves on %s', async (_, gap, told) => {
      begin(order, mina, ba);
      await stepTo(3, 'owner', { ...order, ...gap });
      expect(city.tree.get('transaction/order_shops/7/12/status')).toBe(3);
      const rooms = city.tree.get<Record<string, { room: { last_message: string } }>>('chats/activities')!;
      expect(Object.keys(rooms).filter((id) => rooms[id].room.last_message === 'Next')).toEqual(told.map(String));
      expect(city.tree.get('chats/users/room/3')).toEqual(ba);
    });

    it('ends for an owner who brought it in person, who stays in the room', async () => {
      const own = { ...order, worker_id: 3, worker: ba };
      begin(own, mina, ba);
      city.tree.set('transaction/worker_orders/3/12', own);
      await stepTo(6, 'owner', own);
      expect([city.tree.get('transaction/worker_orders'), city.tree.get('chats/users/room/3')]).toEqual([null, ba]);
      expect(city.tree.get('chats/activities/3/room/last_message')).toBe('Next');
    });

    it('without a room moves on, and ends although its status is a text', async () => {
      const mute = { ...order, room_id: undefined };
      begin(mute, mina, ba);
      city.tree.set('chats', null);
      await stepTo('6' as never, 'owner', mute);
      const { order_shops, order_users } = city.tree.get<Record<string, object>>('transaction')!;
      expect([order_shops, Object.keys(order_users), city.tree.get('chats')]).toEqual([undefined, ['complete'], null]);
    });

    it('is remembered as reviewed, and forgotten, by its customer', async () => {
      await city.signIn('customer');
      city.tree.update('', { 'transaction/orders/12': order, 'transaction/order_users/complete/1/12': order });
      expect(await changes(() => orders.updateSavedPoint(12))).toEqual({
        transaction: {
          orders: { 12: { saved_point: true } },
          order_users: { complete: { 1: { 12: { saved_point: true } } } },
        },
      });
      const forgotten = await changes(() => orders.deleteOrderUsersComplete(order as unknown as RealtimeOrder));
      expect(forgotten).toEqual({ transaction: { order_users: null } });
    });

    it('tells the room about a new date', async () => {
      await city.signIn('owner');
      begin(order, mina, ba);
      const moved = { ...order, reservation_date: '2030-01-02' } as unknown as RealtimeOrder;
      const changed = await changes(() => orders.updateOrderWithMessage(moved, ['reservation_date'], 'New date'));
      const copy = (unread: number) => ({
        12: { reservation_date: '2030-01-02', chatActivity: last('New date', unread) },
      });
      expect(changed).toEqual({
        chats: {
          rooms: { room: { last_created_at: now } },
          messages: { room: { m1: written(ba, 'New date', { type: 'noti' }) } },
          messages_seens: { room: unseenBy(1) },
          activities: { 1: { room: last('New date', 2) }, 3: { room: last('New date', 0) } },
        },
        transaction: {
          orders: copy(0),
          order_shops: { 7: copy(0) },
          order_users: { process: { 1: copy(2) } },
        },
      });
    });
  });

  it('a question is asked and ended', async () => {
    const questions = TestBed.inject(QuestionRealtimeService);
    const asked = { id: 4, room_id: 'room', user_id: 1, shop_id: 7, status: 1, comment: 'Spicy?', buyer: mina, shop };
    city.tree.set('placed/rooms/room', 'questions/4');
    await city.signIn('customer');
    const created = await changes(() => questions.createQuestion({ ...asked } as unknown as RealtimeQuestion));
    const copy = { 4: { ...asked, timestamp: now, chatActivity: last('Spicy?', 1) } };
    expect(created).toEqual({
      chats: {
        rooms: { room: { type: 'questions', type_id: 4, last_created_at: now } },
        users: { room: { 1: mina, 3: ba } },
        messages: { room: { m1: written(mina, 'Spicy?') } },
        messages_seens: { room: unseenBy(3) },
        activities: { 1: entry('Spicy?', 'questions', 4, ba), 3: entry('Spicy?', 'questions', 4, mina) },
      },
      question: { questions: copy, question_shops: { 7: copy }, question_users: { process: { 1: copy } } },
    });
    expect(await changes(() => questions.createQuestion({ ...asked } as unknown as RealtimeQuestion))).toEqual({});

    await city.signIn('owner');
    const ended = { ...asked, status: 2, reply_time: 30 } as unknown as RealtimeQuestion;
    const text = '문의를 종료하겠습니다';
    expect(await changes(() => questions.updateQuestionStatus(ended))).toEqual({
      chats: {
        rooms: { room: { last_created_at: now } },
        messages: { room: { m1: written(ba, text) } },
        messages_seens: { room: unseenBy(1) },
        activities: { 1: { room: last(text, 2) }, 3: { room: last(text, 0) } },
      },
      question: {
        questions: { 4: { status: 2, reply_time: 30, updated_at: '' } },
        question_shops: null,
        question_users: null,
      },
    });
  });

  it('an agency gets a job, and ends it', async () => {
    const jobs = TestBed.inject(DeliveryOrderRealtimeService);
    const agency = { id: 9, owner_id: 6, owner: minh };
    const asked = { id: 30, order_id: 12, room_id: 'room', agency_id: 9, agency, shop_id: 7, shop, status: 'pending' };
    city.tree.set('placed/rooms/room', 'delivery_orders/30');
    await city.signIn('owner');
    const created = await changes(() => jobs.createOrder({ ...asked } as unknown as RealtimeDeliveryOrder, 'Please'));
    const copy = { 30: { ...asked, timestamp: now, chatActivity: last('Please', 1) } };
    const name = '12. Noodles';
    expect(created).toEqual({
      chats: {
        rooms: { room: { type: 'delivery_orders', type_id: 30, last_created_at: now } },
        users: { room: { 3: ba, 6: minh } },
        messages: { room: { m1: written(ba, 'Please', { trx: 'orders', trx_status: 1, trx_id: 12 }) } },
        messages_seens: { room: unseenBy(6) },
        activities: {
          3: entry('Please', 'delivery_orders', 30, minh, name),
          6: entry('Please', 'delivery_orders', 30, ba, name),
        },
      },
      transaction: { delivery_orders: copy, agency_delivery_orders: { 9: copy }, shop_delivery_orders: { 7: copy } },
    });

    const move = (status: string) =>
      changes(() =>
        jobs.updateDeliveryOrder({ ...asked, status } as unknown as RealtimeDeliveryOrder, ['status', 'worker_id']),
      );
    const taken = { 30: { status: 'reception', worker_id: '' } };
    expect(await move('reception')).toEqual({
      transaction: { delivery_orders: taken, agency_delivery_orders: { 9: taken }, shop_delivery_orders: { 7: taken } },
    });
    expect(await move('completed')).toEqual({
      transaction: {
        delivery_orders: { 30: { status: 'completed' } },
        agency_delivery_orders: null,
        shop_delivery_orders: null,
      },
    });
  });

  describe('a room', () => {
    let chat: ChatRealtimeService;
    let messages: MessageRealtimeService;

    beforeEach(async () => {
      chat = TestBed.inject(ChatRealtimeService);
      messages = TestBed.inject(MessageRealtimeService);
      await city.signIn('customer');
    });

    const say = async (text: string, members: ChatUser[] = [mina, ba]) =>
      chat.sendChatMessage('room', { type: 'normal' }, await messages.getChatMessage('room', text), members);

    it('takes a message, and calls only the others', async () => {
      // Whoever comes by their list of chats knows no more than its key.
      city.tree.set('chats/rooms/room', { type: 'orders', type_id: 12 });
      const rung: unknown[] = [];
      for (const user_id of [1, 3]) {
        const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
        city.tables.devices.set(`phone ${user_id}`, { ...device, token: `phone ${user_id}`, user_id });
      }
      const heard = new Promise<void>((resolve) => {
        city.tables.deliver = (token, push) => resolve(void rung.push(token, push));
      });
      expect(await changes(() => say('Hello'))).toEqual({
        chats: {
          rooms: { room: { last_created_at: now } },
          users: { room: { 1: mina, 3: ba } },
          messages: { room: { m1: written(mina, 'Hello') } },
          messages_seens: { room: unseenBy(3) },
          activities: {
            1: { room: { ...last('Hello', 0), to_users: { 0: ba } } },
            3: { room: { ...last('Hello', 1), to_users: { 0: mina } } },
          },
        },
      });
      await heard;
      const push = { notification: { title: 'Mina Park', body: 'Hello' }, data: { path: '/chats/room' } };
      expect(rung).toEqual(['phone 3', push]);

      expect(await changes(async () => [await say(''), await say('Hello', [])])).toEqual({});
    });

    it('can be cleared after the end by whoever came in by writing there', async () => {
      const message = await messages.getChatMessage('room', 'Hello');
      await chat.sendChatMessage('room', { type: 'orders', type_id: 12 }, message, [mina, ba]);
      city.tree.set('transaction/orders/12/status', 6);
      expect(await chat.isOver(city.tree.get('chats/activities/1/room')!)).toBe(true);
    });

    it('takes a message that waited while somebody left, without adding them again', async () => {
      city.tree.update('', { 'chats/users/room': { 1: mina, 3: ba }, 'placed/orders/12/is_over': true });
      expect(await say('Thanks!', [mina, ba, hung])).toBe(true);
      expect(Object.keys(city.tree.get<object>('chats/users/room')!)).toEqual(['1', '3']);
      expect(city.tree.get('chats/activities/3/room/last_message')).toBe('Thanks!');
    });

    it('counts messages that come at once', async () => {
      await Promise.all(['one', 'two', 'three'].map((text) => say(text)));
      expect(city.tree.get('chats/activities/3/room/no_seen_count')).toBe(3);
    });

    it('takes places and pictures', async () => {
      const place = { lat: 16, lng: 108, address: 'Beach', accuracy: 5 };
      const map = await messages.getChatMessage('room', 'Beach', place, 'a.png', 'text', { status: 'sent' }, 'me.png');
      const seen = {
        user_avatar: 'me.png',
        status: 'sent',
        type: 'map',
        location: { lat: 16, lng: 108, address: 'Beach' },
      };
      expect(map).toMatchObject(seen);
      expect([map.image_url, Object.keys(map.location!)]).toEqual([undefined, ['lat', 'lng', 'address']]);
      expect(await messages.getChatMessage('room', 'Look', null, 'a.png')).toMatchObject({
        type: 'image',
        image_url: 'a.png',
      });
    });

    it('keeps a deleted message, but takes its text out of all lists', async () => {
      await say('Oops');
      const [{ id }] = await chat.getChatMessagesOnce('room');
      const copy = { id: 12, user_id: 1, shop_id: 7, chatActivity: { last_message: 'Oops' } };
      const places = { order_id: 12, shop_id: 7, user_id: 1, worker_id: 5 };
      city.tree.update('', {
        'transaction/orders/12': copy,
        'transaction/order_shops/7/12': copy,
        'transaction/order_users/process/1/12': copy,
        'transaction/worker_orders/5/12': copy,
      });
      const gone = { last_message: '삭제된 메세지입니다' };
      const left = { 12: { chatActivity: gone } };
      expect(await changes(() => chat.deleteChatMessage('room', [mina, ba], id, places))).toEqual({
        chats: {
          messages: { room: { m1: { is_delete: true } } },
          activities: { 1: { room: gone }, 3: { room: gone } },
        },
        transaction: { order_shops: { 7: left }, order_users: { process: { 1: left } }, worker_orders: { 5: left } },
      });
    });

    it('says who comes and who goes', async () => {
      await say('Hello');
      const notice = (text: string, unread: number) => ({
        messages: { room: { m1: written(mina, text, { type: 'noti' }) } },
        messages_seens: { room: unseenBy(3) },
        rooms: { room: { last_created_at: now } },
        activities: { 1: { room: last(text) }, 3: { room: last(text, unread) } },
      });
      expect(await changes(() => chat.enterChatUser('room', hung))).toEqual({
        chats: notice('Hung 님이 입장하였습니다', 2),
      });
      expect(await changes(() => chat.outChatMe('room'))).toEqual({
        chats: {
          ...notice('Mina Park님이 나갔습니다', 3),
          users: { room: { 1: null } },
          activities: { 1: null, 3: { room: { ...last('Mina Park님이 나갔습니다', 3), to_users: null } } },
        },
      });
    });

    it('has nothing unread once the user has read it', async () => {
      const activities = TestBed.inject(ActivityRealtimeService);
      city.tree.set('transaction/orders/12', { user_id: 1, shop_id: 7 });
      city.tree.set('transaction/order_users/process/1/12', { id: 12, chatActivity: { no_seen_count: 2 } });
      city.tree.set('chats/activities/1/room', { no_seen_count: 2, last_updated_at: 1 });
      city.tree.set('chats/messages_seens/room', {
        a: { no_seen_user_ids: { 1: true, 3: true } },
        b: { no_seen_user_ids: { 3: true } },
        c: { no_seen_user_ids: { 1: true } },
      });
      const read = await changes(async () => {
        const seens = city.tree.get<Record<string, object>>('chats/messages_seens/room')!;
        await messages.updateMyNoSeenMessages(
          'room',
          Object.entries(seens).map(([id, seen]) => ({ id, ...seen })),
        );
        for (const room of ['room', 'left']) await activities.updateMyActivityNoSeenCount(room);
        await activities.updateOrderActivityNoSeenCount(order as unknown as RealtimeOrder);
      });
      expect(read).toEqual({
        chats: {
          messages_seens: { room: { a: { no_seen_user_ids: { 1: null } }, c: null } },
          activities: { 1: { room: { no_seen_count: 0 } } },
        },
        transaction: { order_users: { process: { 1: { 12: { chatActivity: { no_seen_count: 0 } } } } } },
      });
    });
  });

  it('a deliverer’s place changes, and nothing else about them', async () => {
    const workers = TestBed.inject(WorkerRealtimeService);
    const { name, email, avatar_url } = await city.signIn('worker');
    const carrying = { order_id: 12, order_count: 1, status: 'ready' };
    city.tree.set('delivery/shop_workers', { 7: { 5: carrying }, 8: { 5: { status: '' } } });
    city.tree.set('delivery/agency_workers/9/5', { status: 'ready' });
    const seen = { id: 5, name, email, avatar_url, lat: 16.05, lng: 108.2, timestamp: 0 };
    const changed = await changes(() => workers.saveWorkerLocation([7, 8], [9], 16.05, 108.2));
    seen.timestamp = now;
    // The city also tells those for whom he delivers.
    expect(changed).toMatchObject({
      delivery: {
        workers_location: { 5: { ...seen, calling_code: '84', telephone: '905112205' } },
        shop_workers: { 7: { 5: seen }, 8: { 5: seen } },
        worker_shops: { 5: { 7: seen, 8: seen } },
        agency_workers: { 9: { 5: seen } },
        worker_agencies: { 5: { 9: seen } },
      },
    });
    expect(city.tree.get('delivery/shop_workers/7/5')).toMatchObject(carrying);

    await workers.createShopWorkerOrderInfo(7, 13, 5);
    expect(city.tree.get('delivery/shop_workers/7/5')).toMatchObject({ order_id: 13, order_count: 2 });
  });
});

function difference(before: unknown, after: unknown): unknown {
  if (before === after) return undefined;
  if (!isBranch(before) || !isBranch(after)) return after ?? null;
  const changed = Object.keys({ ...before, ...after })
    .map((key) => [key, difference(before[key], after[key])] as const)
    .filter(([, value]) => value !== undefined);
  return changed.length ? Object.fromEntries(changed) : undefined;
}

const isBranch = (node: unknown): node is Record<string, unknown> => typeof node === 'object' && node !== null;
