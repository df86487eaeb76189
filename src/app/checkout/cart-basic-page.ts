import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';

import { PageHeader } from '@/shared/lists/page-header';
import { CourierFee } from '@/shop/courier-fee';

import { CartCheck } from './cart-check';
import { CartCheckout } from './cart-checkout';
import { CartContent } from './cart-content';

/** The cart over the screen from which it was opened. */
@Component({
  selector: 'app-cart-basic',
  imports: [CartCheckout, CartContent, IonContent, IonIcon, PageHeader, TranslatePipe],
  providers: [CartCheck, CourierFee],
  template: `
    <ion-header appPage="장바구니">
      @if (check.items().length) {
        <button
          class="round-button"
          type="button"
          [attr.aria-label]="'장바구니 비우기' | translate"
          (click)="check.deleteCartConfirm()"
        >
          <ion-icon name="trash-outline" aria-hidden="true" />
        </button>
      }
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

  constructor() {
    addIcons({ trashOutline });
  }

  /** Also when somebody comes back from a shop. */
  ionViewWillEnter(): void {
    void this.check.open();
  }
}
