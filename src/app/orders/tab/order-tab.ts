import {
  ChangeDetectionStrategy,
  Component,
  Injector,
  afterNextRender,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, closeOutline, refreshOutline } from 'ionicons/icons';
import { Observable, filter, from } from 'rxjs';

import { ChatEvent } from '@/core/events/chat-event';
import { LocationEventService } from '@/core/events/location-event-service';
import { LoginEventService } from '@/core/events/login-event-service';
import { OrderEventService } from '@/core/events/order-event-service';
import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { ConnectService } from '@/realtime/connect-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { RealtimeQuestion } from '@/realtime/records';
import { openOrderReview } from '@/reviews/open-order-review';
import { CardList } from '@/shared/lists/card-list';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { MoreRows } from '@/shared/lists/more-rows';
import { portions } from '@/shared/lists/portions';
import { busy } from '@/shared/once/busy';
import { justMoved } from '@/shared/once/just-moved';
import { pageTop } from '@/shared/once/page-top';
import { RequireLogin } from '@/shared/page/require-login';

import { AgencyOrderItem } from '../cards/agency-order-item';
import { ChatItem } from '../cards/chat-item';
import { HeaderTitle } from '../cards/header-title';
import { LiveOrder } from '../cards/live-order';
import { OwnerOrderItem } from '../cards/owner-order-item';
import { OwnerQuestionItem, UserProcessQuestionItem } from '../cards/question-items';
import { UserCompleteOrderItem } from '../cards/user-complete-order-item';
import { UserProcessOrderItem } from '../cards/user-process-order-item';
import { OrderLinks } from '../order-links';
import { BusinessMenu } from './business-menu';
import { StaleRooms } from './stale-rooms';

const segments = ['orders', 'questions', 'chats'] as const;
type Segment = (typeof segments)[number];

const ids = (...lists: (readonly { id?: Id }[])[]) => lists.flatMap((rows) => rows.map(({ id }) => id));

/** Running orders, questions and rooms. Which lists have entries depends on the user's roles. */
@Component({
  selector: 'app-order',
  imports: [
    AgencyOrderItem,
    BusinessMenu,
    CardList,
    ChatItem,
    Empty,
    HeaderTitle,
    Icon,
    IonContent,
    IonHeader,
    IonSpinner,
    IonToolbar,
    ListSkeleton,
    MoreRows,
    OwnerOrderItem,
    OwnerQuestionItem,
    RequireLogin,
    TranslatePipe,
    UserCompleteOrderItem,
    UserProcessOrderItem,
    UserProcessQuestionItem,
  ],
  templateUrl: './order-tab.html',
  styleUrl: './order-tab.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderTab {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly chatSyncService = inject(ChatSyncService);
  private readonly connectService = inject(ConnectService);
  private readonly injector = inject(Injector);
  private readonly links = inject(OrderLinks);
  private readonly modals = inject(ModalController);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly staleRooms = inject(StaleRooms);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  private readonly toTop = pageTop();
  protected readonly sync = inject(OrderSyncService);
  /** The lines of each card that is still to come. */
  protected readonly cards = [4, 4, 4];
  protected readonly icons = { chevronForward, closeOutline, refreshOutline };

  /** Undefined until storage has answered, so that the way to the login doesn't flash. */
  protected readonly currentUser = signal<User | null | undefined>(undefined);
  protected readonly locale = toSignal(from(this.userService.getLocale()));
  protected readonly isOwner = computed(() => (this.currentUser()?.has_shop_count ?? 0) > 0);
  protected readonly connecting = computed(() => this.connectService.disconnectRealtime());
  protected readonly clearing = busy({ overlay: true });

  protected readonly ordersLoading = computed(() => !this.sync.hasBegun() || this.sync.isOrderLoading());
  protected readonly questionsLoading = computed(() => !this.sync.hasBegun() || this.sync.isQuestionLoading());

  protected readonly orderSegId = signal<Segment>('orders');
  /** Only owners see which list is chosen, and can choose another. */
  protected readonly orderSecondSegId = linkedSignal({
    source: computed(() => this.isOwner() && this.currentUser()?.id),
    computation: () => 'all',
  });
  /** The rooms have been looked at, and nothing has arrived since. */
  private readonly areChatsSeen = signal(false);
  protected readonly segments = computed(() => {
    const counted = (isLoading: boolean, count: number) => (isLoading ? 0 : count);
    return [
      { id: 'orders', text: '주문', count: counted(this.ordersLoading(), this.sync.getOrderCount()) },
      { id: 'questions', text: '문의', count: counted(this.questionsLoading(), this.sync.getQuestionCount()) },
      { id: 'chats', text: '채팅', count: this.chatSyncService.noSeenCount(), isQuiet: this.areChatsSeen() },
    ] as { id: Segment; text: string; count: number; isQuiet?: boolean }[];
  });

  protected readonly processed = computed(() => this.sync.processedOrders() as LiveOrder[]);
  protected readonly completed = computed(() => this.sync.completedOrders() as LiveOrder[]);
  protected readonly carried = computed(() => this.sync.workerOrders() as LiveOrder[]);
  protected readonly chats = this.chatSyncService.chatActivities;
  protected readonly drawnChats = portions(this.chats, 20);
  protected readonly chatsLoading = computed(() => !this.sync.hasBegun() || this.chatSyncService.chatsLoading());

  /** The owner's orders by how far they are; "all" stands among everything else. */
  protected readonly ownerLists = [
    { id: 'all', text: '전체', empty: '', rows: computed(() => this.sync.ownerOrders() as LiveOrder[]) },
    {
      id: 'reception',
      text: '접수대기',
      empty: '접수된 주문이 없어요',
      rows: computed(() => this.sync.recepOrders() as LiveOrder[]),
    },
    {
      id: 'progress',
      text: '진행중',
      empty: '진행중인 주문이 없어요',
      rows: computed(() => this.sync.proOrders() as LiveOrder[]),
    },
    {
      id: 'rez',
      text: '예약',
      empty: '예약된 주문이 없어요',
      rows: computed(() => this.sync.rezOrders() as LiveOrder[]),
    },
  ];
  protected readonly ownerList = computed(() => this.ownerLists.find(({ id }) => id === this.orderSecondSegId())!);

  /** True for a moment after new entries have pushed a list down. */
  protected readonly isMoving = {
    orders: justMoved(() =>
      ids(
        this.processed(),
        this.ownerList().rows(),
        this.sync.agencyDeliveryOrders(),
        this.carried(),
        this.completed(),
      ),
    ),
    questions: justMoved(() => ids(this.sync.processQuestions(), this.sync.ownerQuestions())),
    chats: justMoved(() => ids(this.chats())),
  };

  constructor() {
    const events = inject(OrderEventService);
    this.showSegment(events.takeOrderSeg() || inject(ActivatedRoute).snapshot.queryParamMap.get('orderSegId'));
    void this.readUser();

    const on = <T>(observable: Observable<T>, listener: (value: T) => void) =>
      observable.pipe(takeUntilDestroyed()).subscribe(listener);
    const logins = inject(LoginEventService);
    const visits = this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd && /^\/order($|[/?])/.test(event.urlAfterRedirects)),
    );
    on(visits, () => void this.onEnter());
    on(logins.getLoginAfterObservable(), () => void this.readUser());
    on(logins.getCurrentUserChangedObservable(), () => void this.readUser());
    on(logins.getLogoutBeforeObservable(), () => this.currentUser.set(null));
    on(inject(ChatEvent).getReceiveMessageObservable(), () => this.areChatsSeen.set(this.orderSegId() === 'chats'));
    on(inject(LocationEventService).getAddressChangedObservable(), () => void this.soundService.playSelection());
    on(inject(ShopEventService).getShopSaleChangedObservable(), () => this.getMyinfo());
    on(events.getOrderSegChangeObservable(), (segment) => {
      this.showSegment(segment);
      this.orderSecondSegId.set('all');
      void this.toTop();
    });
  }

  protected selectedOrderSegment(segment: Segment): void {
    this.showSegment(segment);
    void this.soundService.playSelection();
  }

  protected gotoOrder(order: LiveOrder): void {
    if (!this.connecting()) this.links.room(order);
  }

  protected gotoQuestion({ id, room_id }: RealtimeQuestion): void {
    if (this.connecting()) void this.toastService.networkToast();
    else void this.router.navigate(['/chats', room_id, 'questions', id]);
  }

  protected deleteOrderUsersComplete(order: LiveOrder): void {
    void this.soundService.playSelection();
    this.orderRealtimeService.deleteOrderUsersComplete(order).catch(() => void this.toastService.networkToast());
  }

  protected addOrderComment(order: LiveOrder): void {
    void this.soundService.playSelection();
    void openOrderReview(this.modals, order, this.locale());
  }

  protected clearChatsConfirm(): void {
    if (this.connecting()) void this.toastService.networkToast();
    else void this.alertService.confirm('이전 채팅데이터를 삭제하시겠습니까?', () => void this.clearChats());
  }

  protected reload(): void {
    location.reload();
  }

  private async clearChats(): Promise<void> {
    const isDone = await this.clearing.run(() => this.staleRooms.clear()).catch(() => undefined);
    if (isDone) void this.toastService.successTopToast('이전 채팅데이터가 삭제되었습니다');
    else if (isDone === false) void this.toastService.networkToast();
  }

  private async onEnter(): Promise<void> {
    await this.readUser();
    // Not during the first connection, which this would begin anew.
    if (this.currentUser() && !this.ordersLoading()) await this.connectService.checkFbStatus();
  }

  private async readUser(): Promise<void> {
    this.currentUser.set((await this.userService.getCurrentUser()) ?? null);
  }

  private getMyinfo(): void {
    this.auth.myinfo().subscribe({ next: (user) => this.currentUser.set(user), error: () => undefined });
  }

  private showSegment(wanted: string | null | undefined): void {
    const segment = segments.find((one) => one === wanted);
    if (!segment) return;
    this.orderSegId.set(segment);
    if (segment === 'chats') this.areChatsSeen.set(true);
    const into = () =>
      document
        .getElementById(`order-segment-${segment}`)
        ?.scrollIntoView({ behavior: 'smooth', block: 'center', inline: 'center' });
    afterNextRender(into, { injector: this.injector });
  }
}
