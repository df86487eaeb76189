import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { navigateOutline } from 'ionicons/icons';
import { EMPTY, Observable, catchError, firstValueFrom, switchMap } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Auth } from '@/core/user/auth';
import { DeliveryBusiness, UserService } from '@/core/user/user-service';
import { GeolocationService } from '@/location/geolocation-service';
import { pointOf } from '@/location/place-address';
import type { MapPoint } from '@/platform/map-view';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { DeliveryWorker } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { busy } from '@/shared/once/busy';
import { justMoved } from '@/shared/once/just-moved';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { DeliveryService, StatusIcon, distanceText } from './delivery-service';
import { LocationTrackerService } from './location-tracker-service';
import { StatusDot } from './status-dot';

type Kind = 'shop' | 'agency';

/** For a position, in milliseconds: it may take two tries of 7 seconds. */
const patience = 15_000;

/** A deliverer's own page: for whom they ride today, and whether those see where they are. */
@Component({
  selector: 'app-worker-home',
  imports: [
    Empty,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    IonToggle,
    ListSkeleton,
    PageHeader,
    StatusDot,
    TimestampToDatePipe,
    TranslatePipe,
  ],
  templateUrl: './worker-home-page.html',
  styleUrl: './worker-home-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerHomePage implements OnInit {
  private readonly auth = inject(Auth);
  private readonly deliveryService = inject(DeliveryService);
  private readonly geolocationService = inject(GeolocationService);
  private readonly orderSyncService = inject(OrderSyncService);
  private readonly toastService = inject(ToastService);
  private readonly tracker = inject(LocationTrackerService);
  private readonly userService = inject(UserService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);
  protected readonly icon = navigateOutline;

  private readonly userId = signal<Id | undefined>(undefined);
  protected readonly isWorker = signal(false);
  protected readonly isReporting = signal(false);
  protected readonly here = signal<MapPoint | undefined>(undefined);
  private readonly isLate = signal(false);
  /** Until a position comes after all. */
  protected readonly isLost = computed(() => this.isLate() && !this.here());

  private readonly contracts = signal<Record<Kind, DeliveryBusiness[]> | undefined>(undefined);
  protected readonly failed = signal(false);
  protected readonly switching = busy();

  private readonly live = {
    shop: this.follow([] as DeliveryWorker[], (id) => this.workerRealtimeService.getWorkerShops(id)),
    agency: this.follow([] as DeliveryWorker[], (id) => this.workerRealtimeService.getWorkerAgencies(id)),
  };
  protected readonly me = this.follow(null, (id) => this.workerRealtimeService.getWorkerLocation(id));

  /** The notice about a missing position pushes the switches down. */
  protected readonly isMoving = justMoved(() => [this.isLost()]);
  protected readonly isWaiting = computed(() => !this.contracts() && !this.failed());
  protected readonly canSwitch = computed(() => !!this.here() && this.canLeave());
  /** Going off duty takes no position: the phone may have lost it since. */
  protected readonly canLeave = computed(() => !!this.contracts() && !this.switching());
  protected readonly myLocationIcon = computed((): StatusIcon => {
    if (!this.isReporting()) return 'circle-gray';
    return pointOf(this.me()) ? 'circle-green' : 'circle-yellow';
  });

  protected readonly sections = computed(() =>
    [
      { kind: 'shop' as const, text: '배달요청 업소목록' },
      { kind: 'agency' as const, text: '배달요청 대행사목록' },
    ].map((section) => ({
      ...section,
      businesses: (this.contracts()?.[section.kind] ?? []).map((business) => {
        const entry = this.live[section.kind]().find(({ id }) => sameId(id, business.id));
        const worker = { ...business.worker, status: entry?.status, timestamp: entry?.timestamp };
        return {
          ...business,
          worker,
          icon: this.deliveryService.workerStatusIcon(worker),
          distance: distanceText(this.here(), business),
        };
      }),
    })),
  );

  protected readonly pull = pullToRefresh(async (event) => {
    await this.getMyDeliveryBusiness();
    await (event.target as HTMLIonRefresherElement).complete();
  });

  async ngOnInit(): Promise<void> {
    const [user, isWorker, isReporting] = await Promise.all([
      this.userService.getCurrentUser(),
      this.auth.isWorker(),
      this.userService.getIsLocationWatch(),
    ]);
    this.userId.set(user?.id);
    this.isWorker.set(isWorker);
    if (isWorker) this.isReporting.set(isReporting);
    else await this.setReporting(false);
    void this.getUserPosition();
    void this.getMyDeliveryBusiness();
  }

  protected async getMyDeliveryBusiness(): Promise<void> {
    this.failed.set(false);
    try {
      const { contract_shops, contract_agencies } = await firstValueFrom(this.userService.getMyDeliveryBusiness());
      this.contracts.set({ shop: contract_shops, agency: contract_agencies });
    } catch {
      this.failed.set(true);
    }
  }

  protected async getUserPosition(): Promise<void> {
    this.isLate.set(false);
    // Browsers wait for as long as nobody answers their question.
    const limit = setTimeout(() => this.isLate.set(true), patience);
    try {
      const { coords } = await this.geolocationService.getUserPosition();
      this.here.set({ lat: coords.latitude, lng: coords.longitude });
    } catch (error) {
      console.info('no position', error);
      this.isLate.set(true);
    } finally {
      clearTimeout(limit);
    }
  }

  /** Positions are reported while the deliverer is ready for at least one business. */
  protected async toggleWorkerReady(type: Kind, business: DeliveryBusiness, isReady: boolean): Promise<void> {
    const here = this.here();
    if (!here && isReady) {
      void this.toastService.warningTopToast('위치정보가 없습니다');
      return;
    }
    const mark = (worker: Partial<DeliveryBusiness['worker']>) => {
      const marked = (one: DeliveryBusiness) =>
        one.id === business.id ? { ...one, worker: { ...one.worker, ...worker } } : one;
      this.contracts.update((known) => known && { ...known, [type]: known[type].map(marked) });
    };
    // Set at once: otherwise a failure would change nothing, and the switch wouldn't move back.
    mark({ is_ready: isReady });
    try {
      await this.switching.run(() =>
        this.userService.toggleDeliveryBusinessReady(type, business.id, {
          is_ready: isReady ? '1' : '0',
          order_count: this.orderSyncService.workerOrders().length,
          ...(here ?? pointOf(this.me())),
        }),
      );
    } catch {
      await this.getMyDeliveryBusiness();
      // It may have worked, and only the answer was lost. Without a line, who wants to leave is followed no more.
      const now = this.contracts()?.[type].find(({ id }) => id === business.id);
      if (!!now?.worker.is_ready !== isReady || (isReady && this.failed())) return;
    }
    mark({ is_approve: true });
    const { shop, agency } = this.contracts()!;
    await this.setReporting([...shop, ...agency].some(({ worker }) => worker.is_ready));
  }

  protected async setReporting(isOn: boolean): Promise<void> {
    this.isReporting.set(isOn);
    await this.userService.saveIsLocationWatch(isOn);
    await (isOn ? this.tracker.startTracking() : this.tracker.stopTracking());
  }

  /** What the live database says about this deliverer, as long as the page is there. */
  private follow<T>(first: T, changes: (id: Id) => Observable<T>) {
    const now = signal(first);
    toObservable(this.userId)
      .pipe(
        switchMap((id) => (id ? changes(id) : EMPTY)),
        catchError((error: unknown) => {
          console.warn('deliverer', error);
          return EMPTY;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((value) => now.set(value));
    return now.asReadonly();
  }
}
