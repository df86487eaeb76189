import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';

import { CartCheck } from './cart-check';

/** Empties the cart, after a question. */
@Component({
  selector: 'app-cart-clear',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (check.items().length) {
      <button
        class="round-button"
        type="button"
        [attr.aria-label]="'장바구니 비우기' | translate"
        (click)="check.deleteCartConfirm()"
      >
        <ion-icon [icon]="icon" aria-hidden="true" />
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartClear {
  protected readonly check = inject(CartCheck);
  protected readonly icon = trashOutline;
}
