import { ChangeDetectionStrategy, Component } from '@angular/core';

import { SharedModule } from '@/shared/shared-module';

import { Piece } from './piece';

@Component({
  selector: 'app-status-section',
  imports: [SharedModule, Piece],
  template: `
    @for (type of ['delivery', 'reservation', 'packing']; track type) {
      <app-piece [name]="'Orders: ' + type">
        <p>
          <span class="tag" [class]="type | orderTypeColor">{{ '배달정보' | orderTypeLabel: type }}</span>
          @for (status of [0, 1, 2, 3, 4, 5, 6]; track status) {
            <span class="tag" [class]="status | orderStatusColor">{{ status | fixedOrderStatusLabel: type }}</span>
          }
        </p>
      </app-piece>
    }
    <app-piece name="Couriers">
      <p>
        @for (status of courier; track status) {
          <span class="tag" [class]="status | lalamoveStatusColor">{{ status | lalamoveStatusMessage }}</span>
        }
      </p>
    </app-piece>
    <app-piece name="Payments and requests">
      <p>
        @for (status of payment; track status) {
          <span class="tag" [class]="status | defaultStatusColor">{{ status }}</span>
        }
      </p>
    </app-piece>
  `,
  styles: `
    p {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin: 0;
    }

    .tag {
      white-space: normal;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatusSection {
  protected readonly courier = ['ASSIGNING_DRIVER', 'ON_GOING', 'PICKED_UP', 'COMPLETED', 'CANCELED', 'EXPIRED'];
  protected readonly payment = ['pending', 'processing', 'temporary-completed', 'completed', 'canceled', 'refunded'];
}
