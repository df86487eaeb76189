import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ProductCategory } from '@/core/records/product';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { ModalHeader } from '@/shared/page/page-header';

import { ProductCategoryPageService } from './product-category-page-service';
import { ShopProductCategoriesItem } from './shop-product-categories-item';

/** Which part of the menu to search in. */
@Component({
  selector: 'app-shop-product-categories-modal',
  imports: [IonContent, ListState, ModalHeader, ShopProductCategoriesItem],
  template: `
    <ion-header appModal="메뉴" (closed)="close()" />
    <ion-content>
      <app-list-state [list]="page" skeleton="list" failure="메뉴를 불러오지 못했습니다" />
      @if (page.value(); as page) {
        <app-shop-product-categories-item
          [shopId]="shopId()"
          [productGridCategories]="page.product_grid_categories"
          [productNoGridCategories]="page.product_no_grid_categories"
          (chosen)="choose($event)"
        />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopProductCategoriesModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly service = inject(ProductCategoryPageService);

  readonly shopId = input.required<Id>();
  protected readonly page = record(() => this.service.getIndex(this.shopId()));

  ngOnInit(): void {
    void this.page.refresh();
  }

  protected choose({ id }: ProductCategory): void {
    void this.overlay.close({ product_category_id: id }, 'select');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
