import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonMenuToggle } from '@ionic/angular/ion-menu-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, arrowUp, menuOutline, refreshOutline } from 'ionicons/icons';
import { filter } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import {
  AgencyDeliveryOrderActions,
  AgencyDeliveryOrderWorkerActions,
  OwnerDeliveryOrderActions,
} from '@/orders/bars/job-bars';
import { OwnerOrderActions } from '@/orders/bars/owner-order-actions';
import { OwnerQuestionActions, UserQuestionActions } from '@/orders/bars/question-bars';
import { UserOrderActions } from '@/orders/bars/user-order-actions';
import { WorkerDeliveryActions, WorkerOrderActions } from '@/orders/bars/worker-actions';
import { DeliveryProgress } from '@/orders/info/delivery-progress';
import { Shell } from '@/platform/shell';
import { ConnectService } from '@/realtime/connect-service';
import { ChatRoomType } from '@/realtime/records';
import { Empty } from '@/shared/lists/empty';
import { isWritten } from '@/shared/once/is-written';
import { keyboardSpace } from '@/shared/once/keyboard-space';
import { ChatUtil } from '@/shared/rights/chat-util';
import { UploadFile } from '@/shared/upload/upload-file';

import { ChatImagePanel } from './chat-image-panel';
import { ChatPage } from './chat-page';
import { ChatTooltip } from './chat-tooltip';
import { DeliveryOrderActions } from './delivery-order-actions';
import { MessageActions } from './message-actions';
import { ShownMessage } from './message-groups';
import { ChatMessageItem } from './message-item';
import { MessageList } from './message-list';
import { MessageSkeleton } from './message-skeleton';
import { MessageWindow } from './message-window';
import { NativeDevice } from './native-device';
import { ChatNotiMessageItem } from './noti-message-item';
import { openPictures } from './open-pictures';
import { OrderActions } from './order-actions';
import { QuestionActions } from './question-actions';
import { Room } from './room';
import { RoomSending } from './room-sending';
import { tellNewest } from './tell-newest';

const pathOf = (url: string) => url.split(/[?#]/)[0];

/** The conversation of an order, a question or a delivery. Its people see there how far it is, and take it further. */
@Component({
  selector: 'app-chat-menu-chats',
  imports: [
    AgencyDeliveryOrderActions,
    AgencyDeliveryOrderWorkerActions,
    ChatImagePanel,
    ChatMessageItem,
    ChatNotiMessageItem,
    ChatTooltip,
    DeliveryProgress,
    Empty,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonMenuToggle,
    IonToolbar,
    MessageList,
    MessageSkeleton,
    OwnerDeliveryOrderActions,
    OwnerOrderActions,
    OwnerQuestionActions,
    TranslatePipe,
    UserOrderActions,
    UserQuestionActions,
    WorkerDeliveryActions,
    WorkerOrderActions,
  ],
  providers: [
    ChatPage,
    DeliveryOrderActions,
    MessageActions,
    MessageWindow,
    OrderActions,
    QuestionActions,
    Room,
    RoomSending,
  ],
  templateUrl: './room-page.html',
  styleUrl: './room-page.scss',
  host: { '[style.padding-bottom.px]': 'keyboard()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RoomPage {
  private readonly connectService = inject(ConnectService);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);

  protected readonly chatUtil = inject(ChatUtil);
  protected readonly deliveryOrderActions = inject(DeliveryOrderActions);
  protected readonly orderActions = inject(OrderActions);
  protected readonly questionActions = inject(QuestionActions);
  protected readonly room = inject(Room);
  private readonly openPictures = openPictures();
  protected readonly sending = inject(RoomSending);
  protected readonly window = inject(MessageWindow);
  protected readonly connecting = computed(() => this.connectService.disconnectRealtime());
  protected readonly icons = { addOutline, arrowUp, menuOutline, refreshOutline };
  protected readonly keyboard = keyboardSpace();
  protected readonly isWeb = !this.shell.isNative;
  protected readonly disableLongPress = inject(NativeDevice).disableLongPress;

  private readonly list = viewChild(MessageList);
  protected readonly progress = viewChild(DeliveryProgress);
  private readonly field = viewChild.required<ElementRef<HTMLTextAreaElement>>('field');

  protected readonly editorMsg = signal('');
  protected readonly imagePanel = signal(false);
  /** The database hasn't answered when the room opened. */
  protected readonly isCutOff = signal(false);
  private isKnown = false;
  /** Waits until it is clear that the person may read here, except in rooms they have read before. */
  protected readonly waiting = computed(() => this.window.waiting() || (this.room.recordLoading() && !this.isKnown));
  /** Customers see the shop, the shop sees its customer. */
  protected readonly face = computed(() => {
    const { order, question, shop, currentUser, chatUsers } = this.room;
    const record = order() ?? question() ?? this.room.deliveryOrder();
    if (record && !this.chatUtil.iamShop(record, currentUser())) return shop()?.thumb_url;
    const customer = order()?.ship?.buyer ?? question()?.buyer;
    return (customer ?? chatUsers().find(({ id }) => !sameId(id, currentUser()?.id)))?.avatar_url;
  });
  /** Whether the shop's owner is online; not shown to the shop itself. */
  protected readonly isOnline = computed(() => {
    const record = this.room.order() ?? this.room.question();
    return this.room.ownerStatus()?.state === 'online' && !this.chatUtil.iamShop(record, this.room.currentUser());
  });
  protected readonly disabled = computed(() => !this.room.canWrite());
  protected readonly loading = computed(
    () => this.room.recordLoading() || this.room.acting() || this.sending.isTiming(),
  );

  constructor() {
    const { paramMap } = inject(ActivatedRoute).snapshot;
    const router = inject(Router);
    const soundService = inject(SoundService);
    const { url } = router;
    soundService.stopSound();
    if (!CSS.supports('field-sizing', 'content')) this.growField();
    let chosen: OrderShip | undefined;
    inject(LocationEventService)
      .getAddressSelectedObservable()
      .pipe(
        // A place is chosen on another page, which covers the room then.
        filter(() => !this.room.isShown),
        takeUntilDestroyed(),
      )
      .subscribe((place) => (chosen = place));
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(({ urlAfterRedirects }) => {
        this.room.show(pathOf(urlAfterRedirects) === pathOf(url));
        if (!this.room.isShown) return;
        soundService.stopSound();
        if (chosen) void this.sending.sendAddress(chosen);
        chosen = undefined;
      });

    const id = paramMap.get('id') ?? '';
    const type = (paramMap.get('type') as ChatRoomType | null) ?? undefined;
    void this.connectService.checkFbStatus(2000).then((isThere) => this.isCutOff.set(!isThere));
    const tell = tellNewest(this.list, this.nameOf);
    this.window.follow(id, (newest) => {
      if (this.room.isShown && !this.isMine(newest)) tell(newest);
    });
    this.isKnown = this.window.messages().length > 0;
    void this.room.open(id, type, paramMap.get('type_id') ?? undefined, () => {
      if (type === 'delivery_orders') this.deliveryOrderActions.begin();
      // A "delivery" room, with the shop's own deliverer, is about the order, too.
      else this.orderActions.begin();
    });
  }

  protected nameOf = (message: ShownMessage) =>
    this.chatUtil.chatUserName(message, this.room.order(), this.room.question());
  protected isMine = ({ user_id }: ShownMessage) => sameId(user_id, this.room.currentUser()?.id);

  protected reload(): void {
    location.reload();
  }

  protected async send(): Promise<void> {
    const text = this.editorMsg();
    if (!text.trim() || this.disabled()) return;
    this.editorMsg.set('');
    const field = this.field().nativeElement;
    // A text that is typed and sent within one frame would stay: the binding sees no change.
    field.value = '';
    // Keeps the keyboard open for the next message.
    field.focus();
    try {
      await this.sending.sendMessage(text);
      this.list()?.scrollToBottom();
    } catch (error) {
      console.warn('a message that never began its way', error);
      this.editorMsg.update((begun) => begun || text);
      void this.toastService.networkToast();
    }
  }

  /** Safari before 26.2 leaves a field as tall as its first line. */
  private growField(): void {
    afterRenderEffect(() => {
      this.editorMsg();
      const field = this.field().nativeElement;
      field.style.height = 'auto';
      field.style.height = `${field.scrollHeight + field.offsetHeight - field.clientHeight}px`;
    });
  }

  /** On a phone the key begins a new line; on a desk it sends. */
  protected enter(event: Event): void {
    // Also in its browser, where the keyboard is still composing the last word.
    if (this.isWeb && !(event as KeyboardEvent).isComposing && isWritten(event)) void this.send();
  }

  protected add(): void {
    if (this.isWeb) this.imagePanel.update((isOpen) => !isOpen);
    else void this.sending.choosePicture();
  }

  protected showPictures(id: string): void {
    if (!this.sending.hasJustSentPicture()) void this.openPictures(id);
  }

  protected async sendPicture(file: UploadFile): Promise<void> {
    await this.sending.sendPicture(file);
    this.imagePanel.set(false);
    this.list()?.scrollToBottom();
  }
}
