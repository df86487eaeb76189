import { Signal, computed, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ShopCustomer } from '@/core/records/shop-customer';
import { changedByBoth, merge } from '@/shared/once/merge';

type Change = Partial<Pick<ShopCustomer, 'is_block' | 'memo'>>;

export interface HeldCustomer {
  /** The record with all changes, also those that are still being saved. */
  readonly record: Signal<ShopCustomer>;
  /** The changes on their way. */
  readonly changes: Signal<readonly Change[]>;
  show(customer: ShopCustomer): void;
  /** Resolves to the record as it is stored then. Rejects after the old value is back and the record is loaded anew. */
  save(change: Change): Promise<ShopCustomer>;
}

/**
 * A customer's record while somebody edits it. The backend takes only whole records, so changes are saved one after the
 * other, each on top of what is stored by then. `mayReplace` is asked before somebody else's memo is lost.
 */
export function heldCustomer(
  service: Pick<ShopCustomerService, 'getById' | 'update'>,
  mayReplace: (memo: string) => Promise<boolean>,
): HeldCustomer {
  const stored = signal<ShopCustomer>({ shop_comments: [] });
  const changes = signal<readonly Change[]>([]);
  /** The memo that was there when somebody began to write one that isn't stored yet. */
  let seen: Change = {};
  /** The memo that was sent last, which may be stored although no answer came. */
  let sent: Change = {};
  let last: Promise<unknown> = Promise.resolve();

  const send = async (change: Change) => {
    if ('memo' in change) seen = { memo: stored().memo, ...seen };
    try {
      const theirs = await firstValueFrom(service.getById(stored().id!));
      const before = { ...stored(), ...(theirs.memo === sent.memo ? sent : seen) };
      const mine = { ...before, ...change };
      if (changedByBoth(before, mine, theirs).includes('memo') && !(await mayReplace(theirs.memo ?? '')))
        throw new DOMException('', 'AbortError');
      const customer = merge(before, mine, theirs);
      if ('memo' in change) sent = { memo: change.memo };
      await firstValueFrom(service.update(customer));
      stored.set(customer);
      if ('memo' in change) seen = sent = {};
      return customer;
    } finally {
      changes.update((all) => all.filter((one) => one !== change));
    }
  };

  const reload = async () => {
    const customer = await firstValueFrom(service.getById(stored().id!)).catch(() => undefined);
    if (customer) stored.set(customer);
  };

  return {
    record: computed(() => Object.assign({}, stored(), ...changes()) as ShopCustomer),
    changes,
    show: (customer) => stored.set(customer),
    save: (change) => {
      changes.update((all) => [...all, change]);
      const sent = last.then(() =>
        send(change).catch(async (reason: unknown) => {
          await reload();
          throw reason;
        }),
      );
      last = sent.catch(() => undefined);
      return sent;
    },
  };
}
