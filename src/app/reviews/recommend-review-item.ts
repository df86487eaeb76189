import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { StarRating } from '@/shared/popovers/star-rating';
import { Markup } from '@/shared/text/markup';

import { ShopComment } from './records';
import { maskedName, readText } from './sight';

@Component({
  selector: 'app-recommend-review-item',
  imports: [Markup, StarRating],
  template: `
    <button type="button" [class.fixed]="fixedHeight()" (click)="open()">
      <span class="text">
        <strong class="cut">{{ shopComment().shop_name }}</strong>
        <span class="by muted">
          {{ maskedName(shopComment()) }}
          <app-star-rating [rating]="shopComment().rating ?? 0" [readonly]="true" size="small" />
        </span>
        <span class="cut-2" [appMarkup]="readText(shopComment())"></span>
      </span>
      @if (shopComment().thumb_url; as picture) {
        <img [src]="picture" alt="" width="70" height="70" loading="lazy" />
      }
    </button>
  `,
  styleUrl: './recommend-review-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecommendReviewItem {
  private readonly router = inject(Router);

  protected readonly maskedName = maskedName;
  protected readonly readText = readText;

  readonly shopComment = input.required<ShopComment>();
  readonly fixedHeight = input(false);

  protected open(): void {
    const { id, shop_id } = this.shopComment();
    if (id) void this.router.navigate(['/shops', shop_id, 'reviews'], { queryParams: { shop_category_id: '' } });
  }
}
