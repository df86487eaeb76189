import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';

import { ProductService } from '@/core/market/product-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { ModalHeader } from '@/shared/page/page-header';

import { ShopComment } from './records';
import { ShopCommentViewItem } from './shop-comment-view-item';

@Component({
  selector: 'app-product-shop-comments-modal',
  imports: [IonContent, IonRefresher, IonRefresherContent, ListState, ModalHeader, MoreRows, ShopCommentViewItem],
  template: `
    <ion-header [appModal]="productName()" (closed)="close()" />
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state
        [list]="list"
        skeleton="product-shop-comment"
        [none]="{ title: '리뷰가 없어요' }"
        failure="리뷰를 불러오지 못했습니다"
      />
      @for (review of list.rows(); track review.id) {
        <app-shop-comment-view-item [shopComment]="review" />
      }
      <app-more-rows [list]="list" />
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductShopCommentsModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly productService = inject(ProductService);

  readonly productId = input.required<Id>();
  readonly productName = input('');
  protected readonly list = pagedList((page) =>
    this.productService.getProductShopComments<ShopComment>(this.productId(), { page }),
  );
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  ngOnInit(): void {
    void this.list.refresh();
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
