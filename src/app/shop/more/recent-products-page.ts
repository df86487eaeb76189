import { ChangeDetectionStrategy, Component, OnInit, inject, linkedSignal, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { trashBinOutline } from 'ionicons/icons';
import { from, map, of, switchMap } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ProductService } from '@/core/market/product-service';
import { RecentViewStorageService } from '@/core/market/recent-view-storage-service';
import { Id } from '@/core/records/common';
import { Shell } from '@/platform/shell';
import { HeaderCart } from '@/shared/cart/header-cart';
import { busy } from '@/shared/once/busy';
import { pageTop } from '@/shared/once/page-top';
import { PageHeader } from '@/shared/page/page-header';
import { gridList } from '@/shop/menu/grid-list';
import { ProductGrid } from '@/shop/menu/product-grid';
import { afterOffice } from '@/shop/page/after-office';

import { UserOrderProductService } from './user-order-product-service';

/** What somebody has looked at in a shop, and what they ordered there. */
@Component({
  selector: 'app-shop-recent-view-products',
  imports: [HeaderCart, Icon, IonContent, IonToolbar, PageHeader, ProductGrid, TranslatePipe],
  template: `
    <ion-header [appPage]="shopName()" [back]="'/shops/' + id">
      <button class="round-button" type="button" [attr.aria-label]="'삭제' | translate" (click)="confirmClear()">
        <app-icon [icon]="icon" />
      </button>
      <app-header-cart />
      <ion-toolbar>
        <div class="chip-row">
          @for (segment of segments; track segment.id) {
            <button
              class="chip"
              type="button"
              [attr.aria-pressed]="selectSegment() === segment.id"
              (click)="changeSegment(segment.id)"
            >
              {{ segment.text | translate }}
            </button>
          }
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      @if (selectSegment() === 'recent') {
        <app-product-grid [list]="recent" [none]="{ title: '최근 이력이 없어요' }" />
      } @else {
        <app-product-grid [list]="ordered" [none]="{ title: '최근 주문 이력이 없어요' }" />
      }
    </ion-content>
  `,
  styles: `
    :host {
      --page: 100%;
    }

    app-product-grid {
      display: block;
      padding-top: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecentProductsPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly productService = inject(ProductService);
  private readonly recentViewStorageService = inject(RecentViewStorageService);
  private readonly toastService = inject(ToastService);
  private readonly toTop = pageTop();
  private readonly userOrderProductService = inject(UserOrderProductService);
  private readonly width = inject(Shell).width;
  protected readonly icon = trashBinOutline;

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly segments = [
    { id: 'recent', text: '최근 이력' },
    { id: 'order-products', text: '최근 주문 이력' },
  ] as const;
  protected readonly selectSegment = signal<'recent' | 'order-products'>('recent');

  protected readonly recent = gridList(() =>
    from(this.recentViewStorageService.getShopProducts(this.id)).pipe(switchMap((ids) => this.seen(ids))),
  );
  protected readonly ordered = gridList(
    (page) =>
      this.userOrderProductService
        .userShopOrderProducts(this.id, { page, width: this.width })
        .pipe(map(({ page_data }) => page_data)),
    this.recent.rowCount,
  );
  /** Stays when the list has been cleared. */
  protected readonly shopName = linkedSignal<string | undefined, string>({
    source: () => this.recent.rows()[0]?.shop_name,
    computation: (name, before) => name ?? before?.value ?? '',
  });
  private readonly deleting = busy({ overlay: true });

  constructor() {
    afterOffice(() => {
      void this.recent.reread();
      if (!this.ordered.waiting()) void this.ordered.reread();
    });
  }

  ngOnInit(): void {
    void this.recent.refresh();
  }

  protected changeSegment(segment: 'recent' | 'order-products'): void {
    this.selectSegment.set(segment);
    void this.toTop();
    const isMissing = this.ordered.waiting() || this.ordered.failed();
    if (segment === 'order-products' && isMissing && !this.ordered.loading()) void this.ordered.refresh();
  }

  protected confirmClear(): void {
    if (this.selectSegment() === 'recent') {
      void this.alertService.confirm('최근 이력을 삭제하시겠습니까?', () => void this.clearRecentViewProducts());
    } else {
      void this.alertService.confirm(
        '최근 주문 이력을 삭제하시겠습니까?',
        () => void this.deleteUserShopOrderProducts(),
      );
    }
  }

  private async clearRecentViewProducts(): Promise<void> {
    await this.recentViewStorageService.clearShopProducts(this.id);
    await this.recent.refresh();
  }

  private async deleteUserShopOrderProducts(): Promise<void> {
    try {
      await this.deleting.run(() => this.userOrderProductService.deleteUserShopOrderProducts(this.id));
    } catch {
      // The user has seen the error.
      return;
    }
    void this.toastService.successTopToast('삭제되었습니다');
    await this.ordered.refresh();
  }

  private seen(ids: Id[]) {
    if (!ids.length) return of({ data: [], total: 0 });
    const asked = this.productService.getProductsByParams({ ids: ids.join(','), width: this.width });
    return asked.pipe(map(({ products, row_count }) => ({ data: products, total: products.length, row_count })));
  }
}
