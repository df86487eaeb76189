import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { PopoverController } from '@/core/overlays/popover-controller';
import { orderStatus } from '@/core/records/order-status';
import { serverNow } from '@/core/server-now';
import { OrderService } from '@/core/transactions/order-service';
import { Shell } from '@/platform/shell';
import { ChatRealtimeService, CopyReference } from '@/realtime/chat-realtime-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { ChatLocation, ChatMessage } from '@/realtime/records';
import { busy } from '@/shared/once/busy';
import { CopyService } from '@/shared/outside/copy-service';
import { ChatUtil } from '@/shared/rights/chat-util';
import { SocialSharingService } from '@/shared/share/social-sharing-service';
import { GoogleTranslateService } from '@/shared/text/google-translate-service';
import { Transform } from '@/shared/text/transform';

import { MessageChoice } from './message-menu';
import { MessageWindow } from './message-window';
import { openMessageMenu, openOrderMessageMenu } from './open-message-menu';
import { Outbox } from './outbox';
import { Room } from './room';

const deletable = 3_600_000;

/** What can be done with one message. In the read-only view it can only be read and shared. */
@Injectable()
export class MessageActions {
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly copyService = inject(CopyService);
  private readonly googleTranslateService = inject(GoogleTranslateService);
  private readonly messageRealtimeService = inject(MessageRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly outbox = inject(Outbox);
  private readonly overlay = inject(OwnOverlay, { optional: true });
  private readonly popovers = inject(PopoverController);
  private readonly room = inject(Room, { optional: true });
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly transform = inject(Transform);
  private readonly window = inject(MessageWindow);

  private readonly asking = busy({ overlay: 'clean' });
  private readonly passing = this.shell.isNative ? (['copy', 'share'] as const) : (['copy'] as const);

  async present(event: Event, message: ChatMessage, isMe: boolean): Promise<void> {
    if (message.is_delete) return;
    if (this.shell.isAndroid) await this.soundService.playSelection();
    if (message.trx === 'orders' && Number(message.trx_status) === orderStatus.received)
      return this.passOrderOn(event, message);

    const isMine = isMe && !!this.room;
    const choices: MessageChoice[] = [
      ...(message.type === 'text' ? this.passing : []),
      ...(isMine && !message.trx ? (['translate', 'delete'] as const) : []),
    ];
    if (!choices.length) return;
    const isLate = serverNow() - Number(message.timestamp) > deletable;
    const isOnItsWay = this.outbox.stateOf(message.id) === 'pending';
    const choice = await openMessageMenu(this.popovers, event, choices, isLate || isOnItsWay);
    if (choice === 'delete') await this.delete(message);
    else if (choice === 'translate') await this.translate(message, 'me_translated_text');
    else if (choice)
      await this.pass(choice, message.trx ? this.transform.formatBody(message.message) : message.message);
  }

  /** Translates a message into the reader's language, and saves that for everybody who reads it. */
  async translate(message: ChatMessage, field: 'translated_text' | 'me_translated_text'): Promise<void> {
    const text = await this.translated(message.message);
    if (!text || !this.room) return;
    this.window.change(message.id, { [field]: text });
    await this.messageRealtimeService
      .updateTranslateMessage(this.room.roomId, { ...message, [field]: text }, field)
      .catch((error: unknown) => console.warn('translation', error));
  }

  async translated(text: string): Promise<string> {
    const ask = () => this.googleTranslateService.translate({ source_text: text });
    return this.asking.run(ask).then(
      ({ translated_text }) => translated_text,
      () => '',
    );
  }

  async viewLocation({ lat, lng, address }: ChatLocation): Promise<void> {
    // The map opens as a page, which the read-only modal would cover.
    await this.overlay?.close({ state: 'close' });
    const queryParams = { isOpen: true, selectedLat: lat, selectedLng: lng, selectedAddress: address };
    await this.router.navigate([`/delivery-location${this.shell.isNative ? '-native' : ''}/view`], { queryParams });
  }

  private async passOrderOn(event: Event, { trx_id }: ChatMessage): Promise<void> {
    const { data: locale, role } = await openOrderMessageMenu(this.popovers, event, this.passing);
    if (!locale || (role !== 'copy' && role !== 'share')) return;
    const text = this.asking.run(() => this.orderService.getByIdLocaleMessage(trx_id!, locale));
    // Without the text the person has seen why.
    await this.pass(role, text).catch(() => undefined);
  }

  private async pass(choice: 'copy' | 'share', text: string | Promise<string>): Promise<void> {
    if (choice === 'copy') await this.copyService.copyText(text);
    else await this.socialSharingService.shareMessage(await text);
  }

  private async delete({ id }: ChatMessage): Promise<void> {
    if (this.outbox.drop(id)) return this.window.remove(id);
    const { roomId, chatUsers } = this.room!;
    this.window.change(id, { is_delete: true });
    try {
      await this.chatRealtimeService.deleteChatMessage(roomId, chatUsers(), id, this.copies());
    } catch (error) {
      console.warn('deleting a message', error);
      this.window.change(id, { is_delete: false });
      void this.toastService.networkToast();
    }
  }

  /** The open order or question, whose copies in people's lists show the last message, too. */
  private copies(): CopyReference {
    const [order, question] = [this.room!.order(), this.room!.question()];
    if (order && this.chatUtil.progressOrder(order)) {
      return {
        order_id: order.id,
        shop_id: order.shop_id,
        user_id: order.user_id,
        worker_id: order.worker_id,
      };
    }
    if (question && this.chatUtil.progressQuestion(question)) {
      return { question_id: question.id, shop_id: question.shop_id, user_id: question.user_id };
    }
    return {};
  }
}
