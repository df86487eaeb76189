import { Injectable, computed, effect, inject, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { Observable, firstValueFrom, timeout } from 'rxjs';

import { PermissionService } from '@/core/device/permission-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService, longestCover } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { sameId } from '@/core/records/same-id';
import { OrderShip } from '@/core/records/user';
import { secondTap } from '@/core/second-tap';
import { serverNow } from '@/core/server-now';
import { OrderService } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';
import { LocationService } from '@/location/location-service';
import { Shell } from '@/platform/shell';
import { ActivityRealtimeService } from '@/realtime/activity-realtime-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { OrderRealtimeService } from '@/realtime/order-realtime-service';
import { QuestionRealtimeService } from '@/realtime/question-realtime-service';
import { ChatLocation, ChatMessage } from '@/realtime/records';
import { ChatUtil } from '@/shared/rights/chat-util';
import { FileuploadNativeService } from '@/shared/upload/fileupload-native-service';
import { UploadFile } from '@/shared/upload/upload-file';

import { InspectionWordService } from './inspection-word-service';
import { MessageWindow } from './message-window';
import { Outbox } from './outbox';
import { Room } from './room';
import { RoomPictures } from './room-pictures';

/** A record whose shop hasn't answered yet; its time is in milliseconds. */
interface Unanswered {
  reply_time?: number | null;
  timestamp?: unknown;
}

/** An operator's list may hold a word that nobody has filled in. */
const withoutBlanks = (text: string | null) => (text ?? '').replace(/ /g, '').toLowerCase();

/** Everything that goes into a room: what people type, pictures, places, and what their actions say for them. */
@Injectable()
export class RoomSending {
  private readonly activityRealtimeService = inject(ActivityRealtimeService);
  private readonly alertService = inject(AlertService);
  private readonly chatRealtimeService = inject(ChatRealtimeService);
  private readonly chatUtil = inject(ChatUtil);
  private readonly failures = inject(Failures);
  private readonly fileuploadNativeService = inject(FileuploadNativeService);
  private readonly inspectionWordService = inject(InspectionWordService);
  private readonly loadingService = inject(LoadingService);
  private readonly locationService = inject(LocationService);
  private readonly messageRealtimeService = inject(MessageRealtimeService);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly outbox = inject(Outbox);
  private readonly permissionService = inject(PermissionService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly room = inject(Room);
  private readonly roomPictures = inject(RoomPictures);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly window = inject(MessageWindow);

  /** The warning for owners who suggest dealing outside Tovelo. */
  readonly noteMessage = signal('');
  private readonly timing = signal(false);
  /** The shop's first answer is being timed. */
  readonly isTiming = computed(() => this.timing());

  private pictureSentAt = -Infinity;

  private readonly nextPicture = computed(() => this.roomPictures.of(this.room.roomId)().at(0));
  private readonly isAsking = signal(false);

  constructor() {
    // Not during a navigation; under another page effects don't run.
    const { currentNavigation } = inject(Router);
    effect(() => {
      const next = this.nextPicture();
      if (!next || currentNavigation() || this.isAsking() || !this.room.isShown) return;
      if (next === 'lost') untracked(() => this.tellLost());
      else if (this.room.canWrite() && !this.room.recordLoading()) untracked(() => void this.offer(next));
    });
  }

  /** True for a moment after a picture was sent: a second tap on "Send" would open it. */
  hasJustSentPicture = () => performance.now() - this.pictureSentAt < secondTap;

  /** Resolves once the message shows. It is sent in the background, also after a lost connection. */
  async sendMessage(
    text: string,
    location: ChatLocation | null = null,
    imageUrl: string | null = null,
    push = true,
  ): Promise<void> {
    const { room } = this;
    const user = room.currentUser();
    if (!text.trim() || !room.roomId || !user?.id) return;
    if (!room.chatUsers().some(({ id }) => sameId(id, user.id))) {
      await this.chatRealtimeService.enterChatUser(room.roomId, user);
      room.chatUsers.update((users) => (users.some(({ id }) => sameId(id, user.id)) ? users : [...users, user]));
    }
    const avatar = this.chatUtil.getShopOwnerAvatarUrl(room.shop(), user) || null;
    const message = await this.messageRealtimeService.getChatMessage(
      room.roomId,
      text,
      location,
      imageUrl,
      'text',
      {},
      avatar,
    );
    const sent = this.outbox.send({
      roomId: room.roomId,
      room: room.reference,
      message,
      members: room.chatUsers(),
      push,
    });
    this.window.add(message);
    void sent.then((arrived) => void (arrived && this.follow(message)));
    this.inspect(message);
  }

  sendMyLocation(): Promise<unknown> {
    return this.alertService.confirm('현재 위치를 전송하시겠습니까?', () => void this.sendPosition());
  }

  /** A place that somebody has chosen on another page since they left the room. */
  sendAddress({ lat, lng, address = '', address_detail }: OrderShip): Promise<unknown> {
    const text = [address_detail, address].filter(Boolean).join(' ');
    const send = () => void this.sendMessage(text, { lat: lat!, lng: lng!, address });
    return this.alertService.confirm('위치를 전송하시겠습니까?', send, text);
  }

  choosePicture(): Promise<void> {
    const pictures = this.roomPictures.of(this.room.roomId);
    return this.fileuploadNativeService.selectImage(
      (file) => pictures.update((others) => [...others, file]),
      () => pictures.update((others) => [...others, 'lost']),
    );
  }

  sendPicture({ local_server_image_url: url }: UploadFile): Promise<void> {
    this.pictureSentAt = performance.now();
    return url ? this.sendMessage(this.translate.instant('이미지전송') as string, null, url) : Promise.resolve();
  }

  /** Asks whether to send the picture, one at a time. Leaving the room postpones the question. */
  private async offer(picture: UploadFile): Promise<void> {
    this.isAsking.set(true);
    const send = () => void this.sendPicture(picture);
    const question = await this.alertService.decide('이미지를 전송하시겠습니까?', send);
    const leaving = this.room.left.subscribe(() => void question.dismiss(undefined, 'left'));
    const { role } = await question.onDidDismiss();
    leaving.unsubscribe();
    if (role !== 'left') this.dropPicture();
    this.isAsking.set(false);
  }

  private tellLost(): void {
    void this.toastService.dangerTopToast('이미지를 전송하지 못했습니다');
    this.dropPicture();
  }

  private dropPicture(): void {
    this.roomPictures.of(this.room.roomId).update(([, ...others]) => others);
  }

  private async sendPosition(): Promise<void> {
    if (this.shell.isNative && !(await this.permissionService.isLocationAvailable())) {
      setTimeout(() => void this.locationService.locationSettingConfirm(), 1000);
      return;
    }
    const loading = await this.loadingService.presentCleanLoading();
    try {
      // A browser's question may stay open until they are somewhere else.
      const here = this.locationService.getPositionAndAddress(true).pipe(timeout(longestCover));
      const { lat, lng, address } = await firstValueFrom(here);
      if (!address) throw new Error('Nobody is found by a rough position.');
      await this.sendMessage(address, { lat, lng, address });
    } catch (error) {
      console.info('no position to send', error);
      if (!this.failures.isTold(error)) void this.toastService.warningTopToast('위치정보가 없습니다');
    } finally {
      void loading.dismiss();
    }
  }

  private async follow({ message }: ChatMessage): Promise<void> {
    void this.soundService.playMessage();
    const [order, question] = [this.room.order(), this.room.question()];
    try {
      if (this.room.type === 'orders' && order) {
        await this.time(order, this.orderService.updateReplyTime(order), () =>
          this.orderRealtimeService.updateOrder(order, ['reply_time']),
        );
        await this.activityRealtimeService.updateOrderActivities(order, message);
      } else if (this.room.type === 'questions' && question) {
        await this.time(question, this.questionService.updateReplyTime(question), () =>
          this.questionRealtimeService.updateQuestion(question, ['reply_time']),
        );
        await this.activityRealtimeService.updateQuestionActivities(question, message);
      }
    } catch (error) {
      console.warn('after a message', error);
    }
  }

  /** How long the shop took for its first answer. */
  private async time(
    record: Unanswered,
    request: Observable<{ reply_time: number }>,
    write: () => Promise<void>,
  ): Promise<void> {
    if (record.reply_time || !this.isShopSide()) return;
    // Known at once, so that the next message doesn't ask again.
    record.reply_time = Math.floor((serverNow() - Number(record.timestamp)) / 1000);
    this.timing.set(true);
    try {
      record.reply_time = (await firstValueFrom(request)).reply_time;
      await write();
    } catch (error) {
      console.warn('reply time', error);
    } finally {
      this.timing.set(false);
    }
  }

  private isShopSide(): boolean {
    const record = this.room.order() ?? this.room.question();
    return this.chatUtil.iamShop(record, this.room.currentUser());
  }

  private inspect({ message }: ChatMessage): void {
    this.noteMessage.set('');
    const text = withoutBlanks(message);
    const words = this.room.inspectionWords().map(withoutBlanks);
    if (!words.some((word) => word && text.includes(word))) return;
    const { roomId, type, typeId } = this.room;
    if (sameId(this.chatUtil.ownerId(this.room.order(), this.room.question()), this.room.currentUser()?.id)) {
      this.noteMessage.set('특별한 사유가 없는 직거래 유도는 자제 부탁 드려요. 고객님께서 불편 할 수 있어요');
    }
    this.inspectionWordService
      .sendInspectionNotification({ type: type ?? '', type_id: typeId ?? '', room_id: roomId, message })
      .subscribe({ error: () => {} });
  }
}
