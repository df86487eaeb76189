import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForwardCircleOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ShopItem } from '@/home/lists/shop-item';
import { ShopLink } from '@/shared/lists/shop-link';
import { SafePipe } from '@/shared/text/safe';

import { Post } from './post-service';

/** A heading that leads to its shop, the text, and the shop itself. */
@Component({
  selector: 'app-post-part',
  imports: [Icon, RouterLink, SafePipe, ShopItem, ShopLink, TranslatePipe],
  template: `
    @let part = post();
    <header>
      <ng-content />
      @if (part.shop?.id) {
        <a class="name" [appShopLink]="part.shop!">
          <h2 [innerHTML]="part.name | safe: 'html'"></h2>
          <app-icon [icon]="icon" />
        </a>
      } @else if (!isFirst()) {
        <h2 [innerHTML]="part.name | safe: 'html'"></h2>
      }
      @if (part.subname) {
        <p class="muted" [innerHTML]="part.subname | safe: 'html'"></p>
      }
      @if (part.shop?.id; as id) {
        <a class="chip" [routerLink]="['/shops', id, 'reviews']">
          {{ part.shop?.name }} {{ '리뷰보기' | translate }}
          <app-icon [icon]="icon" />
        </a>
      }
    </header>
    <div class="rich-text ql" [innerHTML]="part.description | safe: 'html'"></div>
    @if (part.shop?.id) {
      <app-shop-item [shop]="part.shop!" [lines]="false" />
    }
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-5) 0;
      border-bottom: 1px solid var(--line);
    }

    header {
      display: grid;
      justify-items: center;
      gap: var(--space-2);
      padding: 0 var(--edge) var(--space-5);
      text-align: center;
      overflow-wrap: anywhere;
    }

    .name {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      min-height: var(--target);
      color: inherit;
      text-decoration: none;
    }

    h2,
    p {
      margin: 0;
    }

    h2 {
      font-size: var(--text-xl);
      font-weight: var(--weight-bold);
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }

    .chip {
      padding-block: var(--space-1);
      text-decoration: none;
      white-space: normal;
    }

    .rich-text {
      padding: 0 var(--edge) var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PostPart {
  protected readonly icon = chevronForwardCircleOutline;

  readonly post = input.required<Post>();
  /** Set for the article itself, which has no heading without a shop. */
  readonly isFirst = input(false);
}
