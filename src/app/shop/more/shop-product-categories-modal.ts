import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ProductCategory } from '@/core/records/product';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ModalHeader } from '@/shared/lists/page-header';

import { ProductCategoryPage, ProductCategoryPageService } from './product-category-page-service';
import { ShopProductCategoriesItem } from './shop-product-categories-item';

/** Which part of the menu to search in. */
@Component({
  selector: 'app-shop-product-categories-modal',
  imports: [Empty, IonContent, ListSkeleton, ModalHeader, ShopProductCategoriesItem],
  template: `
    <ion-header appModal="메뉴" (closed)="close()" />
    <ion-content>
      @if (page(); as page) {
        <app-shop-product-categories-item
          [shopId]="shopId()"
          [productGridCategories]="page.product_grid_categories"
          [productNoGridCategories]="page.product_no_grid_categories"
          (chosen)="choose($event)"
        />
      } @else if (failed()) {
        <app-empty
          [empty]="{ title: '메뉴를 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="load()"
        />
      } @else {
        <app-list-skeleton type="list" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopProductCategoriesModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly service = inject(ProductCategoryPageService);

  readonly shopId = input.required<Id>();
  protected readonly page = signal<ProductCategoryPage | undefined>(undefined);
  protected readonly failed = signal(false);

  ngOnInit(): void {
    this.load();
  }

  protected load(): void {
    this.failed.set(false);
    this.service.getIndex(this.shopId()).subscribe({
      next: (page) => this.page.set(page),
      error: () => this.failed.set(true),
    });
  }

  protected choose({ id }: ProductCategory): void {
    void this.overlay.close({ product_category_id: id }, 'select');
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
