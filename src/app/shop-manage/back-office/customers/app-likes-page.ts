import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { OfficeHeader } from '@/shared/lists/office-header';
import { pagedList } from '@/shared/once/paged-list';

import { OfficeRows } from '../office-rows';
import { ProductLike, ProductLikeService, ShopLike, ShopLikeService } from './like-services';
import { VisitorRow } from './visitor-row';

type Like = ShopLike & ProductLike;

const segments = [
  { value: 'shop', label: '업소찜' },
  { value: 'product', label: '메뉴찜' },
] as const;

/** Who likes the shops and their dishes, for the shops to answer with a voucher. */
@Component({
  selector: 'app-app-likes',
  imports: [IonToolbar, OfficeHeader, OfficeRows, TranslatePipe, VisitorRow],
  template: `
    <ion-header appOffice="찜 이벤트">
      <ion-toolbar>
        <div class="chip-row">
          @for (one of segments; track one.value) {
            <button
              class="chip"
              type="button"
              [attr.aria-pressed]="appLikesSegId() === one.value"
              (click)="choose(one.value)"
            >
              {{ one.label | translate }}
            </button>
          }
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content [columns]="2" [appOfficeRows]="list()">
      <ng-template let-like>
        <app-visitor-row [visitor]="like" [isSendable]="!filterUserId">
          <span class="cut">{{ appLikesSegId() === 'shop' ? like.shop_name : like.product_name }}</span>
          <small class="muted">{{ like.updated_at }}</small>
        </app-visitor-row>
      </ng-template>
    </ion-content>
  `,
  styleUrl: './visitors-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppLikesPage {
  private readonly shopLikeService = inject(ShopLikeService);
  private readonly productLikeService = inject(ProductLikeService);
  private readonly route = inject(ActivatedRoute).snapshot;

  protected readonly segments = segments;
  protected readonly filterUserId = this.route.queryParamMap.get('filterUserId') ?? '';
  protected readonly appLikesSegId = signal<'shop' | 'product'>(
    (this.route.paramMap.get('type') ?? this.route.queryParamMap.get('segId')) === 'product' ? 'product' : 'shop',
  );

  private readonly lists = {
    shop: pagedList<Like>((page) => this.shopLikeService.getAllMass(this.query(page))),
    product: pagedList<Like>((page) => this.productLikeService.getAllMass(this.query(page))),
  };
  protected readonly list = computed(() => this.lists[this.appLikesSegId()]);

  constructor() {
    void this.list().refresh();
  }

  /** A list that is here stays until it is pulled. */
  protected choose(segment: 'shop' | 'product'): void {
    this.appLikesSegId.set(segment);
    const { waiting, failed, loading, refresh } = this.list();
    if ((waiting() || failed()) && !loading()) void refresh();
  }

  private readonly query = (page: number) => ({ page: String(page), filter_user_id: this.filterUserId });
}
