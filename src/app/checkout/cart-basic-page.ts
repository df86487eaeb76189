import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { PageHeader } from '@/shared/lists/page-header';
import { CourierFee } from '@/shop/page/courier-fee';

import { CartCheck } from './cart-check';
import { CartClear } from './cart-clear';
import { CartCheckout } from './cart-checkout';
import { CartContent } from './cart-content';

/** The cart over the screen from which it was opened. */
@Component({
  selector: 'app-cart-basic',
  imports: [CartClear, CartCheckout, CartContent, IonContent, PageHeader],
  providers: [CartCheck, CourierFee],
  template: `
    <ion-header appPage="장바구니">
      <app-cart-clear />
    </ion-header>
    <ion-content>
      <app-cart-content />
    </ion-content>
    @if (check.items().length && !check.errorGetCheckout()) {
      <footer class="action-bar"><app-cart-checkout /></footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartBasicPage {
  protected readonly check = inject(CartCheck);

  /** Also when somebody comes back from a shop. */
  ionViewWillEnter(): void {
    void this.check.open();
  }
}
