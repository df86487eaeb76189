import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { chevronDown } from 'ionicons/icons';

import { LocationEventService } from '@/core/events/location-event-service';
import { Icon } from '@/core/icon';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';

/** Heads a list of what is near, and leads to where another place is chosen. */
@Component({
  selector: 'app-place-link',
  imports: [Icon, RouterLink],
  template: `
    <a class="address" routerLink="/delivery-address/delivery">
      <span class="cut">{{ address() }}</span><app-icon [icon]="icon" />
    </a>
  `,
  styles: `
    .address {
      display: inline-flex;
      align-items: center;
      gap: var(--space-1);
      max-width: 100%;
      min-height: var(--target);
      color: inherit;
      font-size: var(--text-l);
      text-decoration: none;
    }

    app-icon {
      flex: none;
      color: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlaceLink {
  private readonly isLocating = inject(LocationEventService).isLocating;
  private readonly userService = inject(UserService);
  protected readonly icon = chevronDown;

  /** Undefined until storage has answered. */
  readonly place = input.required<OrderShip | null | undefined>();
  /** "…" while the position is being found. */
  protected readonly address = computed(() => {
    const isAwaited = this.place() === undefined || (!this.place() && this.isLocating());
    return isAwaited ? '…' : this.userService.getOrderShipDisplay(this.place());
  });
}
