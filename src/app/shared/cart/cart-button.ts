import { ChangeDetectionStrategy, Component, ElementRef, inject, input } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';

import { AnimatedAddToCart } from './animated-add-to-cart';
import { CartState } from './cart-state';

/**
 * The floating way to the cart on list screens. With `appCartOpen` it shows the amount while there is time to read it.
 *
 *   <ion-content [scrollEvents]="true" appCartOpen [cart]="cart.element" [isBlock]="cart.isEmpty()">
 *     <app-cart-button #cart slot="fixed" />
 */
@Component({
  selector: 'app-cart-button',
  imports: [AnimatedAddToCart, MycurrencyPipe, TranslatePipe],
  template: `
    <button type="button" (click)="open()">
      <span class="only-heard">{{ '장바구니' | translate }}</span>
      <app-animated-add-to-cart />
      <span class="amount">{{ cart.amount() | mycurrency: cart.currency() }}</span>
      @if (cart.total(); as total) {
        <span class="count-badge">{{ total }}</span>
      }
    </button>
  `,
  styleUrl: './cart-button.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartButton {
  protected readonly cart = inject(CartState);
  private readonly nav = inject(NavController);
  private readonly toasts = inject(ToastService);
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** Most screens open the cart over themselves; the others lead to its tab. */
  readonly page = input<'/cart-basic' | '/cart'>('/cart-basic');

  isEmpty(): boolean {
    return !this.cart.total();
  }

  protected async open(): Promise<void> {
    if (this.isEmpty()) await this.toasts.warningMiddleToast('메뉴를 선택해 주세요');
    else if (this.page() === '/cart') await this.nav.navigateRoot('/cart');
    else await this.nav.navigateForward('/cart-basic');
  }
}
