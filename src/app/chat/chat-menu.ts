import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonMenu } from '@ionic/angular/ion-menu';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonSplitPane } from '@ionic/angular/ion-split-pane';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { MenuController } from '@ionic/angular/menu-controller';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chevronDownOutline, exitOutline } from 'ionicons/icons';

import { OrderEventService } from '@/core/events/order-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { internationalNumber } from '@/core/format/telephone';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { DeliveryOrder, Order, Question } from '@/core/records/order';
import { orderStatus } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { User } from '@/core/records/user';
import { ChatStorage } from '@/core/storage/chat-storage';
import { UserService } from '@/core/user/user-service';
import { OrderSummary } from '@/orders/info/order-summary';
import { OrderLinks } from '@/orders/order-links';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { ConnectService } from '@/realtime/connect-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { ChatUser, OrderChatActivity } from '@/realtime/records';
import { openComplaintSaveModal } from '@/reviews/open-complaint-save-modal';
import { busy } from '@/shared/once/busy';
import { justMoved } from '@/shared/once/just-moved';
import { ChatUtil } from '@/shared/rights/chat-util';
import { DeliveryOrderStatusTextPipe } from '@/shared/status/delivery-order-status-text';
import { OrderStatusLabelPipe } from '@/shared/status/labels';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

import { ChatMenuEventService } from './chat-menu-event-service';
import { DeliveryOrderEventService } from './delivery-order-event-service';
import { QuestionEventService } from './question-event-service';
import { RoomMemory } from './room-memory';

type Kind = 'orders' | 'questions' | 'delivery_orders';

/** One of the rooms to which the menu leads. */
interface Entry {
  id?: Order['id'];
  path: string;
  isCurrent: boolean;
  isNew: boolean;
  status: string;
  text: string;
  last: string;
  about: string;
  unread: number;
}

/** The pages of a conversation, with the side menu beside them: members, order and other open rooms. */
@Component({
  selector: 'app-chat-menu',
  imports: [
    DecimalPipe,
    Icon,
    IonContent,
    IonHeader,
    IonMenu,
    IonRouterOutlet,
    IonSpinner,
    IonSplitPane,
    IonTitle,
    IonToolbar,
    OrderSummary,
    TranslatePipe,
  ],
  providers: [DeliveryOrderStatusTextPipe, OrderStatusLabelPipe, ReplaceHtmlTagsPipe],
  templateUrl: './chat-menu.html',
  styleUrl: './chat-menu.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMenu {
  private readonly alertService = inject(AlertService);
  private readonly chatMenuEventService = inject(ChatMenuEventService);
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatStorage = inject(ChatStorage);
  private readonly chatSyncService = inject(ChatSyncService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly connectService = inject(ConnectService);
  private readonly jobStatus = inject(DeliveryOrderStatusTextPipe);
  private readonly memory = inject(RoomMemory);
  private readonly menus = inject(MenuController);
  private readonly modals = inject(ModalController);
  private readonly nav = inject(NavController);
  private readonly orderLinks = inject(OrderLinks);
  private readonly orderStatus = inject(OrderStatusLabelPipe);
  private readonly orderSyncService = inject(OrderSyncService);
  private readonly phrases = inject(TranslateMessagePipe);
  private readonly plain = inject(ReplaceHtmlTagsPipe);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  protected readonly icons = { callOutline, chevronDownOutline, exitOutline };

  private readonly currentUser = signal<User | null>(null);
  private readonly chatUsers = signal<ChatUser[]>([]);
  private readonly current = signal<{ order?: Order; question?: Question; deliveryOrder?: DeliveryOrder }>({});
  private readonly currentRoomId = signal('');
  private readonly startsInRoom = !!inject(ActivatedRoute).snapshot.firstChild?.data['isRoom'];
  /** False when an order's map or details were opened from elsewhere than its room. */
  protected readonly hasRoom = computed(() => this.startsInRoom || !!this.currentRoomId());

  protected readonly title = computed(() => {
    const { order, question, deliveryOrder } = this.current();
    return order ? `${order.order_label ?? ''}주문` : question ? '문의' : deliveryOrder ? '대행사 주문' : '';
  });

  protected readonly members = computed(() => {
    const { order, question, deliveryOrder } = this.current();
    return this.chatUsers().map((user) => ({
      user,
      isMe: sameId(user.id, this.currentUser()?.id),
      level: this.chatUtil.userLevelName(user.level),
      position: this.chatUtil.chatUserPosition(user, order, question, deliveryOrder),
    }));
  });

  /** The open rooms of the person's own shops and agencies. */
  protected readonly lists = computed(() => {
    const { order, question, deliveryOrder } = this.current();
    const entry = (
      kind: Kind,
      record: { id?: Order['id']; room_id?: string; chatActivity?: OrderChatActivity },
      current: { id?: Order['id'] } | undefined,
      rest: Pick<Entry, 'isNew' | 'status' | 'text'> & { about: unknown[] },
    ): Entry => ({
      ...rest,
      id: record.id,
      path: `/chats/${record.room_id}/${kind}/${record.id}`,
      isCurrent: sameId(record.id, current?.id),
      last: this.plain.transform(this.phrases.transform(record.chatActivity?.last_message)),
      about: rest.about.filter(Boolean).join(' | '),
      unread: Number(record.chatActivity?.no_seen_count ?? 0),
    });
    return [
      {
        title: '주문',
        isOpen: true,
        entries: this.orderSyncService.ownerOrders().map((one) =>
          entry('orders', one, order, {
            isNew: Number(one.status) === orderStatus.received,
            status: this.orderStatus.transform(one.status, one.status_options),
            text: this.plain.transform(this.orderSyncService.orderItemName(one)),
            about: [one.display_id, one.ship?.buyer_name, one.created_at],
          }),
        ),
      },
      {
        title: '문의',
        isOpen: false,
        entries: this.orderSyncService.ownerQuestions().map((one) =>
          entry('questions', one, question, {
            isNew: !one.reply_time,
            status: '문의접수',
            text: one.comment ?? '',
            about: [one.display_id, one.buyer?.name, one.created_at],
          }),
        ),
      },
      {
        title: '대행사 주문',
        isOpen: false,
        entries: this.orderSyncService.agencyDeliveryOrders().map((one) =>
          entry('delivery_orders', one, deliveryOrder, {
            isNew: one.status === 'pending',
            status: this.jobStatus.transform(one.status),
            text: [one.shop?.name, one.order?.ship?.buyer?.name].filter(Boolean).join(' > '),
            about: [one.id, one.created_at],
          }),
        ),
      },
    ].filter(({ entries }) => entries.length);
  });

  /** True for a moment after a new order has moved the rows: a tap meant for another one would open it. */
  protected readonly isMoving = justMoved(() => [
    ...this.chatUsers().map(({ id }) => id),
    this.current().order?.id,
    ...this.lists().flatMap(({ entries }) => entries.map(({ path }) => path)),
  ]);

  constructor() {
    void inject(UserService)
      .getCurrentUser()
      .then((user) => this.currentUser.set(user));
    // The room publishes its data only once, so the menu listens before it opens.
    const events = this.chatMenuEventService;
    events
      .getRoomIdObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((id) => {
        // Forgets what the last room was about.
        if (id !== this.currentRoomId()) this.current.set({});
        this.currentRoomId.set(id);
      });
    events
      .getChatUsersObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((users) => this.chatUsers.set(users));
    inject(OrderEventService)
      .getSelectOrderObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((order) => this.current.set({ order }));
    inject(QuestionEventService)
      .getSelectQuestionObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((question) => this.current.set({ question: question as Question }));
    inject(DeliveryOrderEventService)
      .getSelectDeliveryOrderObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((job) => this.current.set({ deliveryOrder: job as DeliveryOrder }));
  }

  protected readonly order = computed(() => this.current().order);
  private readonly leaving = busy({ overlay: 'clean' });

  protected async gotoOrderDetail(order: Order): Promise<void> {
    await this.menus.close('chat-menu');
    this.orderLinks.details(order);
  }

  protected didOpen = () => this.chatMenuEventService.publishDidOpen(true);
  protected didClose = () => this.chatMenuEventService.publishDidClose(true);

  protected call(user: ChatUser): void {
    if (sameId(user.id, this.currentUser()?.id) || !user.telephone) return;
    void this.soundService.playSelection();
    location.assign(`tel:${internationalNumber(user)}`);
  }

  protected async complaint(complaint_user_id: Id): Promise<void> {
    await this.menus.close('chat-menu');
    const { order, question, deliveryOrder } = this.current();
    const shop_id = (order ?? question ?? deliveryOrder)?.shop_id;
    const { data } = await openComplaintSaveModal(this.modals, { complaint_user_id, shop_id });
    if (data && data.state !== 'close') void this.toastService.successMiddleToast('신고 내용이 접수되었습니다');
  }

  protected async goto({ path }: Entry): Promise<void> {
    void this.menus.close('chat-menu');
    if (this.connectService.disconnectRealtime()) await this.toastService.networkToast();
    else await this.nav.navigateRoot(path);
  }

  protected async outChat(): Promise<void> {
    if (!this.orderSyncService.valid(this.currentRoomId())) return;
    void this.soundService.playSelection();
    await this.alertService.confirm('채팅방을 나가시겠습니까?', () => void this.leave(this.currentRoomId()));
  }

  private async leave(roomId: string): Promise<void> {
    try {
      await this.leaving.run(() => this.chatRealtimeService.outChatMe(roomId));
    } catch {
      // The user has seen the error, and the room stays.
      return;
    }
    this.memory.forget(roomId);
    await this.chatStorage.deleteChatMessages(roomId);
    this.chatSyncService.chatActivities.update((rooms) => rooms.filter(({ id }) => id !== roomId));
    await this.chatStorage.setChatActivitiesCache(this.chatSyncService.chatActivities());
    if (!this.leaving.isLeft()) await this.nav.navigateBack('/order');
  }
}
