import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { add, closeOutline, mapSharp } from 'ionicons/icons';
import { Observable, Subscription, combineLatest, map, switchMap, tap } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { TelephonePipe } from '@/core/format/telephone';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { User } from '@/core/records/user';
import { Shell } from '@/platform/shell';
import { isRefusal } from '@/realtime/realtime-database';
import { DeliveryWorker } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { searchForUser } from '@/search/open-search-modals';
import { ListState } from '@/shared/lists/list-state';
import { RowPicture } from '@/shared/lists/row-picture';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { OfficeHeader } from '@/shared/page/office-header';

import { DeliveryService } from './delivery-service';
import { StatusDot } from './status-dot';

type ShopWorker = User & { is_approve?: boolean };

/** Who delivers for a shop, and where they are right now. */
@Component({
  selector: 'app-shop-workers',
  imports: [
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListState,
    OfficeHeader,
    RowPicture,
    StatusDot,
    TelephonePipe,
    TimestampToDatePipe,
    TranslatePipe,
  ],
  templateUrl: './shop-workers-page.html',
  styleUrls: ['./choice.scss', './shop-workers-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopWorkersPage {
  private readonly alertService = inject(AlertService);
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly shopService = inject(ShopService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);
  protected readonly deliveryService = inject(DeliveryService);
  protected readonly icons = { add, closeOutline, mapSharp };

  private readonly shopId = inject(ActivatedRoute).snapshot.paramMap.get('shop_id')!;
  private readonly mapPage = `/shop-manage/shop-deliverers${inject(Shell).isNative ? '-native' : ''}`;

  protected readonly list = pagedList<ShopWorker>(() =>
    this.shopService.getWorkersV2(this.shopId).pipe(map((data) => ({ data, total: data.length }))),
  );
  protected readonly shop = signal<Partial<Shop>>({});
  protected readonly changing = busy({ overlay: true });

  private readonly entries = signal<DeliveryWorker[]>([]);
  /** Deliverers without a known position. */
  private readonly unknown = signal<readonly Id[]>([]);
  private readonly listed = toObservable(this.list.rows);
  private live?: Subscription;

  protected readonly workers = computed(() =>
    this.list.rows().map((worker) => {
      const entry = this.entries().find(({ id }) => sameId(id, worker.id));
      const { lat, lng, status, timestamp } = entry ?? {};
      const is_approve = !!entry || worker.is_approve;
      return { ...worker, lat, lng, status, timestamp, is_approve, is_unknown: this.unknown().includes(worker.id!) };
    }),
  );

  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  ionViewWillEnter(): void {
    void this.list.refresh();
    this.shopService.getByIdPieces(this.shopId).subscribe({ next: (shop) => this.shop.set(shop), error: () => {} });
    this.live?.unsubscribe();
    this.live = this.getRealtimeShopWorkers().subscribe({
      next: (unknown) => this.unknown.set(unknown),
      error: (error: unknown) => console.warn('deliverers', error),
    });
  }

  ionViewWillLeave(): void {
    this.live?.unsubscribe();
  }

  protected async presentUserSearchModal(): Promise<void> {
    const { data } = await searchForUser(this.modals);
    if (data?.state === 'selected') await this.change(this.shopService.attachWorker(this.shopId, data.user.id!));
  }

  protected detachWorkerConfirm(id: Id): void {
    const detach = () => void this.change(this.shopService.detachWorker(this.shopId, id));
    void this.alertService.confirm('삭제하시겠습니까?', detach);
  }

  protected gotoShopDeliverers(): void {
    void this.router.navigateByUrl(this.mapPage);
  }

  private async change(request: Observable<unknown>): Promise<void> {
    try {
      await this.changing.run(() => request);
      await this.list.refresh();
    } catch {
      // The user has seen the error.
    }
  }

  /** Follows the shop's entries, and emits who has no position at all. */
  private getRealtimeShopWorkers(): Observable<Id[]> {
    return combineLatest([this.listed, this.workerRealtimeService.getShopWorkers(this.shopId)]).pipe(
      tap(([, entries]) => this.entries.set(entries)),
      switchMap(async ([workers]) => {
        const ids = workers.map(({ id }) => id!);
        // A refusal counts as none: positions can be read once somebody delivers for the shop.
        const hasNone = (id: Id) =>
          this.workerRealtimeService.getWorkerLocationOnce(id).then((place) => !place, isRefusal);
        const isUnknown = await Promise.all(ids.map(hasNone));
        return ids.filter((_, i) => isUnknown[i]);
      }),
    );
  }
}
