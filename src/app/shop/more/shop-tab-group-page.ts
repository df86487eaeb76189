import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { searchOutline } from 'ionicons/icons';
import { map, tap } from 'rxjs';

import { Icon } from '@/core/icon';
import { Shell } from '@/platform/shell';
import { HeaderCart } from '@/shared/cart/header-cart';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { gridList } from '@/shop/menu/grid-list';
import { ProductGrid } from '@/shop/menu/product-grid';
import { afterOffice } from '@/shop/page/after-office';
import { ShopTabGroup } from '@/shop/tabs/records';

import { ShopTabGroupService } from './shop-tab-group-service';

/** All goods of a group. The tab of the shop shows only the first of them. */
@Component({
  selector: 'app-shop-tab-group-page',
  imports: [
    HeaderCart,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PageHeader,
    ProductGrid,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <ion-header appPage="" [back]="'/shops/' + id">
      <a class="round-button" [routerLink]="search" [attr.aria-label]="'검색' | translate">
        <app-icon [icon]="icon" />
      </a>
      <app-header-cart />
    </ion-header>
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      @if (products.waiting()) {
        <i></i>
      } @else if (products.rows().length) {
        <h1 class="section-title">{{ group()?.name }}</h1>
        @if (group()?.desc; as text) {
          <p class="muted">{{ text }}</p>
        }
      }
      <app-product-grid [list]="products" [none]="{ title: '메뉴가 없어요' }" />
    </ion-content>
  `,
  styles: `
    :host {
      --page: 100%;
    }

    h1,
    p {
      margin: 0;
      padding: 0 var(--edge);
    }

    h1 {
      padding-top: var(--space-2);
    }

    i {
      display: block;
      width: 70%;
      height: 24px;
      margin: var(--space-2) var(--edge) 0;
      border-radius: var(--radius-tag);
      background: var(--ground);
    }

    app-product-grid {
      padding-top: var(--space-4);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTabGroupPage implements OnInit {
  private readonly params = inject(ActivatedRoute).snapshot.paramMap;
  private readonly service = inject(ShopTabGroupService);
  private readonly shell = inject(Shell);
  protected readonly icon = searchOutline;

  protected readonly id = this.params.get('id')!;
  protected readonly search = `/shops/${this.id}/search-products`;
  private readonly shopTabGroupId = this.params.get('shop_tab_group_id')!;
  protected readonly group = signal<ShopTabGroup | undefined>(undefined);
  protected readonly products = gridList((page) =>
    this.service.getProducts(this.shopTabGroupId, { page, width: this.shell.width }).pipe(
      tap(({ shop_tab_group }) => this.group.set(shop_tab_group)),
      map(({ page_data }) => page_data),
    ),
  );
  protected readonly pull = pullToRefresh((event) => this.products.refresh(event));

  constructor() {
    afterOffice(() => void this.products.reread());
  }

  ngOnInit(): void {
    void this.products.refresh();
  }
}
