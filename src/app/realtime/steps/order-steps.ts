import { inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { OrderStatus, hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';
import { Assigned, OrderService, StatusChange } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';

import { backendState, delivererText, isWith } from '../backend-state';
import { letDenialsPass } from '../denials';
import { OrderCalls, formerOf } from '../order-calls';
import { OrderMirror, patience } from '../order-mirror';
import { OrderRealtimeService } from '../order-realtime-service';
import { RealtimeOrder } from '../records';
import { StepKind } from './step';

/** Who brings an order: "shop", "agency", "grab", or nobody with an empty type. */
export interface DeliveryChoice {
  type: string;
  workerId?: Id | null;
  agencyId?: Id | null;
  price?: number | string | null;
}

/** An order goes to its next status, or is cancelled; and its shop chooses who brings it. */
export function orderSteps() {
  const backend = backendState();
  const calls = inject(OrderCalls);
  const liveOrders = inject(OrderRealtimeService);
  const mirror = inject(OrderMirror);
  const orderService = inject(OrderService);
  const users = inject(UserService);

  /** The orders that this device has seen to their end: nothing comes after that. */
  const ended = new Set<string>();

  const status: StepKind<RealtimeOrder, OrderStatus, StatusChange> = {
    changeBackend: ({ record, to, reason = '' }, how) =>
      orderService.orderChangeStatusV2(record, to, { status_message: reason }, how),

    isInBackend: async ({ record, to }) => sameId((await backend.order(record.id!)).order.status, to),

    tellEverybody: async ({ record, to, messageId, tappedAt }, { order_message, ...changes }, isAgain) => {
      if (ended.has(String(record.id))) return true;
      // From the master copy: in a copy of a list, anybody around the order may have changed whose it is.
      const { live, isNew } = await liveOrders.bring(record);
      const order = { ...live, ...changes, status: to };
      const isEnd = hasEnded(order);
      const isNews = isNew || (isEnd && !hasEnded(live));
      // After the end, deliverers can't read the room. Others show an end only 5 seconds later: if it is there sooner,
      // it was there before the tap.
      const wasOver = isEnd && Date.now() - tappedAt < patience;
      const isSaid = !isNews && ((await liveOrders.isSaid(order)) ?? wasOver);
      if (isEnd || !isSaid) {
        if (!(await liveOrders.updateOrderStatus(order, order_message, messageId))) return false;
      }
      if (isEnd) {
        await closeJob(record);
        ended.add(String(record.id));
      }
      // No second push: a remembered list may still offer an end that everybody has seen.
      if (isAgain || !isSaid) {
        const call = { id: record.id!, status: to };
        const isNoted = await calls.note(call);
        // Not awaited: whoever has tapped needn't wait for the push.
        void calls.send(call, undefined, isNoted);
      }
      return true;
    },

    catchUp: ({ id }) => mirror.followOthers(() => backend.order(id!)),
  };

  /** Updates the live copy of the agency's job, which has ended with its order. Customers can't see it. */
  async function closeJob({ id, user_id, delivery_order_id }: RealtimeOrder): Promise<void> {
    const me = (await users.getCurrentUser())?.id;
    if (!delivery_order_id || sameId(user_id, me)) return;
    // Refused to a deliverer after the end; the push to the customer follows all the same.
    const job = (await backend.order(id!).catch(letDenialsPass))?.order.delivery_order_id;
    if (job) await mirror.follow(() => backend.job(job)).catch(letDenialsPass);
  }

  const deliverer: StepKind<RealtimeOrder, DeliveryChoice, Assigned> = {
    changeBackend: ({ record, to, room }, how) => {
      const choice = {
        agency_id: to.agencyId ?? '',
        worker_id: to.workerId ?? '',
        delivery_type: to.type,
        grab_price: to.price ?? '',
        room_id: room!,
      };
      return orderService.updateDelivery(record, choice, how);
    },

    isInBackend: async ({ record, to, room }) => {
      const { delivery_type, delivery_room_id } = (await backend.order(record.id!)).order;
      return to.type ? delivery_room_id === room : !delivery_type;
    },

    tellEverybody: async ({ record }, answer, isAgain) => {
      const { delivery_order: job, delivery_room_id: room, worker_id, order_message } = answer;
      await liveOrders.bring(record);
      // A job may name its order with fewer fields.
      const ask = async () => ({ ...(job && (await backend.job(job.id!))), ...(await backend.order(record.id!)) });
      const isNewest = ({ delivery_room_id }: Partial<RealtimeOrder>) => (delivery_room_id || '') === (room || '');
      // Its agency may have sent somebody since.
      const text = (order: Partial<RealtimeOrder>) => (isWith(order, worker_id) ? order_message : delivererText(order));
      const { order, isCalled } = await mirror.follow(ask, { text, isNewest });
      if (!isNewest(order)) return false;
      const told = { before_worker_id: formerOf(record, order, isAgain) };
      if (!isCalled) await calls.send({ id: record.id!, worker_id, told }, order);
      return true;
    },

    catchUp: ({ id }) =>
      mirror.followOthers(async () => {
        const state = await backend.order(id!);
        return state.order.delivery_order_id ? backend.job(state.order.delivery_order_id) : state;
      }, delivererText),
  };

  return { status, deliverer };
}
