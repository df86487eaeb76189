import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { informationCircleOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Promotion } from '@/core/records/shop';
import { Carousel } from '@/shared/lists/carousel';

/** What the shop gives with an order, one line after the other. */
@Component({
  selector: 'app-shop-event-banner',
  imports: [Carousel, Icon, TranslatePipe],
  template: `
    <app-carousel
      class="upright"
      [items]="lines()"
      [every]="4000"
      [stopsAtTouch]="true"
      [dots]="false"
      [label]="'이벤트' | translate"
    >
      <ng-template let-line>
        <span>
          <span class="cut">{{ line }}</span>
          <app-icon [icon]="icon" />
        </span>
      </ng-template>
    </app-carousel>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      height: 46px;
      border: 1px solid var(--line);
      border-radius: var(--radius-button);
    }

    app-carousel {
      height: 100%;
    }

    span {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      height: 44px;
      padding: 0 var(--space-2);
    }

    .cut {
      display: block;
      flex: 1;
      height: auto;
      padding: 0;
    }

    app-icon {
      flex: none;
      color: var(--muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopEventBanner {
  protected readonly icon = informationCircleOutline;

  readonly promotions = input<readonly Promotion[]>([]);
  readonly freeDeliveryText = input('');
  protected readonly lines = computed(() =>
    [...this.promotions().map(({ text }) => text), this.freeDeliveryText()].filter(Boolean),
  );
}
