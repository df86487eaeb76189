import { Injectable, inject } from '@angular/core';

import { Id } from '../records/common';
import { inTurn } from '../storage/in-turn';
import { StorageService } from '../storage/storage-service';

const orderKey = 'tovelo:order_cache';
const foldedKey = 'tovelo:order_folded';

/** What this device remembers of orders: the one being paid at the gateway's page, and folded cards. */
@Injectable({ providedIn: 'root' })
export class OrderStorage {
  private readonly storage = inject(StorageService);
  private readonly inTurn = inTurn();

  setOrderCache = (order: unknown) => this.storage.set(orderKey, order);
  getOrderCache = <T extends object>() => this.storage.getRecord<T>(orderKey);

  setOrderFolded(id: Id, folded: boolean): Promise<void> {
    return this.inTurn(async () => this.storage.set(foldedKey, { ...(await this.folds()), [id]: folded }));
  }

  /** Undefined for an order whose card was never folded or unfolded; false while no card ever was. */
  async getOrderFolded(id: Id): Promise<boolean | undefined> {
    const folds = await this.folds();
    return folds ? folds[id] : false;
  }

  private folds = () => this.storage.getRecord<Record<Id, boolean>>(foldedKey);
}
