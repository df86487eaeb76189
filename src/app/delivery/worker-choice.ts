import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  input,
  model,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormsModule } from '@angular/forms';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';

import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { ShopService } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { DeliveryWorker } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { RowPicture } from '@/shared/lists/row-picture';

import { DeliveryService } from './delivery-service';
import { StatusDot } from './status-dot';

/** One of a shop's or an agency's deliverers: how near each is to the shop right now, and what they carry already. */
@Component({
  selector: 'app-worker-choice',
  imports: [FormsModule, IonProgressBar, RowPicture, StatusDot, TimestampToDatePipe, TranslatePipe],
  template: `
    @if (!entries()) {
      <ion-progress-bar type="indeterminate" />
    }
    <ul class="rows" role="radiogroup" [attr.aria-label]="'배달원' | translate">
      @for (worker of workers(); track worker.id) {
        <li>
          <label class="row">
            <img alt="" width="44" height="44" [appRowPicture]="worker.avatar_url" />
            <span>
              <strong><app-status-dot [icon]="deliveryService.workerStatusIcon(worker)" />{{ worker.name }}</strong>
              <small>
                {{ '진행주문' | translate }} <b>{{ worker.order_count ?? 0 }}</b>
                <i>|</i>
                {{ deliveryService.workerShopDistance(worker, shop()) | translate }}
              </small>
              <small>{{ '최종업데이트' | translate }} {{ worker.timestamp | timestampToDate }}</small>
            </span>
            <input type="radio" name="worker" [value]="'' + worker.id" [(ngModel)]="chosen" />
          </label>
        </li>
      } @empty {
        @if (entries()) {
          <li class="nobody">{{ '데이터가 없습니다' | translate }}</li>
        }
      }
    </ul>
  `,
  styleUrl: './choice.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WorkerChoice implements OnInit {
  private readonly destroyed = inject(DestroyRef);
  private readonly shopService = inject(ShopService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);
  protected readonly deliveryService = inject(DeliveryService);

  readonly shopId = input.required<Id>();
  /** The agency whose deliverers to show; without it, the shop's own. */
  readonly agencyId = input<Id>();
  /** The deliverer's id as text, or nothing. */
  readonly chosen = model<Id>('');

  protected readonly shop = signal<Partial<Shop>>({});
  protected readonly entries = signal<DeliveryWorker[] | undefined>(undefined);
  /** An entry without a name is no deliverer, but left over from an order. */
  protected readonly workers = computed(() => (this.entries() ?? []).filter(({ name }) => name));
  /** False when the chosen deliverer no longer works here. */
  readonly hasChosen = computed(() => this.workers().some(({ id }) => sameId(id, this.chosen())));

  ngOnInit(): void {
    const agency = this.agencyId();
    const deliverers = agency
      ? this.workerRealtimeService.getAgencyWorkers(agency)
      : this.workerRealtimeService.getShopWorkers(this.shopId());
    deliverers.pipe(takeUntilDestroyed(this.destroyed)).subscribe({
      next: (workers) => this.entries.set(workers),
      error: (error: unknown) => {
        console.warn('deliverers', error);
        this.entries.update((known) => known ?? []);
      },
    });
    this.shopService.getByIdLocation(this.shopId()).subscribe({ next: (shop) => this.shop.set(shop), error: () => {} });
  }
}
