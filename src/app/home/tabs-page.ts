import { ChangeDetectionStrategy, Component, Injector, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonTabBar } from '@ionic/angular/ion-tab-bar';
import { IonTabButton } from '@ionic/angular/ion-tab-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map } from 'rxjs';

import { FirstScreen } from '@/core/device/first-screen';
import { MissingCode } from '@/core/device/missing-code';
import { LoginEventService } from '@/core/events/login-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { UserNotificationEventService } from '@/realtime/notifications/user-notification-event-service';
import type { OrderSyncService } from '@/realtime/order-sync-service';
import { CartState } from '@/shared/cart/cart-state';

import { LightTabs } from './light-tabs';
import { matchPath, tabMap } from './tabs';

/** The first screen: the tabs, with what waits in each. It stays alive under every other screen. */
@Component({
  selector: 'app-tabs',
  imports: [Icon, IonTabBar, IonTabButton, LightTabs, TranslatePipe],
  templateUrl: './tabs-page.html',
  styleUrl: './tabs-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabsPage implements OnInit {
  private readonly auth = inject(Auth);
  private readonly cart = inject(CartState);
  private readonly firstScreen = inject(FirstScreen);
  private readonly injector = inject(Injector);
  private readonly missingCode = inject(MissingCode);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly userService = inject(UserService);

  /** Loaded after the first screen, to keep that small. */
  private readonly orders = signal<OrderSyncService | undefined>(undefined);
  private readonly unreadCount = signal(0);
  private readonly unreadCouponsCount = signal(0);
  private readonly url = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map((event) => event.urlAfterRedirects),
    ),
    { initialValue: this.router.url },
  );

  protected readonly tabs = computed(() =>
    tabMap.map((tab) => ({ ...tab, isCurrent: matchPath(tab, this.url()), badge: this.badge(tab.name) })),
  );

  constructor() {
    const events = inject(UserNotificationEventService);
    const follow = <T>(count: ReturnType<typeof signal<number>>, change: (now: number, value: T) => number) => ({
      next: (value: T) => count.update((now) => change(now, value)),
    });
    const untilDestroyed = <T>() => takeUntilDestroyed<T>();
    const { unreadCount, unreadCouponsCount } = this;
    const to = (_now: number, count: number) => count;
    const none = () => 0;
    events.getUnreadCountClearSubjectObservable().pipe(untilDestroyed()).subscribe(follow(unreadCount, none));
    events
      .getUnreadCountChangedSubjectObservable()
      .pipe(untilDestroyed())
      .subscribe(follow(unreadCount, (now) => Math.max(0, now - 1)));
    events.getUnreadCountResetSubjectObservable().pipe(untilDestroyed()).subscribe(follow(unreadCount, to));
    events
      .getUnreadCouponsCountClearSubjectObservable()
      .pipe(untilDestroyed())
      .subscribe(follow(unreadCouponsCount, none));
    events
      .getUnreadCouponsCountResetSubjectObservable()
      .pipe(untilDestroyed())
      .subscribe(follow(unreadCouponsCount, to));
    inject(LoginEventService)
      .getLogoutBeforeObservable()
      .pipe(untilDestroyed())
      .subscribe(() => {
        unreadCount.set(0);
        unreadCouponsCount.set(0);
      });
  }

  async ngOnInit(): Promise<void> {
    void this.followOrders();
    if (!(await this.userService.getCurrentUser())?.id) return;
    this.auth.myUnread().subscribe({
      next: ({ unread_count, unread_coupons_count }) => {
        this.unreadCount.set(unread_count || 0);
        this.unreadCouponsCount.set(unread_coupons_count || 0);
      },
      error: () => {},
    });
  }

  private async followOrders(): Promise<void> {
    await this.firstScreen.shown;
    const { OrderSyncService } = await this.missingCode.need(() => import('@/realtime/order-sync-service'));
    this.orders.set(this.injector.get(OrderSyncService));
  }

  protected playSelection(): void {
    void this.soundService.playSelection();
  }

  private badge(tab: string): { text: string | number; isNew?: boolean } | undefined {
    const counted = (count: number) => (count > 0 ? { text: count } : undefined);
    switch (tab) {
      case 'cart':
        return counted(this.cart.total());
      case 'order':
        return this.orders()?.isNewLabel() ? { text: '신규', isNew: true } : counted(this.orders()?.totalCount() ?? 0);
      case 'myinfo':
        return counted(this.unreadCount() + this.unreadCouponsCount());
      default:
        return undefined;
    }
  }
}
