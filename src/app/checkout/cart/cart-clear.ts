import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { trashOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

import { CartCheck } from './cart-check';

/** Empties the cart, after a question. */
@Component({
  selector: 'app-cart-clear',
  imports: [Icon, TranslatePipe],
  template: `
    @if (check.items().length) {
      <button
        class="round-button"
        type="button"
        [attr.aria-label]="'장바구니 비우기' | translate"
        (click)="check.deleteCartConfirm()"
      >
        <app-icon [icon]="icon" />
      </button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartClear {
  protected readonly check = inject(CartCheck);
  protected readonly icon = trashOutline;
}
