import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, alertOutline, snowOutline } from 'ionicons/icons';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { Product } from '@/core/records/product';
import { secondTap } from '@/core/second-tap';
import { BrowserService } from '@/shared/lists/browser-service';
import { justMoved } from '@/shared/once/just-moved';

import { RowPicture } from '../lists/row-picture';
import { AddToCart } from './add-to-cart';
import { ButtonQuantityModule } from './button-quantity';
import { CartService } from './cart-service';
import { CartState } from './cart-state';
import { ProductModalOpener } from './product-modal-opener';

/**
 * A product's picture in a list or a grid, with the shortest way into the cart in its corner. It follows
 * the cart by itself: its host hands over no line.
 *
 *   <app-product-cart-image-item [product]="product" [defaultImageSize]="80" />
 */
@Component({
  selector: 'app-product-cart-image-item',
  imports: [ButtonQuantityModule, Icon, RowPicture, TranslatePipe],
  templateUrl: './product-cart-image-item.html',
  styleUrl: './product-cart-image-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  host: {
    '[style.width.px]': 'side()',
    '[style.height.px]': 'side()',
    '[style.pointer-events]': "isMoving() ? 'none' : null",
  },
})
export class ProductCartImageItem {
  private readonly carts = inject(CartService);
  private readonly cart = inject(CartState);
  private readonly adding = inject(AddToCart);
  private readonly modal = inject(ProductModalOpener);
  private readonly screen = inject(BrowserService);
  private readonly sounds = inject(SoundService);
  private readonly toasts = inject(ToastService);

  readonly product = input.required<Product>();
  readonly rowCount = input(1);
  readonly defaultImageSize = input(135);

  protected readonly icons = { addOutline, alertOutline, snowOutline };
  protected readonly side = computed(() =>
    this.rowCount() === 1 ? this.defaultImageSize() : this.screen.gridItemWidth(16, this.rowCount(), 16),
  );
  protected readonly discount = computed(() => Math.round(this.product().discount ?? 0));
  protected readonly max = computed(() => (this.product().is_stock ? (this.product().stock ?? 0) : 100));

  private readonly line = computed(() => this.cart.markOf(this.product()));
  /** The quantity that the last tap wants, until the cart has it, so that quick taps add up. */
  private readonly asked = linkedSignal<unknown, number | undefined>({
    source: () => this.product().id,
    computation: () => undefined,
  });
  private taps = 0;
  /** Taps on "add" before the stepper has come. */
  private onTheWay = 0;
  protected readonly qty = computed(() => this.asked() ?? this.line().qty);
  private readonly hasOptions = computed(() => (this.product().option_sets_count ?? 0) >= 1);
  protected readonly isStepper = computed(() => this.qty() > 0 && !this.hasOptions());
  /** After the last "less" one more tap would hit the picture, which opens the dish. */
  protected readonly isMoving = justMoved(() => (this.isStepper() ? ['more', 'less'] : ['more']));

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // When the stepper comes or goes, the focus moves to the button that adds. After the last "less" this waits, or a
    // second press would add.
    effect(() => {
      const wait = this.isStepper() ? 0 : secondTap;
      if (!host.contains(document.activeElement)) return;
      setTimeout(() => {
        if (document.activeElement !== document.body) return;
        host.querySelector<HTMLElement>('button:last-of-type')?.focus({ preventScroll: true });
      }, wait);
    });
  }

  protected async addToCart(): Promise<void> {
    if (!this.product().is_order) {
      await this.toasts.warningBottomToast('메뉴를 준비중입니다');
      return;
    }
    const isFull = this.qty() + this.onTheWay >= this.max();
    if (isFull && !this.hasOptions()) {
      if (!this.max()) await this.toasts.warningBottomToast('품절이에요');
      return;
    }
    void this.sounds.playSelection();
    this.onTheWay++;
    try {
      await (this.hasOptions() ? this.modal.open(this.product()) : this.adding.addOne(this.product()));
    } finally {
      this.onTheWay--;
    }
  }

  protected async update(qty: number): Promise<void> {
    void this.sounds.playSelection();
    const tap = ++this.taps;
    const line = { ...this.line(), qty };
    this.asked.set(qty);
    try {
      await this.carts.changeQuantity(line);
    } finally {
      if (tap === this.taps) this.asked.set(undefined);
    }
  }
}
