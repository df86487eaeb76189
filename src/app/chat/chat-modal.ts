import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id, Locale } from '@/core/records/common';
import { Order, Question } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { OrderService } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';
import { UserService } from '@/core/user/user-service';
import { ModalHeader } from '@/shared/page/page-header';
import { ChatUtil } from '@/shared/rights/chat-util';

import { MessageActions } from './message-actions';
import { ShownMessage } from './message-groups';
import { ChatMessageItem } from './message-item';
import { MessageList } from './message-list';
import { MessageSkeleton } from './message-skeleton';
import { MessageWindow } from './message-window';
import { NativeDevice } from './native-device';
import { ChatNotiMessageItem } from './noti-message-item';
import { openPictures } from './open-pictures';
import { tellNewest } from './tell-newest';

/** The conversation of an order or question, as the shop sees it, only to be read: nobody can write here. */
@Component({
  selector: 'app-chat-modal',
  imports: [ChatMessageItem, ChatNotiMessageItem, IonContent, MessageList, MessageSkeleton, ModalHeader],
  providers: [MessageActions, MessageWindow],
  template: `
    <ion-header [appModal]="shopName()" (closed)="close()" />
    <ion-content [scrollY]="false">
      @if (window.waiting()) {
        <app-message-skeleton />
      } @else {
        <app-message-list [messages]="window.messages()" [hasMore]="!window.ended()" (nearTop)="window.older()">
          <ng-template let-message>
            @if (message.type === 'noti') {
              <app-chat-noti-message-item [chatMessage]="message" />
            } @else {
              <app-chat-message-item
                [chatMessage]="message"
                [isMe]="isMine(message)"
                [chatUserName]="nameOf(message)"
                [locale]="locale()"
                [disableLongPress]="disableLongPress()"
                (ClickImage)="showPictures($event)"
              />
            }
          </ng-template>
        </app-message-list>
      }
    </ion-content>
  `,
  styles: `
    ion-content {
      --background: var(--ground);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatModal implements OnInit {
  private readonly chatUtil = inject(ChatUtil);
  private readonly overlay = inject(OwnOverlay);
  private readonly orderService = inject(OrderService);
  private readonly questionService = inject(QuestionService);
  private readonly userService = inject(UserService);
  protected readonly disableLongPress = inject(NativeDevice).disableLongPress;
  protected readonly showPictures = openPictures();
  protected readonly window = inject(MessageWindow);

  readonly roomId = input('');
  readonly type = input('');
  readonly typeId = input<Id>('');

  private readonly list = viewChild(MessageList);
  private readonly tell = tellNewest(this.list, (message) => this.nameOf(message));
  private readonly order = signal<Order | undefined>(undefined);
  private readonly question = signal<Question | undefined>(undefined);
  private readonly shop = computed(() => (this.order() ?? this.question())?.shop);
  protected readonly locale = signal<Locale>('ko');
  /** Empty for a deleted shop. */
  protected readonly shopName = computed(() => [this.shop()?.id, this.shop()?.name].filter(Boolean).join('. '));

  ngOnInit(): void {
    void this.userService.getLocale().then((locale) => this.locale.set(locale));
    this.window.follow(this.roomId(), this.tell);
    if (this.type() === 'orders') {
      this.orderService.getById(this.typeId()).subscribe({ next: (order) => this.order.set(order), error: () => {} });
    } else if (this.type() === 'questions') {
      this.questionService
        .getById(this.typeId())
        .subscribe({ next: (question) => this.question.set(question), error: () => {} });
    }
  }

  protected isMine = ({ user_id }: ShownMessage) => sameId(user_id, this.shop()?.user_id);
  protected nameOf = (message: ShownMessage) => this.chatUtil.chatUserName(message, this.order(), this.question());

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
