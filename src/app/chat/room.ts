import { DestroyRef, Injectable, Signal, computed, inject, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  BehaviorSubject,
  Observable,
  Subscription,
  catchError,
  combineLatest,
  distinctUntilChanged,
  filter,
  first,
  firstValueFrom,
  from,
  fromEvent,
  map,
  startWith,
  switchMap,
} from 'rxjs';

import { OrderEventService } from '@/core/events/order-event-service';
import { Id, Locale } from '@/core/records/common';
import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { ShopCustomer } from '@/core/records/shop-customer';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { ActivityRealtimeService } from '@/realtime/activity-realtime-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ConnectService } from '@/realtime/connect-service';
import { DeliveryOrderRealtimeService } from '@/realtime/delivery-order-realtime-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { QuestionRealtimeService } from '@/realtime/question-realtime-service';
import { isRefusal } from '@/realtime/realtime-database';
import {
  ChatMessageSeen,
  ChatRoomType,
  ChatUser,
  ConnectionStatus,
  RealtimeDeliveryOrder,
  RealtimeOrder,
  RealtimeQuestion,
  WorkerLocation,
} from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { busy } from '@/shared/once/busy';
import { ChatUtil } from '@/shared/rights/chat-util';
import { firstOf } from '@/shared/text/item-names';

import { ChatMenuEventService } from './chat-menu-event-service';
import { ChatTransactionPageService, OrderDetails } from './chat-transaction-page-service';
import { DeliveryOrderEventService } from './delivery-order-event-service';
import { InspectionWordService } from './inspection-word-service';
import { QuestionEventService } from './question-event-service';

/** How a room follows its order, question or agency's job. */
interface Kind<T> {
  changes: (id: Id) => Observable<T | null>;
  canRead: (record: T | null) => Promise<boolean>;
  title: (record: T) => Promise<string>;
  seen: (record: T) => Promise<void>;
  publish: (record: T) => void;
  hold: (record: T) => void;
}

const warn = (what: string) => (error: unknown) => console.warn(what, error);

/** One open conversation: who is in it, what it is about, and how far everybody has read. Ends with its page. */
@Injectable()
export class Room {
  private readonly activityRealtimeService = inject(ActivityRealtimeService);
  private readonly chatMenuEventService = inject(ChatMenuEventService);
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatTransactionPageService = inject(ChatTransactionPageService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly connectService = inject(ConnectService);
  private readonly deliveryOrderEventService = inject(DeliveryOrderEventService);
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly inspectionWordService = inject(InspectionWordService);
  private readonly messageRealtimeService = inject(MessageRealtimeService);
  private readonly orderEventService = inject(OrderEventService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly questionEventService = inject(QuestionEventService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);

  private readonly listeners = new Subscription();
  private workerListener = new Subscription();
  private transactionPage = new Subscription();
  private followedWorker: Id | null = null;
  private terms?: string;
  private publishRecord = () => {};
  private readonly shown = new BehaviorSubject(true);
  private readonly behind = fromEvent(document, 'visibilitychange').pipe(
    startWith(null),
    map(() => document.hidden),
  );
  /** Emits when people leave for another page. */
  readonly left = this.shown.pipe(first((isShown) => !isShown));

  roomId = '';
  type?: ChatRoomType;
  typeId?: Id;

  readonly currentUser = signal<User | null>(null);
  readonly locale = signal<Locale>('ko');
  readonly chatUsers = signal<ChatUser[]>([]);
  readonly chatMessagesSeens = signal<ChatMessageSeen[]>([]);

  readonly order = signal<Order | undefined>(undefined);
  readonly question = signal<Question | undefined>(undefined);
  readonly deliveryOrder = signal<DeliveryOrder | undefined>(undefined);
  readonly shop: Signal<Partial<Shop> | undefined> = computed(
    () => (this.order() ?? this.question() ?? this.deliveryOrder())?.shop,
  );
  readonly worker = signal<WorkerLocation | null>(null);
  readonly ownerStatus = signal<ConnectionStatus | null>(null);

  /** Somebody else is in the room, and the connection is up. */
  readonly canWrite = computed(() => this.chatUsers().length > 1 && !this.connectService.disconnectRealtime());

  readonly orderDetails = signal<OrderDetails | null>(null);
  readonly shopCustomer = signal<ShopCustomer | null>(null);
  readonly inspectionWords = signal<(string | null)[]>([]);

  /** The record is loading: nothing shows before it is clear that the person may read here. */
  readonly recordLoading = signal(false);
  /** One action at a time: while it runs, no bar offers another. */
  readonly acting = busy({ overlay: true });

  private readonly recordTitle = signal('');
  /** What the room is about, or else who is in it. */
  readonly chatTitle = computed(() => this.recordTitle() || this.names());

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      this.listeners.unsubscribe();
      this.workerListener.unsubscribe();
    });
  }

  private names(): string {
    const users = this.chatUsers();
    const names = firstOf(users[0]?.name, users.length, this.translate);
    return users.length > 1 && this.locale() === 'ko' ? `${names}명` : names;
  }

  /** `begun` is called once, with the first state of the record that the person may read. */
  async open(roomId: string, type: ChatRoomType | undefined, typeId: Id | undefined, begun: () => void): Promise<void> {
    // A plain room is about nothing, whatever its link says.
    if (type === 'normal') typeId = undefined;
    this.roomId = roomId;
    this.type = type;
    this.typeId = typeId;
    this.recordLoading.set(!!type && !!typeId);
    const [user, locale] = await Promise.all([this.userService.getCurrentUser(), this.userService.getLocale()]);
    this.currentUser.set(user);
    this.locale.set(locale);
    if (this.listeners.closed) return;

    this.listeners.add(
      this.whileShown(this.chatRealtimeService.getChatUsers(roomId)).subscribe({
        next: (users) => {
          this.chatUsers.set(users);
          this.chatMenuEventService.publishChatUsers(users);
          this.clearUnread();
        },
        error: warn('members of a room'),
      }),
    );
    this.listeners.add(
      this.whileShown(this.chatRealtimeService.getChatMessagesSeens(roomId)).subscribe({
        next: (seens) => this.read(seens),
        error: warn('read marks'),
      }),
    );
    if (type && typeId) {
      this.loadTransactionPage();
      this.loadInspectionWords();
      this.follow(type, typeId, begun);
    }
    this.announce();
  }

  get isShown(): boolean {
    return this.shown.value;
  }

  /**
   * Under another page the room marks nothing as read, publishes nothing and never navigates. Back on screen it catches
   * up.
   */
  show(isShown: boolean): void {
    if (isShown === this.isShown) return;
    this.shown.next(isShown);
    this.announce();
    if (!this.isShown) this.transactionPage.unsubscribe();
    else if (this.type && this.typeId) this.loadTransactionPage();
  }

  /**
   * Emits the newest value, and only while the room is on screen. Behind other windows nobody reads it, and the person's
   * other devices would no longer show that something waits.
   */
  private whileShown = <T>(source: Observable<T>): Observable<T> =>
    combineLatest([source, this.shown, this.behind]).pipe(
      filter(([, isShown, isBehind]) => isShown && !isBehind),
      map(([newest]) => newest),
      distinctUntilChanged(),
    );

  /** Tells the side menu about this room, if it is the one on screen. */
  private announce(): void {
    if (!this.currentUser() || !this.isShown) return;
    this.chatMenuEventService.publishRoomId(this.roomId);
    this.chatMenuEventService.publishChatUsers(this.chatUsers());
    this.publishRecord();
  }

  get reference() {
    return { type: this.type ?? ('normal' as const), type_id: this.typeId };
  }

  /** What the backend has written about the order, and what the shop knows of its customer. */
  loadTransactionPage(): void {
    this.transactionPage.unsubscribe();
    this.transactionPage = this.chatTransactionPageService
      .getIndex(this.type!, this.typeId!)
      .pipe(this.connectService.untilAnswered({ orRefused: true }))
      .subscribe({
        next: ({ order, shop_customer }) => {
          this.orderDetails.set(order);
          this.shopCustomer.set(shop_customer);
        },
        error: () => {},
      });
    this.listeners.add(this.transactionPage);
  }

  private loadInspectionWords(): void {
    const room = { type: this.type ?? '', type_id: this.typeId ?? '', room_id: this.roomId };
    this.listeners.add(
      this.inspectionWordService
        .getInspectionWordsAll(room)
        .subscribe({ next: (words) => this.inspectionWords.set(words ?? []), error: () => {} }),
    );
  }

  private read(seens: ChatMessageSeen[]): void {
    this.chatMessagesSeens.set(seens);
    this.messageRealtimeService.updateMyNoSeenMessages(this.roomId, seens).catch(warn('read marks'));
    this.clearUnread();
  }

  private clearUnread(): void {
    if (!this.chatUsers().some(({ id }) => sameId(id, this.currentUser()?.id))) return;
    this.activityRealtimeService.updateMyActivityNoSeenCount(this.roomId).catch(warn('unread count'));
  }

  private follow(type: ChatRoomType, id: Id, begun: () => void): void {
    if (type === 'questions') this.followRecord(this.questions, id, begun);
    else if (type === 'delivery_orders') this.followRecord(this.deliveryOrders, id, begun);
    else if (type === 'orders' || type === 'delivery') this.followRecord(this.orders, id, begun);
    else this.recordLoading.set(false);
  }

  private followRecord<T extends object>(kind: Kind<T>, id: Id, begun: () => void): void {
    let isFirst = true;
    // People who may no longer read, for example after handing the order on, are led away without an error.
    const turnAway = () => {
      this.listeners.unsubscribe();
      this.shown.next(false);
      void (isFirst ? this.chatUtil.authError() : this.chatUtil.gotoOrders());
    };
    // `switchMap` drops the check of an older state, so it never replaces a newer one.
    const states = kind.changes(id).pipe(
      catchError((error: unknown) => {
        if (!isRefusal(error)) throw error;
        // Whose sign-in has ended is refused, too, and already on their way to sign in again.
        return from(this.userService.getCurrentUser()).pipe(
          filter((user) => !!user),
          map(() => null),
        );
      }),
      switchMap(async (record) => ({
        record,
        canRead: (await kind.canRead(record)) && (await this.isAbout(record)),
        title: record && (await kind.title(record)),
      })),
    );
    this.listeners.add(
      this.whileShown(states).subscribe({
        next: ({ record, canRead, title }) => {
          if (!canRead) return turnAway();
          this.recordLoading.set(false);
          if (!record) return;
          kind.hold(record);
          this.recordTitle.set(title ?? '');
          kind.seen(record).catch(warn('unread count'));
          this.publishRecord = () => kind.publish(record);
          this.publishRecord();
          if (!isFirst) return;
          isFirst = false;
          begun();
          this.followOwner();
        },
        error: (error: unknown) => {
          this.recordLoading.set(false);
          console.warn('what a room is about', error);
        },
      }),
    );
  }

  /** Links may name any room and any order: people would read about the one, and change the other. */
  private async isAbout(record: Partial<RealtimeOrder> | null): Promise<boolean> {
    const { room_id, delivery_room_id, shop, worker_id } = record ?? {};
    if (this.type !== 'delivery') return !room_id || room_id === this.roomId;
    // An order has several rooms with those who bring it, one after the other, and names only the last. Its shop's owner
    // and its deliverer, who talk there, have each in their lists.
    const me = this.currentUser()!.id!;
    if (delivery_room_id === this.roomId || ![shop?.user_id, worker_id].some((id) => sameId(id, me))) return true;
    const rooms = await firstValueFrom(this.chatRealtimeService.getChatActivities(me));
    const room = rooms.find(({ id }) => id === this.roomId);
    return room?.room_type === 'delivery' && sameId(room.room_type_id, this.typeId);
  }

  private readonly orders: Kind<RealtimeOrder> = {
    changes: (id) => this.orderRealtimeService.getOrder(id),
    canRead: (order) => this.chatUtil.canOrderReadAnd(order),
    title: (order) => this.chatUtil.orderChatTitleAnd(order),
    seen: (order) => this.activityRealtimeService.updateOrderActivityNoSeenCount(order),
    publish: (order) => this.orderEventService.publishSelectOrder(order as Order),
    hold: (order) => {
      this.order.set(order as Order);
      // The backend's texts name total and date: loaded again when these change.
      const terms = [order.grand_total, order.reservation_date].join();
      if (this.terms !== undefined && this.terms !== terms) this.loadTransactionPage();
      this.terms = terms;
      this.followWorker(order.worker_id);
    },
  };

  private readonly questions: Kind<RealtimeQuestion> = {
    changes: (id) => this.questionRealtimeService.getQuestion(id),
    canRead: (question) => this.chatUtil.canQuestionReadAnd(question),
    title: (question) => this.chatUtil.questionChatTitleAnd(question),
    seen: (question) => this.activityRealtimeService.updateQuestionActivityNoSeenCount(question),
    publish: (question) => this.questionEventService.publishSelectQuestion(question),
    hold: (question) => this.question.set(question as Question),
  };

  private readonly deliveryOrders: Kind<RealtimeDeliveryOrder> = {
    changes: (id) => this.deliveryOrderRealtimeService.getDeliveryOrder(id),
    canRead: (job) => this.chatUtil.canDeliveryOrderReadAnd(job),
    title: (job) => this.chatUtil.deliveryOrderTitleAnd(job),
    seen: (job) => this.activityRealtimeService.updateDeliveryOrderActivityNoSeenCount(job),
    publish: (job) => this.deliveryOrderEventService.publishSelectDeliveryOrder(job),
    hold: (job) => {
      this.deliveryOrder.set(job as DeliveryOrder);
      this.followWorker(job.worker_id);
    },
  };

  private followWorker(id: Id | null | undefined): void {
    if ((id || null) === this.followedWorker) return;
    this.followedWorker = id || null;
    this.workerListener.unsubscribe();
    this.worker.set(null);
    if (!id) return;
    this.workerListener = this.workerRealtimeService
      .getWorkerLocation(id)
      .subscribe({ next: (position) => this.worker.set(position), error: warn('position') });
  }

  private followOwner(): void {
    const owner = this.chatUtil.ownerId(this.order(), this.question());
    if (!owner) return;
    this.listeners.add(
      this.connectService
        .getUserConnectionStatusObservable(owner)
        .subscribe({ next: (status) => this.ownerStatus.set(status), error: warn('presence') }),
    );
  }
}
