import { Injectable, inject } from '@angular/core';
import { Observable, Subject, catchError, firstValueFrom } from 'rxjs';

import { Failures } from '@/core/feedback/failures';
import { answered, quietly } from '@/core/http/api';
import { Id, noAnswer } from '@/core/records/common';
import { DeliveryOrder, DeliveryOrderStatus, Order, Question } from '@/core/records/order';
import { OrderStatus, hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { DeliveryOrderService, Sent } from '@/core/transactions/delivery-order-service';
import { Assigned, OrderService, StatusChange } from '@/core/transactions/order-service';
import { QuestionService } from '@/core/transactions/question-service';
import { UserService } from '@/core/user/user-service';

import { DeliveryOrderRealtimeService } from './delivery-order-realtime-service';
import { MessageRealtimeService } from './message-realtime-service';
import { FollowOptions, Followed, BackendState, OrderMirror, patience } from './order-mirror';
import { OrderRealtimeService } from './order-realtime-service';
import { QuestionRealtimeService } from './question-realtime-service';
import { Rs } from './realtime-paths';
import { RealtimeDeliveryOrder, RealtimeOrder, RealtimeQuestion } from './records';
import { Note, unfinished } from './unfinished';

/** Who brings an order: "shop", "agency", "grab", or nobody with an empty type. */
export interface DeliveryChoice {
  type: string;
  workerId?: Id | null;
  agencyId?: Id | null;
  price?: number | string | null;
}

/** A change that somebody wants, of an order, an agency's job or a question. */
interface Step<T, W> {
  /** The record at the time of the tap. */
  record: T;
  to: W;
  /** The same for each try, so that a message that is written again takes the place of the first. */
  messageId: string;
  tappedAt: number;
  /** Why an order is cancelled, or what a leaving deliverer says. */
  reason?: string;
  /** Writes no message into its room. */
  isSilent?: boolean;
  /** The key of the new deliverer's room, by which the backend also recognises a repeated request. */
  room?: string;
}

/** How one kind of record takes its steps. */
interface StepHandler<T, W, A> {
  /** Sends the change. When the same phone repeats it, the backend answers as it did the first time. */
  ask: (step: Step<T, W>, how?: ReturnType<typeof answered>) => Observable<A>;
  /** Whether the backend has the change. */
  isTaken: (step: Step<T, W>) => Promise<boolean>;
  /**
   * Writes the change into the live database, once. Resolves to false when others have gone on since. `isLeft` means
   * that an earlier try was cut off.
   */
  tell: (step: Step<T, W>, answer: A, isLeft: boolean) => Promise<boolean>;
  /** After a refusal: writes what another phone has changed in the backend, but not in the live database. */
  catchUp?: (record: T) => Promise<unknown>;
}

/**
 * The outcome, once the backend has the change. "untold": the live database doesn't have it yet, and will get it later.
 */
export interface Taken<A> {
  answer: A;
  outcome: 'told' | 'overtaken' | 'untold';
}

/** A push to deliverers about an order that goes from one to another. */
interface Call {
  id: Id;
  told: { before_worker_id: Id; delivery_type?: string };
}

/** The backend has answered with an error. */
const isDenied = (reason: unknown) => typeof reason === 'string' && reason !== noAnswer;
const letDenialsPass = (reason: unknown): undefined => {
  if (!isDenied(reason)) throw reason;
};

const bringerOf = ({ worker }: Pick<Partial<Order>, 'worker'>) => ['담당배달직원', worker?.name ?? '-'].join(': ');

/** Whether an order is with this deliverer, or with nobody. */
const isWith = ({ worker_id }: Pick<Partial<Order>, 'worker_id'>, who: Id | null | undefined) =>
  who ? sameId(worker_id, who) : !worker_id;

/** The deliverer before this change. After a cut, only the record from before it still names them. */
const formerOf = ({ before }: Followed, { worker_id }: { worker_id?: Id | null }, isLeft: boolean): Id =>
  before ?? (isLeft ? worker_id : '') ?? '';

/** The first message in a deliverer's rooms: the backend's, unless somebody else has been sent since. */
const wordsOf =
  ({ worker_id, order_message }: Assigned | Sent): FollowOptions['text'] =>
  (order) =>
    isWith(order, worker_id) ? order_message : bringerOf(order);

/**
 * All changes of status and deliverer, for orders, agencies' jobs and questions: first in the backend, then in the live
 * database.
 *
 * Changes of one record run one after the other, also across windows. Each is noted on the device until the live
 * database has it: after a lost answer, a broken line or a closed app `finish` asks whether the backend has it, and
 * goes on.
 *
 *   const { answer, outcome } = await this.steps.orders.take(order, orderStatus.arrived);
 */
@Injectable({ providedIn: 'root' })
export class Steps {
  private readonly deliveryOrderRealtimeService = inject(DeliveryOrderRealtimeService);
  private readonly deliveryOrderService = inject(DeliveryOrderService);
  private readonly failures = inject(Failures);
  private readonly messages = inject(MessageRealtimeService);
  private readonly mirror = inject(OrderMirror);
  private readonly orderRealtimeService = inject(OrderRealtimeService);
  private readonly orderService = inject(OrderService);
  private readonly questionRealtimeService = inject(QuestionRealtimeService);
  private readonly questionService = inject(QuestionService);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  /** The orders that this device has seen to their end: nothing comes after that. */
  private readonly ended = new Set<string>();
  private readonly calls = unfinished<Call>('deliverer_call');
  private readonly leftovers = new Subject<void>();
  /** Emits when something is left to finish although the line is up. */
  readonly left = this.leftovers.asObservable();

  readonly orders = this.along<RealtimeOrder, OrderStatus, StatusChange>('order', {
    ask: ({ record, to, reason = '' }, how) =>
      this.orderService.orderChangeStatusV2(record, to, { status_message: reason }, how),
    isTaken: async ({ record, to }) => sameId((await this.order(record.id!)).status, to),
    tell: async ({ record, to, messageId, tappedAt }, { order_message, ...changes }, isLeft) => {
      if (this.ended.has(String(record.id))) return true;
      // From the master copy: in a copy of a list, anybody around the order may have changed whose it is.
      const { live, isNew } = await this.orderRealtimeService.bring(record);
      const order = { ...live, ...changes, status: to };
      const isEnd = hasEnded(order);
      const isNews = isNew || (isEnd && !hasEnded(live));
      // After the end deliverers can't read the room. They count as having ended it themselves if they have just
      // tapped.
      const isOwnEnd = isEnd && Date.now() - tappedAt < patience;
      const isTold = !isNews && ((await this.orderRealtimeService.isTold(order)) ?? isOwnEnd);
      if (isEnd || !isTold) {
        if (!(await this.orderRealtimeService.updateOrderStatus(order, order_message, messageId))) return false;
      }
      if (isEnd) {
        await this.closeJob(record);
        this.ended.add(String(record.id));
      }
      // No second push: a remembered list may still offer an end that everybody has seen.
      if (isLeft || !isTold) {
        this.orderService.changeStatusNotification(record).subscribe({ error: () => undefined });
      }
      return true;
    },
    catchUp: ({ id }) => this.followOthers(async () => ({ order: await this.order(id!) })),
  });

  readonly jobs = this.along<
    RealtimeDeliveryOrder,
    DeliveryOrderStatus,
    { delivery_order: Partial<DeliveryOrder>; message: string }
  >('delivery_order', {
    ask: ({ record, to }, how) => this.deliveryOrderService.changeStatus(record.id!, to, how),
    isTaken: async ({ record, to }) => (await this.job(record.id!)).job.status === to,
    tell: async ({ record, to, messageId, isSilent }, { message }, isLeft) => {
      const followed = await this.followJob(() => this.job(record.id!), record, messageId, isSilent ? '' : message);
      // The deliverer was taken out of the rooms by this update, so a push tells them.
      if (to === 'canceled' && !followed.order.worker_id) await this.callDeliverers(followed, record, isLeft);
      return followed.job!.status === to;
    },
    catchUp: ({ id }) => this.followOthers(() => this.job(id!)),
  });

  /** Who brings an order, as its shop chooses. */
  readonly assignments = this.along<RealtimeOrder, DeliveryChoice, Assigned>('delivery', {
    ask: ({ record, to, room }, how) => {
      const choice = {
        agency_id: to.agencyId ?? '',
        worker_id: to.workerId ?? '',
        delivery_type: to.type,
        grab_price: to.price ?? '',
        room_id: room!,
      };
      return this.orderService.updateDelivery(record, choice, how);
    },
    isTaken: async ({ record, to, room }) => {
      const { delivery_type, delivery_room_id } = await this.order(record.id!);
      return to.type ? delivery_room_id === room : !delivery_type;
    },
    tell: async ({ record }, answer, isLeft) => {
      const { delivery_order: job, delivery_room_id: room } = answer;
      await this.orderRealtimeService.bring(record);
      const ask = async (): Promise<BackendState> =>
        job ? this.job(job.id!) : { order: await this.order(record.id!) };
      const followed = await this.mirror.follow(ask, { text: wordsOf(answer) });
      await this.call({ id: record.id!, told: { before_worker_id: formerOf(followed, record, isLeft) } });
      return (followed.order.delivery_room_id || '') === (room || '');
    },
    catchUp: ({ id }) =>
      this.followOthers(async () => {
        const order = await this.order(id!);
        return order.delivery_order_id ? this.job(order.delivery_order_id) : { order };
      }, bringerOf),
  });

  /**
   * Which deliverer an agency sends with a job; nobody when the agency takes it back, or the deliverer gives it back.
   */
  readonly sendings = this.along<RealtimeDeliveryOrder, Id, Sent>('delivery_worker', {
    ask: ({ record, to }, how) =>
      this.deliveryOrderService.updateDelivery(record, { worker_id: to }, how).pipe(
        catchError((reason: unknown) => {
          // The answer may have been lost.
          if (how && !to) return this.givenBack(record, reason);
          throw reason;
        }),
      ),
    isTaken: async ({ record, to }) => isWith(await this.order(record.order_id!), to),
    tell: async ({ record, to, messageId, reason: farewell }, answer, isLeft) => {
      const { worker_id, worker, updated_at, order } = answer;
      const ask = (): Promise<BackendState> =>
        this.job(record.id!).catch(async (reason: unknown) => {
          const { order: now } = await this.givenBack(record, reason, order);
          return { job: { ...record, worker_id, worker, updated_at, order: now }, order: now as RealtimeOrder };
        });
      const following = this.followJob(ask, record, messageId, farewell, wordsOf(answer));
      // After giving a job back, a deliverer may not read it once somebody else has been sent.
      const followed = await (to ? following : following.catch(letDenialsPass));
      if (!followed) return false;
      const isNewest = isWith(followed.order, to);
      if (isNewest || followed.before) await this.callDeliverers(followed, record, isLeft);
      return isNewest;
    },
    catchUp: ({ id }) => this.followOthers(() => this.job(id!), bringerOf),
  });

  readonly questions = this.along<RealtimeQuestion, NonNullable<Question['status']>, Question>('question', {
    ask: ({ record, to }, how) =>
      this.questionService.questionChangeStatus(record, { ...record, target_status: to }, how),
    isTaken: async ({ record, to }) =>
      sameId((await firstValueFrom(this.questionService.getById(record.id!, quietly()))).status, to),
    tell: async ({ messageId }, question) => {
      await this.questionRealtimeService.updateQuestionStatus(question, messageId);
      return true;
    },
  });

  /** Finishes all changes that have only reached the backend. */
  async finish(): Promise<void> {
    const ways = [this.orders, this.jobs, this.assignments, this.sendings, this.questions];
    const steps = Promise.all(ways.map((way) => way.finish()));
    // Afterwards, as the steps may have added pushes.
    await steps.finally(() => this.calls.finish((call, note) => this.ringLate(call, note)));
  }

  private along<T extends { id?: Id }, W, A>(name: string, handler: StepHandler<T, W, A>) {
    const begun = unfinished<Step<T, W>>(`${name}_to`);

    /** Repeats a request whose answer was lost. Only the first try shows its error, as that of a tap. */
    const ask = async (step: Step<T, W>, isTapped: boolean, tries = 3): Promise<A> => {
      try {
        return await firstValueFrom(handler.ask(step, isTapped ? undefined : quietly(answered())));
      } catch (reason) {
        if (reason !== noAnswer || tries === 1) throw reason;
        await new Promise((resolve) => setTimeout(resolve, 1000));
        return ask(step, false, tries - 1);
      }
    };

    /** Updates the live database to the backend's state. Who may not read that any more needn't. */
    const catchUp = (record: T) =>
      handler.catchUp?.(record).catch((error: unknown) => console.warn('where it is by now', error));

    return {
      catchUp,

      /** Rejects when the backend refuses, or nobody knows whether it has taken the step. */
      take: (record: T, to: W, more: Pick<Step<T, W>, 'reason' | 'isSilent' | 'room'> = {}): Promise<Taken<A>> =>
        begun.take(record.id!, async (note) => {
          const held = await note.read();
          const isAgain = JSON.stringify(held?.to) === JSON.stringify(to);
          const messageId = isAgain ? held!.messageId : this.rs.getChatMessageId('');
          // When repeated, the record from before the first try: by now it may be shown as changed.
          const step = { record: isAgain ? held!.record : record, to, messageId, tappedAt: Date.now(), ...more };
          await note.write(step);
          const answer = await ask(step, !isAgain).catch(async (reason: unknown) => {
            this.failures.tell(reason, { creates: true });
            if (reason === noAnswer) this.leftovers.next();
            else {
              await note.remove();
              void catchUp(record);
            }
            throw reason;
          });
          try {
            const isNewest = await handler.tell(step, answer, isAgain);
            await note.remove();
            return { answer, outcome: isNewest ? 'told' : 'overtaken' };
          } catch (error) {
            console.warn('telling of a step', error);
            this.leftovers.next();
            return { answer, outcome: 'untold' };
          }
        }),

      finish: () =>
        begun.finish(async (step, note) => {
          const tell = async () =>
            (await handler.isTaken(step)) && (await handler.tell(step, await ask(step, false), true));
          const isTold = await tell().catch(letDenialsPass);
          await note.remove();
          // What others did since then stays. But an earlier change of this phone may still be missing.
          if (!isTold) void catchUp(step.record);
        }),
    };
  }

  private order = async (id: Id) => (await firstValueFrom(this.orderService.getById(id, quietly()))) as RealtimeOrder;

  /** A job brings its order along, also for an agency that has called it off. */
  private async job(id: Id): Promise<Required<BackendState>> {
    const job = (await firstValueFrom(this.deliveryOrderService.getById(id, quietly()))) as RealtimeDeliveryOrder;
    return { job, order: job.order as RealtimeOrder };
  }

  /** Writes a message into the job's room with the same update, and sends its push. */
  private async followJob(
    ask: () => Promise<BackendState>,
    { room_id }: RealtimeDeliveryOrder,
    messageId: string,
    words = '',
    text?: FollowOptions['text'],
  ) {
    const jobs = this.deliveryOrderRealtimeService;
    const message = await this.messages.getChatMessage(room_id!, words, null, null, 'text', { id: messageId });
    const say = words ? (_: unknown, job?: RealtimeDeliveryOrder) => jobs.sayQuery(job!, message) : undefined;
    const followed = await this.mirror.follow(ask, { text, say });
    if (words && followed.isNews) await jobs.ring(followed.job!, message);
    return followed;
  }

  /** Sends a push to the deliverer who was taken off an agency's job, and to the one who has it now. */
  private async callDeliverers(followed: Followed, record: RealtimeDeliveryOrder, isLeft: boolean): Promise<void> {
    const { id, worker_id } = followed.order;
    const before_worker_id = formerOf(followed, record, isLeft);
    if (before_worker_id || worker_id) await this.call({ id: id!, told: { before_worker_id, delivery_type: 'shop' } });
  }

  /** Also sends the push that the phone which was cut off can't have sent. */
  private async followOthers(ask: () => Promise<BackendState>, text?: FollowOptions['text']): Promise<void> {
    const { order, before } = await this.mirror.followOthers(ask, text);
    if (before) await this.call({ id: order.id!, told: { before_worker_id: before, delivery_type: 'shop' } });
  }

  /** Sends a push, later if it fails now. */
  private async call(call: Call): Promise<void> {
    const calling = this.calls.take(`${call.id}:${call.told.before_worker_id}`, async (note) => {
      await note.write(call);
      await this.ring(call, note);
    });
    await calling.catch(() => this.leftovers.next());
  }

  /** Sends a push that failed before, unless the order has ended or is with the same deliverer again. */
  private async ringLate(call: Call, note: Note<Call>): Promise<void> {
    const order = await this.order(call.id).catch(letDenialsPass);
    const isIdle = order && (hasEnded(order) || sameId(order.worker_id, call.told.before_worker_id));
    await (isIdle ? note.remove() : this.ring(call, note));
  }

  /** An agency that has called a job off is refused here, and nobody else needs this push. */
  private ring = async ({ id, told }: Call, note: Note<Call>): Promise<void> => {
    await firstValueFrom(this.orderService.updateDeliveryNotification({ id }, told)).catch(letDenialsPass);
    await note.remove();
  };

  /**
   * A deliverer who has given a job back can't read it any more, but still its order, until the agency calls the job
   * off: then the last known order counts.
   */
  private async givenBack(record: RealtimeDeliveryOrder, reason: unknown, known?: Sent['order']): Promise<Sent> {
    if (!isDenied(reason)) throw reason;
    const order = ((await this.order(record.order_id!).catch(letDenialsPass)) as Order | undefined) ?? known;
    if (!order || order.worker_id) throw reason;
    return { worker_id: null, worker: null, updated_at: order.updated_at!, order, order_message: '' };
  }

  /** Updates the live copy of the agency's job, which may have ended before. Customers can't see it. */
  private async closeJob({ id, user_id, delivery_order_id }: RealtimeOrder): Promise<void> {
    const me = (await this.userService.getCurrentUser())?.id;
    if (!delivery_order_id || sameId(user_id, me)) return;
    // Refused to a deliverer after the end; the push to the customer follows all the same.
    const job = (await this.order(id!).catch(letDenialsPass))?.delivery_order_id;
    if (job) await this.mirror.follow(() => this.job(job)).catch(letDenialsPass);
  }
}
