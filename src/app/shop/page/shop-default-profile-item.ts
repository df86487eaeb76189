import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonPopover } from '@ionic/angular/ion-popover';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, imagesOutline, informationCircleOutline, star } from 'ionicons/icons';

import { DateToTimePipe } from '@/core/format/date-to-time';
import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { Shop } from '@/core/records/shop';

/** What people think of a shop: stars, reviews, likes, orders. Each leads to more. */
@Component({
  selector: 'app-shop-default-profile-item',
  imports: [DateToTimePipe, DecimalPipe, Icon, IonPopover, RouterLink, TranslatePipe],
  templateUrl: './shop-default-profile-item.html',
  styles: `
    // The page places both lines.
    :host {
      display: contents;
    }

    .more {
      order: 1;
      font-size: var(--text-s);
    }

    div {
      grid-column: 1 / -1;
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0 var(--space-2);
      min-height: 24px;
    }

    div:not(.more) > :not(.tag) + :not(.tag, .pictures)::before {
      margin-inline-end: var(--space-2);
      color: var(--line);
      content: '|';
    }

    // These take several lines on a narrow screen, and none should begin with a bar.
    div.more {
      column-gap: var(--space-4);
    }

    app-icon {
      vertical-align: -2px;
    }

    .pictures {
      margin-inline-start: auto;
      font-size: 20px;
    }

    .together {
      display: flex;
      gap: var(--space-3);
    }

    .star {
      color: var(--star);
    }

    a,
    button {
      position: relative;
      padding: 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-decoration: none;
      cursor: pointer;
    }

    // The finger gets its 44 px.
    a::after,
    button::after {
      position: absolute;
      inset: -12px -4px;
      content: '';
    }

    .place {
      width: 60%;
      height: 14px;
      border-radius: var(--radius-tag);
      background: var(--ground);
    }

    dl {
      margin: 0;
      padding: var(--space-4);
    }

    dl p {
      display: flex;
      justify-content: space-between;
      gap: var(--space-4);
      margin: var(--space-1) 0 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopDefaultProfileItem {
  protected readonly icons = { chevronForward, imagesOutline, informationCircleOutline, star };

  readonly id = input.required<Id>();
  readonly shop = input.required<Shop>();
  readonly loading = input(false);
  /** Whether the lesser facts show, too. */
  readonly isOpen = input(true);

  protected readonly likes = computed(() => {
    const { likes_count, product_likes_count } = this.shop();
    return (likes_count ?? NaN) + (product_likes_count ?? NaN) || 0;
  });
  protected readonly info = `store-statistics-${++count}`;
}

let count = 0;
