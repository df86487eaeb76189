import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { locationOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';

/** Shops with whatever keeps them from selling; each leads to its editor. */
@Component({
  selector: 'app-shop-tiles',
  imports: [DecimalPipe, Icon, RouterLink, TranslatePipe],
  template: `
    <ul>
      @for (shop of shops(); track shop.id) {
        <li class="card">
          <a [routerLink]="'/shop-manage/shops/' + shop.id">
            <img [src]="shop.thumb_url || 'assets/images/no-image.png'" alt="" loading="lazy" width="72" height="72" />
            <div>
              <h2 class="cut-2">{{ shop.name }}</h2>
              <p>{{ '수정일' | translate }} | {{ shop.updated_at }}</p>
              @if (shop.owner; as owner) {
                <p>{{ '사장님' | translate }} | {{ owner.name }}</p>
              }
              <p><app-icon [icon]="icon" />{{ shop.distance ?? 0 | number: '1.0-1' }} Km</p>
              @if (!shop.user_id || !shop.is_approve || !shop.is_display) {
                <p class="tags">
                  @if (!shop.user_id) {
                    <span class="tag brand">{{ '오너연결필요' | translate }}</span>
                  }
                  @if (!shop.is_approve) {
                    <span class="tag brand">{{ '승인필요' | translate }}</span>
                  }
                  @if (!shop.is_display) {
                    <span class="tag brand">{{ '비전시중' | translate }}</span>
                  }
                </p>
              }
            </div>
          </a>
        </li>
      }
    </ul>
  `,
  styleUrl: './shop-tiles.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTiles {
  readonly shops = input.required<Partial<Shop>[]>();
  protected readonly icon = locationOutline;
}
