import { Injectable, inject } from '@angular/core';
import { Observable, take } from 'rxjs';

import { Id } from '@/core/records/common';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';

import { ConnectService } from './connect-service';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { Rs } from './realtime-paths';
import { DeliveryWorker, WorkerLocation } from './records';
import { Updates, copyFields, serverTime } from './updates';

/** Where deliverers are, and what they carry, as each shop and agency they work for sees it. */
@Injectable({ providedIn: 'root' })
export class WorkerRealtimeService {
  private readonly connection = inject(ConnectService);
  private readonly database = inject(RealtimeDatabase);
  private readonly rs = inject(Rs);
  private readonly userService = inject(UserService);

  async saveWorkerLocation(shopIds: Id[], agencyIds: Id[], lat: number, lng: number): Promise<boolean> {
    const me = await this.userService.getCurrentUser();
    if (!me?.id) return false;
    const update = this.saveLocationQuery(lat, lng, me);
    for (const id of shopIds) {
      this.saveShopWorkersQuery(id, lat, lng, me, update);
      this.saveWorkerShopsQuery(id, lat, lng, me, update);
    }
    for (const id of agencyIds) {
      this.saveAgencyWorkersQuery(id, lat, lng, me, update);
      this.saveWorkerAgenciesQuery(id, lat, lng, me, update);
    }
    await this.database.update(update);
    return true;
  }

  saveLocationQuery(lat: number, lng: number, user: User, update: Updates = {}): Updates {
    const home = `${this.rs.getWorkerLocationsHome()}/${user.id}`;
    copyFields(home, user, ['calling_code', 'telephone'], update);
    return savePosition(home, lat, lng, user, update);
  }

  saveShopWorkersQuery(shopId: Id, lat: number, lng: number, user: User, update: Updates = {}): Updates {
    return savePosition(this.shopWorker(shopId, user.id!), lat, lng, user, update);
  }

  saveAgencyWorkersQuery(agencyId: Id, lat: number, lng: number, user: User, update: Updates = {}): Updates {
    return savePosition(`${this.rs.getAgencyWorkersHome(agencyId)}/${user.id}`, lat, lng, user, update);
  }

  saveWorkerShopsQuery(shopId: Id, lat: number, lng: number, user: User, update: Updates = {}): Updates {
    return savePosition(`${this.rs.getWorkerShopsHome(user.id!)}/${shopId}`, lat, lng, user, update);
  }

  saveWorkerAgenciesQuery(agencyId: Id, lat: number, lng: number, user: User, update: Updates = {}): Updates {
    return savePosition(`${this.rs.getWorkerAgenciesHome(user.id!)}/${agencyId}`, lat, lng, user, update);
  }

  async createShopWorkerOrderInfo(shopId: Id, orderId: Id, workerId: Id): Promise<void> {
    await this.database.update(await this.createShopWorkerOrderInfoQuery(shopId, orderId, workerId));
  }

  /**
   * Writes the new number and no increment, which a repeated update would count twice. It belongs to the update that
   * gives the deliverer the order.
   */
  async createShopWorkerOrderInfoQuery(shopId: Id, orderId: Id, workerId: Id, update: Updates = {}): Promise<Updates> {
    const path = `${this.shopWorker(shopId, workerId)}/order_count`;
    update[path] = ((await this.count(path)) ?? 0) + 1;
    return this.updateShopWorkerOrderIdQuery(shopId, orderId, workerId, update);
  }

  async deleteShopWorkerOrderInfo(shopId: Id, workerId: Id): Promise<void> {
    const update = await this.deleteShopWorkerOrderInfoQuery(shopId, workerId);
    if (Object.keys(update).length) await this.database.update(update);
  }

  /** Does nothing for an agency's deliverer, who has no count at the shop. */
  async deleteShopWorkerOrderInfoQuery(shopId: Id, workerId: Id, update: Updates = {}): Promise<Updates> {
    const path = `${this.shopWorker(shopId, workerId)}/order_count`;
    const count = await this.count(path);
    if (count === null) return update;
    update[path] = Math.max(0, count - 1);
    return this.updateShopWorkerOrderIdQuery(shopId, '', workerId, update);
  }

  /**
   * Corrects the count by the deliverer's own list: two orders that begin or end at once may both have counted from the
   * same number.
   */
  async recount(shopId: Id, workerId: Id, carried: () => Promise<number>): Promise<void> {
    const path = `${this.shopWorker(shopId, workerId)}/order_count`;
    try {
      // An agency's deliverer has no count here.
      if ((await this.database.readValue(path)) === null) return;
      for (let now = await carried(), count = -1; now !== count; now = await carried()) {
        count = now;
        const write = () => this.database.change<number>(path, (held) => (held === count ? undefined : count));
        // Once more after a broken line.
        await write().catch(write);
      }
    } catch (error) {
      // Customers may not read the count, and needn't correct it.
      if (isRefusal(error)) return;
      console.warn('what the deliverer carries', error);
      this.connection.back.pipe(take(1)).subscribe(() => void this.recount(shopId, workerId, carried));
    }
  }

  updateShopWorkerOrderIdQuery(shopId: Id, orderId: Id, workerId: Id, update: Updates = {}): Updates {
    update[`${this.shopWorker(shopId, workerId)}/order_id`] = orderId;
    return update;
  }

  getShopWorkers(shopId: Id): Observable<DeliveryWorker[]> {
    return this.database.list(this.rs.getShopWorkersHome(shopId));
  }

  getAgencyWorkers(agencyId: Id): Observable<DeliveryWorker[]> {
    return this.database.list(this.rs.getAgencyWorkersHome(agencyId));
  }

  /** The entries' ids are those of the shops. */
  getWorkerShops(workerId: Id): Observable<DeliveryWorker[]> {
    return this.database.list(this.rs.getWorkerShopsHome(workerId));
  }

  getWorkerAgencies(workerId: Id): Observable<DeliveryWorker[]> {
    return this.database.list(this.rs.getWorkerAgenciesHome(workerId));
  }

  getWorkerLocation(workerId: Id): Observable<WorkerLocation | null> {
    return this.database.value(`${this.rs.getWorkerLocationsHome()}/${workerId}`);
  }

  getWorkerLocationOnce(workerId: Id): Promise<WorkerLocation | null> {
    return this.database.readValue(`${this.rs.getWorkerLocationsHome()}/${workerId}`);
  }

  /** Customers write there, too, and may write anything: what is no number counts as 0. */
  private async count(path: string): Promise<number | null> {
    const count = await this.database.readValue(path);
    return count === null ? null : Math.max(0, Number(count)) || 0;
  }

  private shopWorker = (shopId: Id, workerId: Id) => `${this.rs.getShopWorkersHome(shopId)}/${workerId}`;
}

/** One path per field, so that a report of the position leaves the entry's orders and readiness alone. */
function savePosition(home: string, lat: number, lng: number, user: User, update: Updates): Updates {
  copyFields(home, user, ['id', 'name', 'email', 'avatar_url'], update);
  update[`${home}/lat`] = lat;
  update[`${home}/lng`] = lng;
  update[`${home}/timestamp`] = serverTime;
  return update;
}
