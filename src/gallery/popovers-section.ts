import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';

import { PopoverController } from '@/core/overlays/popover-controller';
import { openPopover } from '@/shared/once/open-popover';
import { FilterGroup, FilterPopover, FilterResult } from '@/shared/popovers/filter-popover';
import { PopoverService } from '@/shared/popovers/popover-service';
import { ShopStatisticsPopover } from '@/shared/popovers/shop-statistics-popover';
import { openSocialSharing } from '@/shared/share/open-social-sharing';
import { SharedModule } from '@/shared/shared-module';

import { Piece } from './piece';

const fees = {
  ship_price: 15000,
  add_delivery_distance: 3,
  each_distance: 1,
  each_distance_price: 5000,
  currency: 'VND',
};
const cards = [
  { type: 'VC', no: '411111xxxxxx1111', until: '0728' },
  { type: 'MC', no: '555555xxxxxx4444', until: '1130' },
  { type: 'JC', no: '353011xxxxxx0000', until: '0129' },
  { type: 'AE', no: '378282xxxxxx0005', until: '0527' },
  { type: 'CUP', no: '620000xxxxxx0005', until: '0931' },
  { type: 'NP', no: '970400xxxxxx0018', until: '0307' },
  { type: '', no: '', until: '' },
];

@Component({
  selector: 'app-popovers-section',
  imports: [SharedModule, Piece],
  template: `
    <app-piece name="app-star-rating: to give"><app-star-rating [(rating)]="rating" /> {{ rating() }}</app-piece>
    <app-piece name="app-star-rating: to read">
      @for (size of ['small', 'medium', 'large']; track size) {
        <app-star-rating [size]="size" [readonly]="true" [rating]="3.5" />&nbsp;
      }
    </app-piece>
    <app-piece name="app-animated-like">
      <button class="button" type="button" aria-label="Like" (click)="liked.set(!liked())">
        <app-animated-like [liked]="liked()" [likeState]="liked() ? 'liked' : 'unliked'" />
      </button>
      <button class="button" type="button" aria-label="Like" (click)="liked.set(!liked())">
        <app-animated-like size="small" [liked]="liked()" [likeState]="liked() ? 'liked' : 'unliked'" />
      </button>
    </app-piece>
    <app-piece name="Popovers">
      <p class="pieces">
        <button class="button" type="button" (click)="hints.openHintPopover($event, hint)">Hint</button>
        <button class="button" type="button" (click)="hints.openDeliveryTipPopover($event, fees)">Delivery fee</button>
        <button class="button" type="button" (click)="hints.openDoorToDoorPopover($event)">To the door</button>
        <button class="button" type="button" (click)="filter($event)">Filter</button>
        <button class="button" type="button" (click)="statistics($event)">Statistics</button>
        <button class="button" type="button" (click)="share($event)">Share</button>
      </p>
      @if (filtered()['status']; as status) {
        Only {{ status }}
      }
    </app-piece>
    @for (card of cards; track card.type) {
      <app-piece [name]="'app-card-design: ' + (card.type || 'nothing known')">
        <app-card-design [cardNo]="card.no" [cardExp]="card.until" [cardType]="card.type" />
      </app-piece>
    }
  `,
  styles: `
    .pieces {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-2);
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PopoversSection {
  private readonly popovers = inject(PopoverController);
  protected readonly hints = inject(PopoverService);

  protected readonly cards = cards;
  protected readonly fees = fees;
  protected readonly hint = '프리미엄 상품을 구매한 업소가 표시되는 영역입니다';
  protected readonly rating = signal(4);
  protected readonly liked = signal(false);
  protected readonly filtered = signal<Record<string, string>>({});

  protected async filter(event: Event): Promise<void> {
    const status: FilterGroup = {
      type: 'select',
      name: 'status',
      label: 'Status',
      value: this.filtered()['status'] ?? '',
      options: [
        { value: 'pending', label: '주문접수' },
        { value: 'completed', label: '배달완료' },
      ],
    };
    const { data } = await openPopover<FilterPopover, FilterResult>(this.popovers, FilterPopover, event, {
      filterGroups: [status],
    });
    if (data) this.filtered.set(Object.fromEntries(data.filterGroups.map(({ name, value }) => [name, value])));
  }

  protected statistics(event: Event): void {
    void openPopover(this.popovers, ShopStatisticsPopover, event, { shopId: 1 }, { mode: 'md', translucent: true });
  }

  protected share(event: Event): void {
    const kakaoFeedTemplate = undefined;
    void openSocialSharing(this.popovers, event, { title: 'Bún Chả Cô Ba', routerUrl: '/shops/1', kakaoFeedTemplate });
  }
}
