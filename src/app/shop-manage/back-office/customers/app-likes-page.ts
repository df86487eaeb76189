import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { from } from 'rxjs';

import { Auth } from '@/core/user/auth';
import { pagedList } from '@/shared/once/paged-list';
import { OfficeHeader } from '@/shared/page/office-header';
import { EditorTabs } from '@/shop-manage/catalogue/fields/editor-tabs';

import { OfficeContent } from '../office-content';
import { ProductLike, ProductLikeService, ShopLike, ShopLikeService } from './like-services';
import { VisitorRow } from './visitor-row';

type Like = ShopLike & ProductLike;

/** Who likes the shops and their dishes, for the shops to answer with a voucher. */
@Component({
  selector: 'app-app-likes',
  imports: [EditorTabs, IonToolbar, OfficeHeader, OfficeContent, VisitorRow],
  template: `
    <ion-header appOffice="찜 이벤트">
      <ion-toolbar>
        <app-editor-tabs name="likes" [tabs]="segments" [(chosen)]="appLikesSegId" (picked)="load()" />
      </ion-toolbar>
    </ion-header>
    <ion-content look="rows abreast" [appOfficeList]="list()">
      <ng-template let-like>
        <app-visitor-row [visitor]="like" [isManager]="isManager()" [isSendable]="!filterUserId">
          <span class="cut">{{ appLikesSegId() === 'shop' ? like.shop_name : like.product_name }}</span>
          <small class="muted">{{ like.updated_at }}</small>
        </app-visitor-row>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppLikesPage {
  private readonly shopLikeService = inject(ShopLikeService);
  private readonly productLikeService = inject(ProductLikeService);
  private readonly route = inject(ActivatedRoute).snapshot;

  protected readonly segments: { id: 'shop' | 'product'; text: string }[] = [
    { id: 'shop', text: '업소찜' },
    { id: 'product', text: '메뉴찜' },
  ];
  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });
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

  /** A list that has loaded is only asked for again by a pull. */
  protected load(): void {
    const { waiting, failed, loading, refresh } = this.list();
    if ((waiting() || failed()) && !loading()) void refresh();
  }

  private readonly query = (page: number) => ({ page: String(page), filter_user_id: this.filterUserId });
}
