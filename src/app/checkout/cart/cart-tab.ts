import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';

import { CourierFee } from '@/shop/page/courier-fee';

import { CartCheck } from './cart-check';
import { CartClear } from './cart-clear';
import { CartCheckout } from './cart-checkout';
import { CartContent } from './cart-content';

/** The cart as a tab. Ionic keeps the page, which checks the cart again on each visit. */
@Component({
  selector: 'app-cart',
  imports: [
    CartCheckout,
    CartClear,
    CartContent,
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
        <ion-title>{{ '장바구니' | translate }}</ion-title>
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
export class CartTab {
  protected readonly check = inject(CartCheck);

  constructor() {
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd && /^\/cart($|[/?])/.test(event.urlAfterRedirects)),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.check.open());
  }
}
