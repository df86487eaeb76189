import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { cartOutline } from '@/shared/page/first-icons';

import { CartState } from './cart-state';

/** The way to the cart in a page's header, with how much is in it. */
@Component({
  selector: 'app-header-cart',
  imports: [Icon, TranslatePipe],
  template: `
    <button class="round-button" type="button" [attr.aria-label]="'장바구니' | translate" (click)="gotoCartBasic()">
      <app-icon [icon]="icon" />
      @if (cart.total(); as total) {
        <span class="count-badge">{{ total }}</span>
      }
    </button>
  `,
  styles: `
    :host {
      position: relative;
      display: inline-block;
    }

    .count-badge {
      position: absolute;
      top: 0;
      inset-inline-end: -2px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HeaderCart {
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  protected readonly cart = inject(CartState);
  protected readonly icon = cartOutline;

  protected gotoCartBasic(): void {
    if (this.cart.total()) void this.router.navigateByUrl('/cart-basic');
    else void this.toastService.warningMiddleToast('메뉴를 선택해 주세요');
  }
}
