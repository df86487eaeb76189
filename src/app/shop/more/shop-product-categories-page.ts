import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chatbubbleOutline, searchOutline, timerOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { ProductCategory } from '@/core/records/product';
import { HeaderCart } from '@/shared/cart/header-cart';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { CallLink } from '@/shared/outside/call-link';
import { PageHeader } from '@/shared/page/page-header';
import { Inquiry } from '@/shop/page/inquiry';

import { ProductCategoryPageService } from './product-category-page-service';
import { ShopProductCategoriesItem } from './shop-product-categories-item';

/** The parts of a shop's menu, and the short ways to its people. */
@Component({
  selector: 'app-shop-product-categories',
  imports: [
    CallLink,
    HeaderCart,
    Icon,
    IonContent,
    ListState,
    PageHeader,
    RouterLink,
    ShopProductCategoriesItem,
    TranslatePipe,
  ],
  template: `
    <ion-header [appPage]="page.value()?.shop?.name ?? ''" [back]="'/shops/' + id">
      <a class="round-button" [routerLink]="search" [attr.aria-label]="'검색' | translate">
        <app-icon [icon]="icons.searchOutline" />
      </a>
      <app-header-cart />
    </ion-header>
    <ion-content>
      <app-list-state [list]="page" skeleton="list" failure="메뉴를 불러오지 못했습니다" />
      @if (page.value(); as page) {
        @let shop = page.shop;
        <nav>
          <a class="card" href [appCall]="shop" (click)="sounds.playSelection()">
            <app-icon [icon]="icons.callOutline" />{{ '전화문의' | translate }}
          </a>
          <button class="card" type="button" [disabled]="!shop.is_question" (click)="inquiry.gotoQuestion(shop)">
            <app-icon [icon]="icons.chatbubbleOutline" />{{ '채팅문의' | translate }}
          </button>
          <a class="card" [routerLink]="['/shops', id, 'recent-view-products']">
            <app-icon [icon]="icons.timerOutline" />{{ '최근이력' | translate }}
          </a>
        </nav>
        <app-shop-product-categories-item
          [shopId]="id"
          [productGridCategories]="page.product_grid_categories"
          [productNoGridCategories]="page.product_no_grid_categories"
          (chosen)="gotoProductSearch($event)"
        />
      }
    </ion-content>
  `,
  styles: `
    nav {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      gap: var(--space-2);
      padding: var(--space-4) var(--edge);
      border-bottom: var(--space-2) solid var(--ground);
    }

    .card {
      display: grid;
      justify-items: center;
      align-content: center;
      gap: var(--space-1);
      min-height: 76px;
      padding: var(--space-2);
      color: inherit;
      font: inherit;
      font-size: var(--text-s);
      font-weight: var(--weight-strong);
      text-align: center;
      text-decoration: none;
      cursor: pointer;

      &:disabled {
        color: var(--muted);
        opacity: 0.6;
        cursor: default;
      }

      app-icon {
        font-size: 24px;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopProductCategoriesPage implements OnInit {
  private readonly router = inject(Router);
  private readonly service = inject(ProductCategoryPageService);
  protected readonly inquiry = inject(Inquiry);
  protected readonly sounds = inject(SoundService);
  protected readonly icons = { callOutline, chatbubbleOutline, searchOutline, timerOutline };

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly search = `/shops/${this.id}/search-products`;
  protected readonly page = record(() => this.service.getIndex(this.id));

  ngOnInit(): void {
    void this.page.refresh();
  }

  protected gotoProductSearch({ id }: ProductCategory): void {
    void this.router.navigate([this.search], { queryParams: { categoryId: id } });
  }
}
