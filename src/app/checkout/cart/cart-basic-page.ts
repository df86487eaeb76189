import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';

import { BreadcrumbDefault } from '@/shared/page/breadcrumb-default';
import { CourierFee } from '@/shop/page/courier-fee';

import { CartCheck } from './cart-check';
import { CartCheckout } from './cart-checkout';
import { CartClear } from './cart-clear';
import { CartContent } from './cart-content';

/** The cart as a page of its own, with a way back to where it was opened. */
@Component({
  selector: 'app-cart-basic',
  imports: [
    BreadcrumbDefault,
    CartCheckout,
    CartClear,
    CartContent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    TranslatePipe,
  ],
  providers: [CartCheck, CourierFee],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button defaultHref="/" /></ion-buttons>
        @if (check.loading()) {
          <ion-title>{{ '장바구니' | translate }}</ion-title>
        } @else {
          <app-breadcrumb-default [links]="links()" />
        }
        <ion-buttons slot="end"><app-cart-clear /></ion-buttons>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <app-cart-content />
    </ion-content>
    @if (check.items().length && !check.errorGetCheckout()) {
      <footer class="action-bar"><app-cart-checkout /></footer>
    }
  `,
  styles: `
    :host {
      --page: 880px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartBasicPage {
  protected readonly check = inject(CartCheck);
  protected readonly links = computed(() => {
    const shop = this.check.shop();
    return [{ label: 'Home', href: '/' }, { label: shop?.name, href: `/shops/${shop?.id}` }, { label: '장바구니' }];
  });

  /** Checks the cart again, also when somebody comes back from a shop. */
  ionViewWillEnter(): void {
    void this.check.open();
  }
}
