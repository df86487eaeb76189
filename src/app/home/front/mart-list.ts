import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { ShopLink } from '@/shared/lists/shop-link';
import { reorderThreeOutline } from '@/shared/page/first-icons';
import { Markup } from '@/shared/text/markup';

const martCategory = 2;

@Component({
  selector: 'app-mart-list',
  imports: [Icon, Markup, RouterLink, ShopLink, TranslatePipe],
  template: `
    @if (martList(); as marts) {
      @for (mart of marts; track mart.id) {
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
        <span class="square list-icon"><app-icon [icon]="icon" /></span>
        <span class="name">{{ '전체보기' | translate }}</span>
      </a>
    } @else {
      @for (tile of placeholders; track $index) {
        <span class="tile"><i class="square"></i><i class="text"></i></span>
      }
    }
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
      // A long word may use the gap beside its tile, but not the next name's place.
      max-width: 72px;
      font-size: var(--text-s);
    }

    // Most names take two lines.
    .text {
      margin-bottom: 21px;
    }
  `,
  host: { class: 'strip' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MartList {
  protected readonly icon = reorderThreeOutline;

  protected readonly category = martCategory;
  protected readonly placeholders = Array.from({ length: 8 });

  /** Undefined while they load, with placeholders in their places. */
  readonly martList = input<Shop[]>();
}
