import { Injectable, inject } from '@angular/core';

import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { hasEnded } from '@/core/records/order-status';
import { sameId } from '@/core/records/same-id';

import { RealtimeDatabase, isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { RealtimeOrder } from './records';
import { Updates } from './updates';
import { WorkerRealtimeService } from './worker-realtime-service';

/** The fields that decide where an order's copies are, and who is in its room. */
export interface OrderPlace {
  id?: Id;
  status?: Id;
  user_id?: Id;
  shop_id?: Id;
  worker_id?: Id | null;
  room_id?: string;
  shop?: { user_id?: Id };
}

/**
 * Where an order lies in the database, and the rules for all who write there: a copy is whole or not there, and an ended
 * order stays ended.
 */
@Injectable({ providedIn: 'root' })
export class OrderCopies {
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);

  master = ({ id }: OrderPlace) => `${this.rs.getOrdersHome()}/${id}`;
  shops = ({ id, shop_id }: OrderPlace) => `${this.rs.getShopOrdersHome(shop_id!)}/${id}`;
  customers = ({ id, user_id }: OrderPlace) => `${this.rs.getUserProcessOrdersHome(user_id!)}/${id}`;
  /** The copy among the customer's past orders. */
  past = ({ id, user_id }: OrderPlace) => `${this.rs.getUserCompleteOrdersHome(user_id!)}/${id}`;
  workers = ({ id, worker_id }: OrderPlace) => (worker_id ? [`${this.rs.getWorkerOrdersHome(worker_id)}/${id}`] : []);

  /** The copies of those who have to act on the order; they go when it ends. */
  open = (order: OrderPlace) => [this.customers(order), this.shops(order), ...this.workers(order)];

  /** Takes the order from its deliverer, who leaves the room without a word. */
  withoutWorkerQuery(order: OrderPlace, update: Updates = {}): Updates {
    for (const copy of this.workers(order)) update[copy] = null;
    const { worker_id: worker, room_id: room } = order;
    // Owners who deliver in person stay in their own room.
    const isVisitor = worker && !sameId(worker, order.shop?.user_id) && !sameId(worker, order.user_id);
    if (isVisitor && room) {
      update[`${this.rs.getChatUsersHome(room)}/${worker}`] = null;
      update[`${this.rs.getChatActivitiesHome(worker)}/${room}`] = null;
    }
    return update;
  }

  /** Sets the order's status, unless it has it. Resolves to false when others have taken it further. */
  async reach(order: OrderPlace): Promise<boolean> {
    return (await this.moveOn(order)) || sameId(await this.status(order), order.status);
  }

  private async moveOn(order: OrderPlace): Promise<boolean> {
    const move = () =>
      this.database.change<Id>(`${this.master(order)}/status`, (status) =>
        hasEnded({ status }) || Number(status) >= Number(order.status) ? undefined : order.status,
      );
    return move().catch((error: Error) => {
      // The line broke, and nobody knows whether before or after the move.
      if (error.message !== 'disconnect') throw error;
      return move();
    });
  }

  status = (order: OrderPlace) => this.database.readValue<Id>(`${this.master(order)}/status`);

  /** Answers false when the order has ended meanwhile: then nobody writes into its copies any more. */
  async update(order: OrderPlace, update: Updates): Promise<boolean> {
    try {
      await this.database.update(await this.thoseThere([this.master(order), ...this.open(order)], update));
      return true;
    } catch (error) {
      if (isRefusal(error) && hasEnded({ status: await this.status(order) })) return false;
      throw error;
    }
  }

  addUserCompleteOrder(order: RealtimeOrder, update: Updates = {}): Updates {
    update[this.past(order)] = order;
    return update;
  }

  /** Marks the order as reviewed. */
  async review(order: OrderPlace): Promise<void> {
    const copies = [this.master(order), this.past(order)];
    const update = Object.fromEntries(copies.map((copy) => [`${copy}/saved_point`, true]));
    await this.database.update(await this.thoseThere(copies, update));
  }

  /** Leaves out fields of copies that don't exist: they would pass for an order. */
  private async thoseThere(copies: string[], update: Updates): Promise<Updates> {
    const paths = Object.keys(update);
    const isPartOf = (copy: string) => (path: string) => path.startsWith(`${copy}/`);
    const touched = copies.filter((copy) => !(copy in update) && paths.some(isPartOf(copy)));
    const ids = await Promise.all(touched.map((copy) => this.database.readValue(`${copy}/id`)));
    const missing = touched.filter((_, i) => ids[i] === null);
    return Object.fromEntries(Object.entries(update).filter(([path]) => !missing.some((copy) => isPartOf(copy)(path))));
  }

  /** Corrects how many orders the shop sees a deliverer carry. */
  recount(shopId: Id, workerId: Id): Promise<void> {
    const list = this.rs.getWorkerOrdersHome(workerId);
    // Only orders of this shop, whose id may be a text.
    const forShop = [Number(shopId), String(shopId)].map((is) => ({ by: 'shop_id', is }));
    return this.workerRealtimeService.recount(shopId, workerId, async () => {
      const orders = await Promise.all(forShop.map((range) => this.database.readList<Partial<Order>>(list, range)));
      return orders.flat().filter(({ delivery_type }) => delivery_type !== 'agency').length;
    });
  }
}
