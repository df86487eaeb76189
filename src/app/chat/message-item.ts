import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { alertCircleOutline, ellipsisHorizontal } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { Locale } from '@/core/records/common';
import { GoogleService } from '@/location/google-service';
import { pointOf } from '@/location/place-address';
import { ChatUtil } from '@/shared/rights/chat-util';
import { ActiveMarkup } from '@/shared/text/active-markup';
import { Markup } from '@/shared/text/markup';
import { TimeAgoPipe } from '@/shared/text/time-ago';
import { TranslateChatMessagePipe, TranslateMessagePipe } from '@/shared/text/translate-message';

import { ChatPage } from './chat-page';
import { MessageActions } from './message-actions';
import { ShownMessage } from './message-groups';
import { Outbox } from './outbox';
import { Room } from './room';

/** How long a finger rests on a message before its menu opens. */
const press = 506;

/**
 * On iPhones, lifting the finger after a long press also clicks, which would close the menu just opened: drops that
 * click. Elsewhere there is none, and the next touch ends the waiting.
 */
function endPress(): void {
  const over = new AbortController();
  const options = { capture: true, signal: over.signal };
  const drop = (click: Event) => {
    click.preventDefault();
    click.stopImmediatePropagation();
    over.abort();
  };
  addEventListener('click', drop, options);
  for (const begins of ['pointerdown', 'keydown']) addEventListener(begins, () => over.abort(), options);
}

/** One message: a bubble with text, picture or place, or a card for a step of the order. */
@Component({
  selector: 'app-chat-message-item',
  imports: [ActiveMarkup, Icon, Markup, TranslatePipe],
  providers: [TimeAgoPipe, TranslateChatMessagePipe],
  templateUrl: './message-item.html',
  styleUrl: './message-item.scss',
  host: {
    '[class.mine]': 'isMe()',
    '[class.step]': 'isStep()',
    '[class.first]': 'chatMessage().show_info',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatMessageItem {
  private readonly actions = inject(MessageActions);
  private readonly chatPage = inject(ChatPage, { optional: true });
  private readonly chatUtil = inject(ChatUtil);
  private readonly googleService = inject(GoogleService);
  private readonly outbox = inject(Outbox);
  private readonly notices = inject(TranslateMessagePipe);
  private readonly phrases = inject(TranslateChatMessagePipe);
  private readonly room = inject(Room, { optional: true });
  private readonly timeAgo = inject(TimeAgoPipe);
  private readonly toastService = inject(ToastService);
  protected readonly calls = this.chatPage?.calls ?? {};
  protected readonly isCustomer = () => !!this.chatPage?.isCustomer();
  protected readonly icons = { alertCircleOutline, ellipsisHorizontal };

  readonly chatMessage = input.required<ShownMessage>();
  readonly isMe = input(false);
  readonly chatUserName = input('');
  readonly locale = input<Locale>('ko');
  /** A press is a gesture of phones; elsewhere a button stands in the bubble. */
  readonly disableLongPress = input(false);

  readonly ClickImage = output<string>();

  protected readonly isStep = computed(() => !!this.chatMessage().trx && !this.chatMessage().is_delete);
  protected readonly state = computed(() => this.outbox.stateOf(this.chatMessage().id));
  protected readonly time = computed(() =>
    this.state() === 'success' ? this.timeAgo.transform(this.chatMessage().timestamp) : '',
  );
  /** With a date, the time is too wide to stand beside the bubble. */
  protected readonly isFull = computed(() => this.time().length > 5);
  /** The last message of a run shows the count for all of them. */
  protected readonly unread = computed(() =>
    this.isMe() && this.room && (this.isFull() || !this.chatMessage().hide_info)
      ? this.chatUtil.messageNoSeenCount(this.room.chatMessagesSeens(), this.chatMessage().id, this.room.chatUsers())
      : 0,
  );

  /** Some steps have a text that the backend has written for this order. */
  protected readonly text = computed(() => {
    const { message, trx, trx_status } = this.chatMessage();
    const details = this.room?.orderDetails();
    const written = { 1: details?.place_order_message, 4: details?.delivery_start_message }[Number(trx_status)];
    // Order notices have their own phrases, which must not change similar words that people wrote.
    return written || (trx ? this.notices : this.phrases).transform(message, this.locale());
  });
  /** The first line of a step's text, and the rest. */
  protected readonly parts = computed(() => {
    const [, first = this.text(), rest = ''] = /^([^<\n]{1,90})\n([^]*)$/.exec(this.text()) ?? [];
    return { first, rest };
  });

  /** For text only where a long press can't open the menu; for pictures and places only for their sender. */
  protected readonly hasMenu = computed(() =>
    this.chatMessage().type === 'text' ? this.disableLongPress() : this.isMe() && !!this.room,
  );
  protected readonly canTranslate = computed(() => {
    const { translated_text, locale, trx } = this.chatMessage();
    return !!this.room && !this.isMe() && !translated_text && locale !== this.locale() && !trx;
  });
  protected readonly translation = computed(() => {
    const { translated_text, me_translated_text } = this.chatMessage();
    // Machine translations may contain "<" where no markup is meant.
    return (this.isMe() ? me_translated_text : translated_text)?.replaceAll('<', '&lt;');
  });
  protected readonly map = computed(() => {
    const place = pointOf(this.chatMessage().location);
    return place && this.googleService.mapSrc(place.lat, place.lng);
  });

  private timer?: ReturnType<typeof setTimeout>;

  protected present(event: Event): void {
    void this.actions.present(event, this.chatMessage(), this.isMe());
  }

  /** A press that turns into a scroll is cancelled by the browser. */
  protected press(event: Event): void {
    if (this.disableLongPress() || this.chatMessage().type !== 'text') return;
    clearTimeout(this.timer);
    this.timer = setTimeout(() => {
      endPress();
      this.present(event);
    }, press);
  }

  protected release(): void {
    clearTimeout(this.timer);
  }

  protected translate(): void {
    void this.actions.translate(this.chatMessage(), 'translated_text');
  }

  protected sendAgain(): void {
    this.outbox.again(this.chatMessage().id);
  }

  /** Only works in a room, which knows its customer. */
  protected gotoShopCustomer(): void {
    if (this.chatPage) void this.chatPage.gotoShopCustomer(this.chatMessage().user_id);
    else void this.toastService.warningMiddleToast('고객정보가 없습니다');
  }

  protected viewLocation(): void {
    const { location } = this.chatMessage();
    if (location) void this.actions.viewLocation(location);
  }
}
