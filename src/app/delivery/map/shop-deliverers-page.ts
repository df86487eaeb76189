import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  linkedSignal,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { environment } from '@/core/environment';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { ShopService } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { pointOf } from '@/location/place-address';
import type { MapCamera, MapId, MapMarker } from '@/platform/map-view';
import { DeliveryWorker } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { AppMap } from '@/shared/map/map';
import { workerMarker } from '@/shared/map/marker-pictures';
import { PageHeader } from '@/shared/page/page-header';

import { joinWorkers } from './joined-workers';

const start = { lat: environment.defaultLat, lng: environment.defaultLng };

/** Everybody who delivers for one's shops, on one map. */
@Component({
  selector: 'app-shop-deliverers',
  imports: [AppMap, IonContent, IonFooter, IonSelect, IonSelectOption, PageHeader, TranslatePipe],
  template: `
    <ion-header appPage="배달직원현황" [back]="isDevice ? '/' : '/order'" />
    <ion-content [scrollY]="false">
      <app-map [camera]="camera()" [markers]="markers()" [(opened)]="opened" />
    </ion-content>
    <ion-footer>
      <p>
        {{ '위치검색가능' | translate }} <strong>{{ workers().length }}</strong>
      </p>
      <ion-select
        interface="action-sheet"
        [attr.aria-label]="'배달직원을 선택해주세요' | translate"
        [placeholder]="'선택 이동' | translate"
        [okText]="'선택' | translate"
        [cancelText]="'취소|단추' | translate"
        [interfaceOptions]="{ header: '배달직원을 선택해주세요' | translate }"
        (ionChange)="changeCurrentWorker($event.detail.value)"
      >
        @for (worker of workers(); track worker.id) {
          <ion-select-option [value]="worker.id">{{ lineOf(worker) }}</ion-select-option>
        }
      </ion-select>
    </ion-footer>
  `,
  styles: `
    ion-content {
      --padding-start: 0;
      --padding-end: 0;
    }

    ion-footer {
      display: flex;
      align-items: center;
      gap: var(--space-4);
      padding: var(--space-3) calc(var(--edge) + max(0px, (100% - var(--page)) / 2))
        calc(var(--space-3) + var(--ion-safe-area-bottom, 0px));
      border-top: 1px solid var(--line);
      background: var(--card);
    }

    p {
      flex: none;
      margin: 0;
      color: var(--muted);
    }

    strong {
      color: var(--ink);
    }

    ion-select {
      flex: 1;
      min-width: 0;
      min-height: var(--target);
      border: 1px solid var(--line);
      border-radius: var(--radius-input);

      --padding-start: var(--space-3);
      --padding-end: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopDeliverersPage implements OnInit {
  private readonly destroyed = inject(DestroyRef);
  private readonly language = inject(TranslateService);
  private readonly shopService = inject(ShopService);
  private readonly timestampToDate = inject(TimestampToDatePipe);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);
  protected readonly isDevice = inject(ActivatedRoute).snapshot.data['isDevice'] === true;

  private readonly shops = signal<ReadonlyMap<Id, DeliveryWorker[]>>(new Map());
  protected readonly workers = computed(() => joinWorkers(this.shops()));
  protected readonly camera = signal<MapCamera>({ ...start, zoom: this.isDevice ? 14 : 13 });
  protected readonly opened = signal<MapId | undefined>(undefined);
  private hasCentered = false;

  private readonly found = computed(() =>
    this.workers().flatMap((worker): MapMarker[] => {
      const point = pointOf(worker);
      const { id, name = '', email = '', order_id } = worker;
      const carried = `${this.carried()} ${worker.order_count ?? 0}`;
      const info = this.isDevice
        ? [name, carried, `ORDER ID ${order_id || ''}`]
        : [name, email, carried, ...(order_id ? [`${order_id}`] : []), '\u00a0', { strong: this.timeOf(worker) }];
      return point ? [{ ...workerMarker, ...point, id: id!, name, info }] : [];
    }),
  );

  protected readonly markers = linkedSignal<MapMarker[], MapMarker[]>({
    source: this.found,
    computation: (found, before) => (this.isDevice ? kept(found, before?.value) : found),
  });

  ngOnInit(): void {
    this.shopService.getMyshopIds().subscribe({ next: (ids) => ids.forEach((id) => this.follow(id)), error: () => {} });
  }

  protected lineOf(worker: DeliveryWorker): string {
    if (!pointOf(worker)) return this.language.instant('위치정보없음') as string;
    const { name, order_count = 0, order_id } = worker;
    const orders = `${this.carried()} ${order_count}${order_id ? `/${order_id}` : ''}`;
    return [name, orders, this.timeOf(worker)].join(' / ');
  }

  protected changeCurrentWorker(id: Id): void {
    const point = pointOf(this.workers().find((one) => sameId(one.id, id)));
    if (!point) return;
    this.camera.set({ ...point, time: 800 });
    if (this.isDevice) this.opened.set(id);
  }

  private follow(shopId: Id): void {
    this.workerRealtimeService
      .getShopWorkers(shopId)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (workers) => {
          this.shops.update((shops) => new Map(shops).set(shopId, workers));
          this.centerOnce();
        },
        error: (error: unknown) => console.warn('deliverers', error),
      });
  }

  /** Moves to the first deliverer once; from then on the map only moves by hand. */
  private centerOnce(): void {
    const point = pointOf(this.workers()[0]);
    if (!point || this.hasCentered) return;
    this.hasCentered = true;
    this.camera.set(point);
  }

  private carried = () => this.language.instant('진행주문') as string;
  private timeOf = ({ timestamp }: DeliveryWorker) => String(this.timestampToDate.transform(timestamp) ?? '');
}

/** On the shell's map markers stay, with the text that they had at first. */
function kept(found: MapMarker[], before: MapMarker[] = []): MapMarker[] {
  const shown = new Map(before.map((marker) => [marker.id, marker]));
  for (const marker of found) shown.set(marker.id, { ...marker, info: shown.get(marker.id)?.info ?? marker.info });
  return [...shown.values()];
}
