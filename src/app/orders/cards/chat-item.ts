import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { shopNameIn } from '@/core/records/order';
import { sameId } from '@/core/records/same-id';
import { ChatStorage } from '@/core/storage/chat-storage';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { ConnectService } from '@/realtime/connect-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { ChatActivity, ChatRoomType } from '@/realtime/records';
import { firstOf } from '@/shared/text/item-names';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';
import { TimeAgoPipe } from '@/shared/text/time-ago';
import { TranslateMessagePipe } from '@/shared/text/translate-message';

type Kind = { text: string; color: string };

const general: Kind = { text: '일반', color: 'medium' };
const kinds: Partial<Record<ChatRoomType, Kind>> = {
  orders: { text: '주문', color: 'primary' },
  questions: { text: '문의', color: 'tertiary' },
  delivery: { text: '배달', color: 'blue' },
  delivery_orders: { text: '대행사', color: 'cyan' },
};

/** What a room is about, in a word and a colour. */
export const roomKind = (type: ChatRoomType | undefined): Kind => (type && kinds[type]) || general;

/** One conversation. Pulled aside, it can be left. */
@Component({
  selector: 'app-chat-item',
  imports: [
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    ReplaceHtmlTagsPipe,
    TimeAgoPipe,
    TranslateMessagePipe,
    TranslatePipe,
  ],
  template: `
    @let room = chatActivity();
    <ion-item-sliding #sliding>
      <ion-item [button]="true" [detail]="false" lines="full" (click)="gotoChat()">
        <img slot="start" [src]="avatar()" alt="" width="48" height="48" loading="lazy" />
        <span class="texts">
          <span class="name">
            <strong class="cut">{{ name() }}</strong>
            @if (room.room_type && room.to_users) {
              <span class="tag" [class]="kind().color">{{ kind().text | translate }}</span>
            }
          </span>
          <small class="cut">{{ shopName() || '...' }}</small>
          <span class="cut muted">{{ room.last_message | translateMessage | replaceHtmlTags }}</span>
        </span>
        <span slot="end" class="end">
          <small>{{ room.last_updated_at | timeAgo: 'MM-dd' }}</small>
          @if (+room.no_seen_count > 0) {
            <span class="count-badge">{{ room.no_seen_count }}</span>
          }
        </span>
      </ion-item>
      <ion-item-options side="end">
        <ion-item-option color="danger" (click)="outChat($event, sliding)">{{ '나가기' | translate }}</ion-item-option>
      </ion-item-options>
    </ion-item-sliding>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
    }

    ion-item {
      --padding-start: var(--edge);
      --inner-padding-end: var(--edge);
      --min-height: 84px;
      --background: var(--card);
    }

    img {
      border-radius: 50%;
      object-fit: cover;
    }

    .texts,
    .end {
      display: grid;
      gap: 2px;
      min-width: 0;
    }

    .texts {
      width: 100%;
      font-size: var(--text-m);
    }

    .name {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-width: 0;
    }

    .end {
      justify-items: end;
      align-self: start;
      margin-block: var(--space-4);
    }

    small {
      color: var(--muted);
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatItem {
  private readonly alertService = inject(AlertService);
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatStorage = inject(ChatStorage);
  private readonly chatSyncService = inject(ChatSyncService);
  private readonly connectService = inject(ConnectService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly orderSyncService = inject(OrderSyncService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);

  readonly chatActivity = input.required<ChatActivity>();

  protected readonly kind = computed(() => roomKind(this.chatActivity().room_type));
  protected readonly avatar = computed(
    () => this.chatActivity().to_users?.[0]?.avatar_url || 'assets/images/no-image.png',
  );
  protected readonly name = computed(() => {
    // A room that has ended has no members left to name.
    const others = this.chatActivity().to_users;
    if (!others?.length) return this.translate.instant('종료된 채팅입니다') as string;
    return firstOf(others[0].name, others.length, this.translate);
  });

  /** The room has the name in the account's language, a running order in the phone's. */
  protected readonly shopName = computed(() => {
    const { room_type: type, room_type_id: id, shop_name: kept } = this.chatActivity();
    const { processedOrders, completedOrders, processQuestions } = this.orderSyncService;
    const records =
      type === 'orders' ? [...processedOrders(), ...completedOrders()] : type === 'questions' ? processQuestions() : [];
    const record = records.find((one) => sameId(one.id, id));
    return shopNameIn(record, this.translate.getCurrentLang()) || kept;
  });

  protected gotoChat(): void {
    if (this.connectService.disconnectRealtime()) return void this.toastService.networkToast();
    const { id, room_type: type, room_type_id: typeId } = this.chatActivity();
    void this.router.navigate(!type || type === 'normal' ? ['/chats', id] : ['/chats', id, type, typeId]);
  }

  protected outChat(event: Event, sliding: IonItemSliding): void {
    event.stopPropagation();
    if (!this.orderSyncService.valid(this.chatActivity().id!)) return;
    if (this.connectService.disconnectRealtime()) return void this.toastService.networkToast();
    void this.soundService.playSelection();
    void this.alertService.confirm('채팅방을 나가시겠습니까?', () => void this.leave(sliding));
  }

  private async leave(sliding: IonItemSliding): Promise<void> {
    const id = this.chatActivity().id!;
    const { chatActivities } = this.chatSyncService;
    const before = chatActivities();
    const height = `${this.element.offsetHeight}px`;
    await this.element.animate({ height: [height, '0'] }, { duration: 200, easing: 'ease-out' }).finished;
    chatActivities.update((rooms) => rooms.filter((room) => room.id !== id));
    try {
      await this.chatRealtimeService.outChatMe(id);
      await this.chatStorage.deleteChatMessages(id);
    } catch {
      chatActivities.set(before);
      void this.toastService.networkToast();
    }
    await sliding.close();
  }
}
