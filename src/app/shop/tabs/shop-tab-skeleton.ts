import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';

import { Shop } from '@/core/records/shop';
import { BrowserService } from '@/shared/lists/browser-service';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ShopDefaultProfileItem } from '@/shop/page/shop-default-profile-item';
import { ShopSalesItem } from '@/shop/page/shop-sales-item';

/** Where a tab's banner, facts and goods will stand, with what is known of the shop already. */
@Component({
  selector: 'app-shop-tab-skeleton',
  imports: [ListSkeleton, ShopDefaultProfileItem, ShopSalesItem],
  template: `
    <i [style.height.px]="height"></i>
    @if (!index()) {
      <section>
        @if (shop(); as shop) {
          <h1>{{ shop.name }}</h1>
          <app-shop-default-profile-item [id]="shop.id ?? ''" [shop]="shop" [loading]="true" [isOpen]="false" />
          <app-shop-sales-item [shop]="shop" [loading]="true" [isOpen]="false" />
        } @else {
          <app-list-skeleton type="shop-description" />
        }
      </section>
    }
    @for (group of [1, 2, 3]; track group) {
      <b></b>
      <div>
        @for (place of places; track place) {
          <i></i>
        }
      </div>
    }
  `,
  styles: `
    i,
    b {
      display: block;
      background: var(--ground);
    }

    section {
      display: grid;
      gap: var(--space-2);
      padding: var(--space-4) var(--edge);
    }

    h1 {
      margin: 0;
      font-size: var(--text-2xl);
    }

    b {
      width: 120px;
      height: 20px;
      margin: var(--space-5) var(--edge) var(--space-3);
      border-radius: var(--radius-tag);
    }

    div {
      display: flex;
      gap: var(--space-3);
      overflow: hidden;
      padding: 0 var(--edge) var(--space-10);

      i {
        flex: none;
        width: 135px;
        height: 135px;
        border-radius: var(--radius-picture);
      }
    }
  `,
  host: { 'aria-busy': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTabSkeleton {
  readonly shop = input<Shop>();
  readonly index = input(0);
  protected readonly height = inject(BrowserService).getHeightByRatio();
  protected readonly places = Array.from({ length: 8 }, (_, place) => place);
}
