import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { cartOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

import { CartEventService } from './cart-event-service';
import { CartService } from './cart-service';

/** The icon of the cart button. It jumps when the cart's quantity changes, a moment after the tap that did it. */
@Component({
  selector: 'app-animated-add-to-cart',
  imports: [Icon],
  template: `<app-icon [icon]="icon" />`,
  styleUrl: './animated-add-to-cart.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: { '[class]': 'state()', '[class.moved]': 'moved()', '(click)': 'toggleLikeState()' },
})
export class AnimatedAddToCart {
  protected readonly icon = cartOutline;
  protected readonly state = signal<'shakestart' | 'shakeend'>('shakestart');
  /** False at first, so that nothing moves when the screen opens. */
  protected readonly moved = signal(false);
  private readonly timers = new Set<ReturnType<typeof setTimeout>>();

  constructor() {
    inject(CartEventService)
      .getCartItemTotalObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.toggleSoon());
    void inject(CartService)
      .getCartItemTotal()
      .then((total) => total && this.toggleSoon());
    inject(DestroyRef).onDestroy(() => this.timers.forEach(clearTimeout));
  }

  toggleLikeState(): void {
    this.moved.set(true);
    this.state.update((state) => (state === 'shakestart' ? 'shakeend' : 'shakestart'));
  }

  private toggleSoon() {
    this.timers.add(setTimeout(() => this.toggleLikeState(), 300));
  }
}
