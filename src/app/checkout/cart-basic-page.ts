import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { trashOutline } from 'ionicons/icons';

import { Empty } from '@/shared/lists/empty';
import { PageHeader } from '@/shared/lists/page-header';
import { CourierFee } from '@/shop/courier-fee';

import { CartCheck } from './cart-check';
import { CartCheckout } from './cart-checkout';
import { CartLines } from './cart-lines';
import { emptyCart } from './empty-cart';

/** The cart over the screen from which it was opened. */
@Component({
  selector: 'app-cart-basic',
  imports: [CartCheckout, CartLines, Empty, IonContent, IonIcon, PageHeader, TranslatePipe],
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
      @if (check.errorGetCheckout()) {
        <app-empty
          [empty]="{ title: '주문정보를 가져올수 없어요', button_text: '다시가져오기', button_event: 'add_comment' }"
          (AddComment)="check.check()"
        />
      } @else if (check.items().length) {
        <app-cart-lines />
      } @else if (!check.loading()) {
        <app-empty [empty]="emptyCart" />
      }
    </ion-content>
    @if (check.items().length && !check.errorGetCheckout()) {
      <footer class="action-bar"><app-cart-checkout /></footer>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartBasicPage implements OnInit {
  protected readonly check = inject(CartCheck);
  protected readonly emptyCart = emptyCart;

  constructor() {
    addIcons({ trashOutline });
  }

  ngOnInit(): void {
    void this.check.open();
  }
}
