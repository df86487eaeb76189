import { Signal, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';

import { Order } from '@/core/records/order';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { ConnectService } from '@/realtime/connect-service';
import { isOrderProgress } from '@/shared/once/is-order-progress';
import { tick } from '@/shared/once/tick';
import { ChatUtil } from '@/shared/rights/chat-util';
import { from } from 'rxjs';

/** The current user; undefined until the storage has answered. */
export const currentUser = (): Signal<User | null | undefined> => toSignal(from(inject(UserService).getCurrentUser()));

/** True while an action runs or the live database can't be reached: nothing new may begin. */
export function connecting(loading: Signal<boolean>): Signal<boolean> {
  const connect = inject(ConnectService);
  return computed(() => loading() || connect.disconnectRealtime());
}

/** What the bars ask about an order beside its status. Each signal changes only when its answer does. */
export function orderState(order: Signal<Order>, loading: Signal<boolean>) {
  const chatUtil = inject(ChatUtil);
  const now = tick();
  const isConnecting = connecting(loading);
  /** The order hasn't ended. */
  const inProgress = computed(() => chatUtil.progressOrder(order()));
  /** Whether the order can still be moved on; later it can only be closed. */
  const inWindow = computed(() => isOrderProgress(order(), now()));
  return {
    connecting: isConnecting,
    inProgress,
    inWindow,
    open: computed(() => !isConnecting() && inProgress() && inWindow()),
  };
}
