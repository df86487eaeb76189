import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, locationOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { CourierOrder } from '@/core/records/courier';

import { RidePage, callLink } from './ride-page';

/** The courier's ride among an order's details. */
@Component({
  selector: 'app-lalamove-order-item',
  imports: [Icon, TranslatePipe],
  template: `
    @let ride = lalamoveApiOrder();
    <header>
      <h2>{{ '라라무브' | translate }}</h2>
      @if (ride.share_link) {
        <button class="round-button" type="button" [attr.aria-label]="'위치보기' | translate" (click)="openLocation()">
          <app-icon [icon]="icons.locationOutline" />
        </button>
      }
    </header>
    <p class="status">
      <strong>{{ ride.lalamove_status }}</strong>
      <span class="muted">{{ '상태' | translate }}</span>
    </p>
    @if (ride.driver; as driver) {
      <div class="driver">
        <img [src]="driver.photo || 'assets/images/no-image.png'" alt="" width="48" height="48" />
        <div>
          <strong>{{ driver.name }}</strong>
          <small>{{ '전화번호' | translate }} {{ driver.phone }}</small>
          <small>{{ '번호판' | translate }} {{ driver.plate_number }}</small>
        </div>
        <a class="round-button" [href]="callLink(driver.phone)" [attr.aria-label]="'전화' | translate">
          <app-icon [icon]="icons.callOutline" />
        </a>
      </div>
    }
  `,
  styleUrl: './lalamove-order-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LalamoveOrderItem {
  private readonly ridePage = inject(RidePage);
  protected readonly icons = { callOutline, locationOutline };
  protected readonly callLink = callLink;

  readonly lalamoveApiOrder = input.required<CourierOrder>();

  protected openLocation(): void {
    this.ridePage.open(this.lalamoveApiOrder().share_link);
  }
}
