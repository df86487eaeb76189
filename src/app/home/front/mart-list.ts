import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';

import { Shop } from '@/core/records/shop';
import { reorderThreeOutline } from '@/shared/lists/first-icons';
import { ShopLink } from '@/shared/lists/shop-link';
import { Markup } from '@/shared/text/markup';

const martCategory = 2;

@Component({
  selector: 'app-mart-list',
  imports: [IonIcon, Markup, RouterLink, ShopLink, TranslatePipe],
  template: `
    @for (mart of martList(); track mart.id) {
      <a class="tile" [appShopLink]="mart">
        <img
          class="square"
          [src]="mart.thumb_url || 'assets/images/no-image.png'"
          alt=""
          width="64"
          height="64"
          loading="lazy"
        />
        <span class="name cut-2" [appMarkup]="mart.name"></span>
      </a>
    }
    <a class="tile" routerLink="/category-shops" [queryParams]="{ shop_category_id: category }">
      <span class="square list-icon"><ion-icon name="reorder-three-outline" aria-hidden="true" /></span>
      <span class="name">{{ '전체보기' | translate }}</span>
    </a>
  `,
  styleUrl: './shop-categories.scss',
  styles: `
    :host .tile {
      width: 64px;
    }

    .square {
      box-sizing: border-box;
      width: 64px;
      height: 64px;
      border: 1px solid var(--line);
      border-radius: 18px;
    }

    .name {
      font-size: var(--text-s);
    }
  `,
  host: { class: 'strip' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MartList {
  readonly martList = input<Shop[]>([]);
  protected readonly category = martCategory;

  constructor() {
    addIcons({ reorderThreeOutline });
  }
}
