import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, catchError, distinctUntilChanged, firstValueFrom, map, switchMap } from 'rxjs';

import { QuestionService } from '@/core/transactions/question-service';
import { ActivityRealtimeService } from '@/realtime/activity-realtime-service';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatSyncService } from '@/realtime/chat-sync-service';
import { ConnectService } from '@/realtime/connect-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { QuestionRealtimeService } from '@/realtime/question-realtime-service';
import { ChatActivity } from '@/realtime/records';

import { Rs } from '../app/realtime/realtime-paths';
import { Piece } from './piece';

@Component({
  selector: 'app-live-room',
  template: `
    <p>{{ room().to_users?.[0]?.name }} is {{ presence() ?? 'away' }}: {{ room().last_message }}</p>
    <p>
      <button class="button" type="button" (click)="answer()">Answer</button>
      <button class="button" type="button" (click)="activities.updateMyActivityNoSeenCount(room().id!)">Read</button>
    </p>
  `,
  styles: `
    button + button {
      margin-left: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveRoom {
  protected readonly activities = inject(ActivityRealtimeService);
  private readonly chat = inject(ChatRealtimeService);
  private readonly connection = inject(ConnectService);
  private readonly messages = inject(MessageRealtimeService);

  readonly room = input.required<ChatActivity>();
  protected readonly presence = toSignal(
    toObservable(this.room).pipe(
      map(({ to_users }) => to_users?.[0]?.id),
      distinctUntilChanged(),
      switchMap((id) => (id ? this.connection.getUserConnectionStatusObservable(id) : EMPTY)),
      map((status) => status?.state),
      catchError(() => EMPTY),
    ),
  );

  protected async answer(): Promise<void> {
    const { id, room_type, room_type_id } = this.room();
    const message = await this.messages.getChatMessage(id!, 'Not at all spicy');
    const members = await this.chat.getChatUsersOnce(id!);
    await this.chat.sendChatMessage(id!, { type: room_type!, type_id: room_type_id }, message, members);
  }
}

/** The rooms and questions of the signed-in person, live. Open it twice, as a customer and as an owner. */
@Component({
  selector: 'app-live-section',
  imports: [LiveRoom, Piece],
  template: `
    <app-piece name="Rooms, questions and who is there">
      <p>{{ rooms.noSeenCount() }} unread, {{ orders.getQuestionCount() }} questions</p>
      <button class="button" type="button" (click)="ask()">Ask Mrs Ba</button>
      @for (room of rooms.chatActivities(); track room.id) {
        <app-live-room [room]="room" />
      }
    </app-piece>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LiveSection {
  protected readonly orders = inject(OrderSyncService);
  protected readonly rooms = inject(ChatSyncService);
  private readonly live = inject(QuestionRealtimeService);
  private readonly questions = inject(QuestionService);
  private readonly rs = inject(Rs);

  protected async ask(): Promise<void> {
    const asked = { shop_id: 1, status: 1, comment: 'Is it spicy?', room_id: this.rs.getRoomId() };
    const question = await firstValueFrom(this.questions.placeQuestion(asked));
    await this.live.createQuestion(question);
    await firstValueFrom(this.questions.placeQuestionNotification(question, question));
  }
}
