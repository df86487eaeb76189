import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject, firstValueFrom, of, throwError } from 'rxjs';

import { OrderEventService } from '@/core/events/order-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures, notDone } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService } from '@/core/transactions/order-service';
import { Auth } from '@/core/user/auth';
import { DeliveryAssignment } from '@/delivery/delivery-assignment';
import { DeliveryOrderComponentService } from '@/delivery/delivery-order-component-service';
import { LocationService } from '@/location/location-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { ChatMessage, ChatRoomType } from '@/realtime/records';

import { lunchtime } from '../../../sandbox/running-orders';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ChatMenuEventService } from './chat-menu-event-service';
import { ChatPage } from './chat-page';
import { DeliveryOrderActions } from './delivery-order-actions';
import { MessageActions } from './message-actions';
import { MessageWindow } from './message-window';
import { OrderActions } from './order-actions';
import { Room } from './room';
import { RoomPictures } from './room-pictures';
import { RoomSending } from './room-sending';

describe('a room at lunchtime', () => {
  let city: LiveCity;
  let toasts: string[];
  const navigateRoot = vi.fn();
  const toast = (text: string) => Promise.resolve(toasts.push(text));
  const loading = () => Promise.resolve({ dismiss: () => {} });

  beforeAll(async () => {
    city = await openLiveCity();
    lunchtime(city.city, city);
  });
  afterAll(() => city.close());
  beforeEach(() => {
    toasts = [];
    navigateRoot.mockClear();
  });

  type Topic = { type: ChatRoomType; type_id: number };
  const topicOf = (roomId: string) => city.tree.get<Topic>(`chats/rooms/${roomId}`)!;

  /** Opens a room as this person, like the room's page does. A link may say that it is about something else. */
  async function enter(person: string, roomId: string, { type, type_id } = topicOf(roomId)) {
    await city.startPhone([
      provideIonicAngular(),
      ...[ChatPage, DeliveryOrderActions, MessageActions, MessageWindow, OrderActions, Room, RoomSending],
      {
        provide: AlertService,
        useValue: {
          confirm: (_question: string, yes: () => void) => yes(),
          decide: (_question: string, yes: () => void) => {
            yes();
            return { onDidDismiss: () => Promise.resolve({}) };
          },
          promptNumber: (_question: string, take: (answer: object) => void) => take({ price1: '16.000' }),
          text: (key: string) => key,
        },
      },
      { provide: LoadingService, useValue: { presentLoading: loading, presentCleanLoading: loading } },
      { provide: NavController, useValue: { navigateRoot } },
      {
        provide: ToastService,
        useValue: {
          successMiddleToast: toast,
          dangerTopToast: toast,
          warningTopToast: toast,
          warningMiddleToast: toast,
        },
      },
    ]);
    await city.signIn(person);
    const room = TestBed.inject(Room);
    TestBed.inject(MessageWindow).follow(roomId);
    await room.open(roomId, type, type_id, () => {
      if (type === 'orders') TestBed.inject(OrderActions).begin();
      else if (type === 'delivery_orders') TestBed.inject(DeliveryOrderActions).begin();
    });
    return { room, id: type_id, sending: TestBed.inject(RoomSending) };
  }

  const messages = (roomId: string) =>
    Object.values(city.tree.get<Record<string, ChatMessage>>(`chats/messages/${roomId}`)!);

  it('confirms a new order when the owner opens it, and tells the customer', async () => {
    const { id } = await enter('owner', 'room-new');
    await soon(() => expect(city.tree.get(`transaction/order_users/process/2/${id}/status`)).toBe(2));
    expect(messages('room-new').at(-1)).toMatchObject({ trx: 'orders', trx_status: 2, user_id: 3 });
    await soon(() => expect(toasts).toEqual(['주문상태가 변경되었습니다']));
    await enter('owner', 'room-new');
    await soon(() => expect(TestBed.inject(Room).order()?.status).toBe(2));
    expect(messages('room-new').filter(({ trx_status }) => Number(trx_status) === 2)).toHaveLength(1);
  });

  it('receives a job when the agency opens it', async () => {
    const { id } = await enter('agency', 'room-agency');
    await soon(() => expect(city.tree.get(`transaction/agency_delivery_orders/1/${id}/status`)).toBe('reception'));
    await soon(() => expect(messages('room-agency')).toHaveLength(2));
  });

  it('lets a deliverer give a job back, and leads them away', async () => {
    const { room } = await enter('agency', 'room-agency');
    await soon(() => expect(room.deliveryOrder()).toBeDefined());
    const jobs = TestBed.inject(DeliveryOrderComponentService);
    await jobs.updateDeliveryWorker(null, 5, { ...room.deliveryOrder()! }, () => {});
    const members = () => Object.keys(city.tree.get<object>('chats/users/room-agency')!).map(Number);
    expect(members()).toEqual([3, 5, 6]);

    const theirs = (await enter('worker', 'room-agency')).room;
    await soon(() => expect([theirs.deliveryOrder()?.worker_id, theirs.chatUsers().length]).toEqual([5, 3]));
    await TestBed.inject(DeliveryOrderActions).cancelWorkerDeliveryOrder();
    expect(messages('room-agency').at(-1)).toMatchObject({ user_id: 5, message: '배달 요청을 취소하였습니다' });
    expect([members(), city.tree.get('chats/activities/5/room-agency')]).toEqual([[3, 6], null]);
    await soon(() => expect(navigateRoot).toHaveBeenCalledWith('/order'));
  });

  it('finds that a deliverer has given a job back, although their app was closed before it could tell', async () => {
    const { room } = await enter('agency', 'room-agency');
    await soon(() => expect(room.deliveryOrder()).toBeDefined());
    const jobs = TestBed.inject(DeliveryOrderComponentService);
    await jobs.updateDeliveryWorker(null, 5, { ...room.deliveryOrder()! }, () => {});
    await enter('worker', 'room-agency');
    await firstValueFrom(TestBed.inject(DeliveryOrderService).updateDelivery(room.deliveryOrder()!, { worker_id: '' }));
    const theirs = (await enter('agency', 'room-agency')).room;
    await soon(() => expect(theirs.deliveryOrder()?.worker_id).toBe(5));
    await soon(() => expect(theirs.deliveryOrder()?.worker_id).toBeFalsy());
  });

  /** Gives an order to Hùng, who delivers for shop and agency. Resolves to the id of the delivery's room. */
  async function sendOut(by: 'shop' | 'agency'): Promise<string> {
    const { room, id } = await enter('owner', 'room-hand');
    await soon(() => expect(room.order()).toBeDefined());
    const to = by === 'shop' ? { type: by, workerId: 5 } : { type: by, agencyId: 1 };
    await TestBed.inject(DeliveryAssignment).updateDelivery({ ...room.order()! }, to);
    const { delivery_room_id } = city.tables.orders.get(id)!;
    if (by === 'shop') return delivery_room_id;
    const agencys = (await enter('agency', delivery_room_id)).room;
    await soon(() => expect(agencys.deliveryOrder()?.status).toBe('reception'));
    const jobs = TestBed.inject(DeliveryOrderComponentService);
    await jobs.updateDeliveryWorker(null, 5, { ...agencys.deliveryOrder()! }, () => {});
    return delivery_room_id;
  }
  /** The push that tells Hùng that he is off the order; its room is closed to him. */
  const off = (order: Id) => [5, { title: `#${order}`, message: '배달 담당에서 제외되었습니다' }];

  it.each(['owner', 'agency'])('tells the deliverer when the %s calls a job off', async (person) => {
    const jobRoom = await sendOut('agency');
    const { room } = await enter(person, jobRoom);
    await soon(() => expect(room.deliveryOrder()?.worker_id).toBe(5));
    const { order_id } = room.deliveryOrder()!;
    const rung = vi.spyOn(city.tables, 'push').mockClear();
    TestBed.inject(DeliveryOrderActions).cancelDeliveryOrder();
    await soon(() => expect(room.acting()).toBe(false));
    expect(rung.mock.calls.filter(([to]) => to === 5)).toEqual([off(order_id!)]);
  });

  it.each(['shop', 'agency'] as const)('takes the order from the %s’s deliverer before a courier comes', async (by) => {
    await sendOut(by);
    const { room, id } = await enter('owner', 'room-hand');
    await soon(() => expect(room.order()?.worker_id).toBe(5));
    const order = city.tables.orders.get(id)!;
    const rung = vi.spyOn(city.tables, 'push').mockClear();
    const orders = TestBed.inject(OrderService);
    const change = orders.changeShopDeliveryType;
    const ringing = () => rung.mock.calls.filter(([to]) => to === 5);
    const seen: unknown[] = [];
    vi.spyOn(orders, 'changeShopDeliveryType').mockImplementation((...how) => {
      const card = city.tree.get(`transaction/worker_orders/5/${id}`);
      seen.push([order.delivery_type, card, ringing().at(-1)]);
      return seen.length === 1 ? throwError(() => new Error('No couriers today')) : change(...how);
    });

    const callCourier = async () => {
      await TestBed.inject(OrderActions).confirmChangeShipLalamove();
      await soon(() => expect(room.acting()).toBe(false));
    };
    toasts = [];
    await callCourier();
    // The deliverer was taken off although no courier came: the shop reads both.
    expect(toasts).toEqual(['담당 기사를 배정을 취소 하였습니다', notDone]);
    await soon(() => expect([order.delivery_type, room.order()?.delivery_type]).toEqual(['', '']));
    await callCourier();
    expect([order.shop_delivery_type, order.delivery_type, order.ship_price]).toEqual(['lalamove', '', 16_000]);
    expect(vi.mocked(orders.changeShopDeliveryType).mock.lastCall).toMatchObject([
      id,
      { order: { ship_price: 16_000 } },
    ]);
    expect(seen).toEqual([1, 2].map(() => ['', null, off(id)]));
    expect(ringing()).toHaveLength(1);
  });

  it('shows the order in each room with those who were to bring it, one after the other', async () => {
    const rooms = [await sendOut('shop'), await sendOut('shop')];
    for (const person of ['owner', 'manager']) {
      for (const id of rooms) {
        const { room } = await enter(person, id);
        await soon(() => expect(room.order()?.room_id).toBe('room-hand'));
      }
    }
    expect(navigateRoot).not.toHaveBeenCalled();
  });

  it.each(['orders', 'delivery'] as const)(
    'shows no other order in a room, by a link to one of its %s',
    async (type) => {
      const { room } = await enter('owner', 'room-hand', { type, type_id: topicOf('room-way').type_id });
      await soon(() => expect(navigateRoot).toHaveBeenCalledWith('/order'));
      expect(room.order()).toBeUndefined();
    },
  );

  it('shows no order in a plain room, whatever its link says', async () => {
    const { room } = await enter('owner', 'room-hand', { type: 'normal', type_id: topicOf('room-way').type_id });
    await soon(() => expect(room.chatUsers()).not.toEqual([]));
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect([room.recordLoading(), room.orderDetails()]).toEqual([false, null]);
  });

  it('loads the texts about an order again when its total changes', async () => {
    const { room, id } = await enter('customer', 'room-way');
    await soon(() => expect([room.order()?.id, !!room.orderDetails()]).toEqual([id, true]));
    const before = room.orderDetails();
    city.tree.set(`transaction/orders/${id}/grand_total`, 99_000);
    await soon(() => expect(room.orderDetails()).not.toBe(before));
  });

  it('turns people away who have nothing to do with the order', async () => {
    const { room } = await enter('customer2', 'room-way');
    await soon(() => expect(navigateRoot).toHaveBeenCalledWith('/order'));
    expect([toasts, room.order(), room.recordLoading()]).toEqual([['권한이 없습니다'], undefined, true]);
  });

  it('leads nobody away whose sign-in has ended, since they are to sign in again', async () => {
    const { room } = await enter('customer', 'room-way');
    await soon(() => expect(room.order()).toBeDefined());
    await TestBed.inject(Auth).logoutStorage();
    await (await TestBed.inject(RealtimeDatabase).open()).signOut();
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(navigateRoot).not.toHaveBeenCalled();
  });

  it('shows no error to the deliverer who has completed the order', async () => {
    const { room, id } = await enter('worker', 'room-way');
    await soon(() => expect(room.order()?.worker_id).toBe(5));
    city.tree.update(`transaction/orders/${id}`, { status: 6, worker_id: null });
    await soon(() => expect(navigateRoot).toHaveBeenCalledWith('/order'));
    expect(toasts).toEqual([]);
    city.tree.update(`transaction/orders/${id}`, { status: 4, worker_id: 5 });
  });

  it('says so when there is no position to send, unless a failed request has said why', async () => {
    const { sending } = await enter('customer', 'room-way');
    const gaveUp = vi.spyOn(console, 'info').mockReturnValue();
    TestBed.inject(Failures).note('the server is down');
    const failed = throwError(() => new Error('No address', { cause: 'the server is down' }));
    const rough = of({ lat: 16.06, lng: 108.23, address: '', short_address: '401 Ngo Quyen' });
    vi.spyOn(TestBed.inject(LocationService), 'getPositionAndAddress')
      .mockReturnValueOnce(failed)
      .mockReturnValueOnce(rough);
    void sending.sendMyLocation();
    await soon(() => expect(gaveUp).toHaveBeenCalled());
    expect(toasts).toEqual([]);
    void sending.sendMyLocation();
    await soon(() => expect(toasts).toEqual(['위치정보가 없습니다']));
    void sending.sendMyLocation();
    await soon(() => expect(toasts).toHaveLength(2));
    gaveUp.mockRestore();
  });

  it('sends no position that comes once the room has stopped waiting for it', async () => {
    const { sending } = await enter('customer', 'room-way');
    const gaveUp = vi.spyOn(console, 'info').mockReturnValue();
    const position = new Subject<never>();
    vi.spyOn(TestBed.inject(LocationService), 'getPositionAndAddress').mockReturnValueOnce(position);
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    void sending.sendMyLocation();
    await vi.waitUntil(() => position.observed);
    vi.advanceTimersByTime(20_000);
    vi.useRealTimers();
    await soon(() => expect(toasts).toEqual(['위치정보가 없습니다']));
    expect(position.observed).toBe(false);
    gaveUp.mockRestore();
  });

  it("times the shop's first answer, and only that", async () => {
    const asked = await enter('customer', 'room-question');
    const replyTime = () => city.tree.get(`question/question_users/process/1/${asked.id}/reply_time`);
    await soon(() => expect(asked.room.question()).toBeDefined());
    await asked.sending.sendMessage('Hello?');
    await soon(() => expect(messages('room-question')).toHaveLength(2));

    const { room, sending } = await enter('owner', 'room-question');
    await soon(() => expect([room.question()?.id, room.chatUsers().length]).toEqual([asked.id, 2]));
    expect(replyTime()).toBeNull();
    await sending.sendMessage('Yes, for tomorrow');
    await soon(() => expect(replyTime()).toBeGreaterThan(600));
    const first = replyTime();
    await sending.sendMessage('How many?');
    await soon(() => expect(messages('room-question')).toHaveLength(4));
    expect(replyTime()).toBe(first);
  });

  it('warns an owner who suggests dealing outside Tovelo, and tells the operator once', async () => {
    const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
    city.tables.devices.set('desk', { ...device, token: 'desk', user_id: 7 });
    const told: string[] = [];
    city.tables.deliver = (token, push) => void (token === 'desk' && told.push(JSON.stringify(push)));
    const { room, sending } = await enter('owner', 'room-way');
    await soon(() => expect([room.order()?.id, room.inspectionWords().length > 0]).toEqual([expect.anything(), true]));
    room.inspectionWords.update((words) => ['', null, ...words]);

    await sending.sendMessage('Thank you');
    expect(sending.noteMessage()).toBe('');
    await sending.sendMessage('My Kakao  I D is ba, or za lo');
    expect(sending.noteMessage()).toContain('직거래');
    await soon(() => expect(told).toHaveLength(1));
    await soon(() => expect(messages('room-way').at(-1)?.message).toContain('Kakao'));
    expect(told).toHaveLength(1);
  });

  it('asks about a picture only once people can write, and nobody who is turned away', async () => {
    const picture = { uid: '1', name: 'a.jpg', status: 'complete', local_server_image_url: '/upload/a.jpg' } as const;
    const arrive = () => {
      const pictures = TestBed.inject(RoomPictures).of('room-way');
      pictures.set([picture]);
      TestBed.tick();
      return pictures;
    };
    await enter('customer2', 'room-way');
    const kept = arrive();
    await soon(() => expect(navigateRoot).toHaveBeenCalledWith('/order'));
    expect(kept()).toEqual([picture]);

    const { room } = await enter('customer', 'room-way');
    expect(room.chatUsers()).toEqual([]);
    arrive();
    await soon(() => expect(messages('room-way').at(-1)?.image_url).toBe(picture.local_server_image_url));
    expect(messages('room-way').filter(({ message }) => message.includes('입장'))).toEqual([]);
  });

  it('makes a manager a member with their first message', async () => {
    const { room, sending } = await enter('manager', 'room-pot');
    await soon(() => expect([room.chatUsers().length, !!room.order()]).toEqual([2, true]));
    await sending.sendMessage('Can I help?');
    await soon(() => expect(messages('room-pot').at(-1)?.message).toBe('Can I help?'));
    expect(messages('room-pot').at(-2)).toMatchObject({ type: 'noti', message: 'Alex Tan 님이 입장하였습니다' });
    expect(city.tree.get('chats/users/room-pot/7/name')).toBe('Alex Tan');
  });

  it('saves the cooking time that was asked for, and sends the customer a push', async () => {
    const device = { platform: '', user_agent: '', app_version: '', disabled_push: false, created_at: '' };
    city.tables.devices.set('pocket', { ...device, token: 'pocket', user_id: 2 });
    const rung: string[] = [];
    city.tables.deliver = (token, push) => void (token === 'pocket' && rung.push(JSON.stringify(push)));
    const { room, id } = await enter('owner', 'room-new');
    await soon(() => expect(room.order()?.status).toBe(2));
    const answer = { data: { cookingMinute: 35 }, role: 'changed' };
    const methods = { present: () => Promise.resolve(), onWillDismiss: () => Promise.resolve(answer) };
    const sheet = Object.assign(document.createElement('div'), methods);
    vi.spyOn(TestBed.inject(ModalController), 'create').mockResolvedValue(sheet as unknown as HTMLIonModalElement);
    await TestBed.inject(OrderActions).changeCookingStatus(3);
    const copy = () => city.tree.get(`transaction/order_users/process/2/${id}`);
    await soon(() => expect(copy()).toMatchObject({ status: 3, cooking_minute: 35 }));
    await soon(() => expect(rung.join()).toContain(`/chats/room-new/orders/${id}`));
  });

  it('sends the place that somebody has chosen, not where they are', async () => {
    const { room, sending } = await enter('customer', 'room-way');
    await soon(() => expect(room.chatUsers().length).toBeGreaterThan(1));
    await sending.sendAddress({ lat: 16.06, lng: 108.246, address: '99 Võ Nguyên Giáp', address_detail: 'Gate 2' });
    await soon(() =>
      expect(messages('room-way').at(-1)).toMatchObject({
        message: 'Gate 2 99 Võ Nguyên Giáp',
        location: { lat: 16.06, lng: 108.246 },
      }),
    );
  });

  it.each<[string, object]>([
    ['a time that can’t be', { timestamp: 1e18 }],
    ['a time to come', { timestamp: Date.now() + 1e10 }],
    ['no time', { timestamp: null }],
    ['no id', { id: null }],
  ])('shows all that was said beside a message to which somebody has given %s', async (_, theirs) => {
    const now = Date.now();
    const said = Array.from({ length: 60 }, (_, i) => {
      const id = `m${i + 10}`;
      return [id, { id, user_id: 1, message: id, timestamp: now - 1000 * (60 - i), ...(i === 35 && theirs) }];
    });
    city.tree.update('chats', { 'users/long/1/id': 1, 'messages/long': Object.fromEntries(said) });
    await city.startPhone([MessageWindow]);
    await city.signIn('customer');
    const window = TestBed.inject(MessageWindow);
    window.follow('long');
    await soon(() => {
      void window.older();
      expect(window.ended()).toBe(true);
    });
    const shown = window.messages();
    expect(shown.map(({ id }) => id).toSorted()).toEqual(said.map(([id]) => id));
    expect(shown.every(({ timestamp }) => Number(timestamp) <= now)).toBe(true);
  });

  it('marks nothing as read once it is left', async () => {
    await enter('customer', 'room-way');
    const page = createEnvironmentInjector([Room], TestBed.inject(EnvironmentInjector));
    await page.get(Room).open('room-pot', undefined, undefined, () => {});
    await soon(() => expect(city.tree.get('chats/activities/1/room-pot/no_seen_count')).toBe(0));
    page.destroy();
    city.tree.update('', {
      'chats/activities/1/room-pot/no_seen_count': 1,
      'chats/messages_seens/room-pot/late': { id: 'late', no_seen_user_ids: { 1: true } },
    });
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(city.tree.get('chats/activities/1/room-pot/no_seen_count')).toBe(1);
    expect(city.tree.get('chats/messages_seens/room-pot/late/no_seen_user_ids/1')).toBe(true);
  });

  it('leaves unread what comes behind other windows, so that the other devices of its person show it', async () => {
    await enter('owner', 'room-way');
    const unread = () => city.tree.get('chats/activities/3/room-way/no_seen_count');
    await soon(() => expect(unread()).toBe(0));
    const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    city.tree.update('', {
      'chats/activities/3/room-way/no_seen_count': 1,
      'chats/messages_seens/room-way/gate': { id: 'gate', no_seen_user_ids: { 3: true } },
    });
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(unread()).toBe(1);
    // A new release loads the page again, and still nobody looks.
    await enter('owner', 'room-way');
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(unread()).toBe(1);
    hidden.mockRestore();
    document.dispatchEvent(new Event('visibilitychange'));
    await soon(() => expect(unread()).toBe(0));
  });

  it('marks nothing as read and never navigates under another page, and catches up on return', async () => {
    const { room, id } = await enter('worker', 'room-way');
    const unread = () => [
      city.tree.get('chats/activities/5/room-way/no_seen_count'),
      city.tree.get('chats/messages_seens/room-way/late/no_seen_user_ids/5'),
    ];
    await soon(() => expect([room.order()?.worker_id, unread()]).toEqual([5, [0, null]]));
    const menu: unknown[] = [];
    TestBed.inject(ChatMenuEventService)
      .getChatUsersObservable()
      .subscribe((users) => menu.push(users.length));
    TestBed.inject(OrderEventService)
      .getSelectOrderObservable()
      .subscribe(({ status }) => menu.push(`status ${status}`));

    room.show(false);
    city.tree.update('', {
      'chats/activities/5/room-way/no_seen_count': 1,
      'chats/messages_seens/room-way/late': { id: 'late', no_seen_user_ids: { 5: true } },
      'chats/users/room-way/7': { id: 7, name: 'Alex Tan' },
      [`transaction/orders/${id}/status`]: 5,
    });
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect([unread(), menu]).toEqual([[1, true], []]);
    room.show(true);
    await soon(() => expect(unread()).toEqual([0, null]));
    expect(menu.slice(-2)).toEqual([4, 'status 5']);

    room.show(false);
    city.tree.update(`transaction/orders/${id}`, { status: 6, worker_id: null });
    await new Promise((resolve) => setTimeout(resolve, 300));
    expect(navigateRoot).not.toHaveBeenCalled();
    room.show(true);
    expect(navigateRoot).toHaveBeenCalledWith('/order');
    city.tree.update('', {
      'chats/users/room-way/7': null,
      [`transaction/orders/${id}/status`]: 4,
      [`transaction/orders/${id}/worker_id`]: 5,
    });
  });

  it("shows the customer's note as the shop has just changed it", async () => {
    const { room } = await enter('owner', 'room-way');
    await soon(() => expect(room.shopCustomer()?.memo).toMatch(/./));
    room.show(false);
    city.tables.customerNotes.change(city.tables.customerNotes.get(1)!, { memo: 'Rings twice' });
    room.show(true);
    await soon(() => expect(room.shopCustomer()?.memo).toBe('Rings twice'));
  });

  it('shows a job as called off when its shop does so while the agency goes on with it', async () => {
    const { room, id } = await enter('agency', await sendOut('agency'));
    await soon(() => expect(room.deliveryOrder()?.status).toBe('reception'));
    const { jobs } = city.tables;
    const change = jobs.change.bind(jobs);
    vi.spyOn(jobs, 'change').mockImplementationOnce((job, fields) => {
      queueMicrotask(() => {
        change(job, { status: 'canceled' });
        city.tree.update(`transaction/delivery_orders/${id}`, { status: 'canceled' });
      });
      return change(job, fields);
    });
    await TestBed.inject(DeliveryOrderActions).deliveryOrderChangeStatus('processing');
    expect([room.deliveryOrder()?.status, toasts.at(-1)]).toEqual([
      'canceled',
      '그동안 다른 사람도 같은 항목을 변경했습니다',
    ]);
  });

  it('says so when somebody else ended the order in the same moment', async () => {
    const { room, id } = await enter('owner', 'room-way');
    await soon(() => expect(room.order()?.status).toBe(4));
    const { orders } = city.tables;
    const change = orders.change.bind(orders);
    vi.spyOn(orders, 'change').mockImplementationOnce((order, fields) => {
      queueMicrotask(() => {
        change(order, { status: 0 });
        city.tree.update(`transaction/orders/${id}`, { status: 0 });
      });
      return change(order, fields);
    });
    await TestBed.inject(OrderActions).changeOrderStatus(5);
    expect(toasts).toEqual(['그동안 다른 사람도 같은 항목을 변경했습니다']);
  });
});
