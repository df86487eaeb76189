import { Injectable, inject } from '@angular/core';
import { Observable, Subject, firstValueFrom, retry, throwError, timer } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { Id, noAnswer } from '@/core/records/common';
import { DeliveryOrder, Question } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService } from '@/core/transactions/delivery-order-service';
import { OrderService, StatusChange } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';

import { ChatRealtimeService } from './chat-realtime-service';
import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';
import { Note, unfinished } from './unfinished';

interface Moving {
  id?: Id;
  status?: Id;
}

/** What somebody wants to become of an order, an agency's job or a question. */
interface Step<T extends Moving> {
  /** As it was when they tapped. */
  record: T;
  to: NonNullable<T['status']>;
  /** The same for each try, so that a message that is written again takes the place of the first. */
  messageId: string;
  /** What the customer is told as a reason. */
  reason?: string;
  /** Its room isn't told in words. */
  isSilent?: boolean;
}

interface Way<T extends Moving, A> {
  /** Asked by the same phone for the same step again, the backend answers as it did the first time. */
  ask: (step: Step<T>) => Observable<A>;
  now: (record: T) => Observable<Moving>;
  /** Everybody hears of it, once. Answers false when others have taken it further by now. */
  tell: (step: Step<T>, answer: A) => Promise<boolean>;
}

/** What has become of a step that the backend has taken. Nobody knows yet of an "untold" one; they will. */
export interface Taken<A> {
  answer: A;
  outcome: 'told' | 'overtaken' | 'untold';
}

/**
 * How orders, agencies' jobs and questions move on: the backend is asked, then everybody is told.
 *
 * Of the steps of one record this device does one after the other, also across windows, and each keeps its turn until
 * everybody knows. A note stays until then: after a lost answer, a broken line or a closed app `finish` looks whether
 * the backend has taken the step, and tells it.
 *
 *   const { answer, outcome } = await this.steps.orders.take(order, orderStatus.arrived);
 */
@Injectable({ providedIn: 'root' })
export class Steps {
  private readonly chat = inject(ChatRealtimeService);
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly failures = inject(Failures);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly rs = inject(Rs);

  private readonly leftovers = new Subject<void>();
  /** Something is left to finish, and no returning line will say so. */
  readonly left = this.leftovers.asObservable();

  readonly orders = this.along<RealtimeOrder, StatusChange>('order', {
    ask: ({ record, to, reason = '' }) => this.orderService.orderChangeStatusV2(record, to, { status_message: reason }),
    now: ({ id }) => this.orderService.getByIdSimple(id!),
    tell: async ({ record, to, messageId }, { order_message, ...changes }) => {
      const order = { ...record, ...changes, status: to };
      const [{ isNew }, isTold] = await Promise.all([this.orderRealtimeService.bring(record), this.isTold(order)]);
      if (isTold && !isNew) return true;
      if (!(await this.orderRealtimeService.updateOrderStatus(order, order_message, messageId))) return false;
      this.orderService.changeStatusNotification(order).subscribe({ error: () => undefined });
      return true;
    },
  });

  readonly jobs = this.along<RealtimeDeliveryOrder, { delivery_order: Partial<DeliveryOrder>; message: string }>(
    'delivery_order',
    {
      ask: ({ record, to }) => this.deliveryOrderService.changeStatus(record.id!, to),
      now: ({ id }) => this.deliveryOrderService.getById(id!),
      tell: async ({ record, to, messageId, isSilent }, { delivery_order, message }) => {
        const { worker_id, worker, updated_at, order } = delivery_order;
        const job = { ...record, status: to, worker_id, worker, updated_at, order };
        const words = isSilent ? '' : message;
        await this.deliveryOrderRealtimeService.updateStatus(job, record.worker_id, words, messageId);
        return true;
      },
    },
  );

  readonly questions = this.along<RealtimeQuestion, Question>('question', {
    ask: ({ record, to }) => this.questionService.questionChangeStatus(record, { ...record, target_status: to }),
    now: ({ id }) => this.questionService.getById(id!),
    tell: async ({ messageId }, question) => {
      await this.questionRealtimeService.updateQuestionStatus(question, messageId);
      return true;
    },
  });

  /** Tells of all steps that went to the backend and no further. */
  async finish(): Promise<void> {
    await Promise.all([this.orders, this.jobs, this.questions].map((way) => way.finish()));
  }

  private along<T extends Moving, A>(name: string, way: Way<T, A>) {
    const begun = unfinished<Step<T>>(`${name}_to`);

    const ask = async (step: Step<T>, note: Note<Step<T>>): Promise<A> => {
      const again = (reason: unknown) => (reason === noAnswer ? timer(1000) : throwError(() => reason));
      try {
        return await firstValueFrom(way.ask(step).pipe(retry({ count: 2, delay: again })));
      } catch (reason) {
        if (reason !== noAnswer) await note.remove();
        throw reason;
      }
    };
    const tell = async (step: Step<T>, answer: A, note: Note<Step<T>>): Promise<boolean> => {
      const isNewest = await way.tell(step, answer);
      await note.remove();
      return isNewest;
    };

    return {
      /** Rejects when the backend refuses, or nobody knows whether it has taken the step. */
      take: (record: T, to: Step<T>['to'], more: Pick<Step<T>, 'reason' | 'isSilent'> = {}): Promise<Taken<A>> =>
        begun.take(record.id!, async (note) => {
          const held = await note.read();
          const messageId = sameId(held?.to, to) ? held!.messageId : this.rs.getChatMessageId('');
          const step = { record, to, messageId, ...more };
          await note.write(step);
          const answer = await ask(step, note).catch((reason: unknown) => {
            if (reason === noAnswer) {
              this.failures.tell(reason, { creates: true });
              this.leftovers.next();
            }
            throw reason;
          });
          try {
            return { answer, outcome: (await tell(step, answer, note)) ? 'told' : 'overtaken' };
          } catch (error) {
            console.warn('telling of a step', error);
            this.leftovers.next();
            return { answer, outcome: 'untold' };
          }
        }),

      finish: () =>
        begun.finish(async (step, note) => {
          const { status } = await firstValueFrom(way.now(step.record));
          // What others did since then stands.
          if (!sameId(status, step.to)) return note.remove();
          await tell(step, await ask(step, note), note);
        }),
    };
  }

  private async isTold({ room_id, status }: RealtimeOrder): Promise<boolean> {
    try {
      const messages = room_id ? await this.chat.getChatMessagesOnce(room_id) : [];
      return messages.some(({ trx, trx_status }) => trx && sameId(trx_status, status));
    } catch (error) {
      // A deliverer leaves the room with the order's end, and of an earlier step nobody tells any more.
      if (isRefusal(error)) return hasEnded({ status });
      throw error;
    }
  }
}
