import { ChangeDetectionStrategy, Component, OnInit, computed, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopService } from '@/core/market/shop-service';
import { CartButton } from '@/shared/cart/cart-button';
import { CartOpen } from '@/shared/cart/cart-open';
import { HeaderCart } from '@/shared/cart/header-cart';
import { ListState } from '@/shared/lists/list-state';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { ProductCartItem } from '@/shop/menu/product-cart-item';
import { afterOffice } from '@/shop/page/after-office';

import { Ranking } from './rankings';

/** A shop's dishes, the best first, to be put into the cart right here. Which ranking it is, the route says. */
@Component({
  selector: 'app-shop-ranking',
  imports: [
    CartButton,
    CartOpen,
    HeaderCart,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListState,
    PageHeader,
    ProductCartItem,
    TranslatePipe,
    VirtualRows,
  ],
  template: `
    <ion-header [appPage]="shopName()" [back]="'/shops/' + id"><app-header-cart /></ion-header>
    <ion-content [scrollEvents]="true" appCartOpen [cart]="cart.element" [isBlock]="cart.isEmpty()">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      @if (products.rows().length || (ranking.isHeaded && !products.waiting())) {
        <h1 class="section-title">{{ ranking.heading | translate }}</h1>
      }
      <app-list-state [list]="products" skeleton="menu-list-full" [none]="{ title: ranking.none }" />
      <app-virtual-rows [rows]="products.rows()" [more]="products" [height]="100" [narrowest]="340">
        <ng-template let-product><app-product-cart-item role="listitem" [product]="product" /></ng-template>
      </app-virtual-rows>
      <app-cart-button #cart slot="fixed" />
    </ion-content>
  `,
  styles: `
    :host {
      --page: 1040px;
    }

    h1 {
      padding: var(--space-4) var(--edge) var(--space-2);
    }

    // The last dish can be scrolled out from under the cart.
    ion-content {
      --padding-bottom: 96px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RankingPage implements OnInit {
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly shopService = inject(ShopService);
  protected readonly id = this.route.paramMap.get('id')!;
  protected readonly ranking = this.route.data['ranking'] as Ranking;

  protected readonly products = pagedList((page) => this.ranking.load(this.shopService, this.id, page));
  protected readonly shopName = computed(() => this.products.rows()[0]?.shop_name ?? '');
  protected readonly pull = pullToRefresh((event) => this.products.refresh(event));

  constructor() {
    afterOffice(() => void this.products.reread());
  }

  ngOnInit(): void {
    void this.products.refresh();
  }
}
