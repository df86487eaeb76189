import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { Empty, EmptyState } from '@/shared/lists/empty';

import { CartCheck } from './cart-check';
import { CartLines } from './cart-lines';

/** The cart, or a message when it is empty or couldn't be loaded. */
@Component({
  selector: 'app-cart-content',
  imports: [CartLines, Empty],
  template: `
    @if (check.errorGetCheckout()) {
      <app-empty [empty]="failure" (AddComment)="check.check()" />
    } @else if (check.items().length) {
      <app-cart-lines />
    } @else if (!check.loading()) {
      <app-empty [empty]="emptyCart" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CartContent {
  protected readonly check = inject(CartCheck);
  protected readonly failure: EmptyState = {
    title: '주문정보를 가져올수 없어요',
    button_text: '다시가져오기',
    button_event: 'add_comment',
  };
  protected readonly emptyCart: EmptyState = {
    title: '장바구니가 비었어요',
    image_name: 'cart-empty.png',
    button_text: '메뉴담으러가기',
    button_link: '/category-shops',
  };
}
