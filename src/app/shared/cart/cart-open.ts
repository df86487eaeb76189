import { Directive, OnInit, effect, input } from '@angular/core';

/**
 * On a scrolling area: the floating cart button widens and shows its amount while the user scrolls up,
 * and shrinks to a circle on the way down. `isBlock` keeps it small.
 */
@Directive({
  selector: '[appCartOpen]',
  host: {
    '(ionScroll)': 'scrolled($event)',
    '(scrolledIndexChange)': 'indexChanged($event)',
  },
})
export class CartOpen implements OnInit {
  readonly cart = input<HTMLElement>();
  readonly cartText = input<HTMLElement>();
  readonly isBlock = input(false);
  private lastTop = 0;
  private lastIndex?: number;

  constructor() {
    // An empty cart has no amount to show.
    effect(() => this.isBlock() && this.close());
  }

  ngOnInit(): void {
    const button = this.cart();
    if (!button) return;
    button.style.transition = '0.1s linear';
    this.showText(false);
  }

  protected scrolled(event: Event): void {
    // The screen may be pulled beyond its top, and swings back.
    const top = Math.max(0, (event as CustomEvent<{ scrollTop: number }>).detail.scrollTop);
    const delta = top - this.lastTop;
    this.lastTop = top;
    if (this.isBlock() || delta > 0) this.close();
    else if (delta < 0) this.open();
  }

  /** The first visible row of a virtual list. */
  protected indexChanged(first: unknown): void {
    const index = Number(first);
    if (!this.isBlock() && this.lastIndex !== undefined && index < this.lastIndex) this.open();
    else this.close();
    this.lastIndex = index;
  }

  open(): void {
    this.shape({ backgroundPosition: '10px', width: '180px', borderRadius: '90px', textDecoration: 'none' });
    this.showText(true);
  }

  close(): void {
    this.shape({ backgroundPosition: 'center', width: '66px', borderRadius: '50%' });
    this.showText(false);
  }

  private shape(style: Partial<CSSStyleDeclaration>) {
    const button = this.cart();
    if (button) Object.assign(button.style, style);
  }

  private showText(shown: boolean) {
    const text = this.cartText();
    if (text && this.cart()) text.style.display = shown ? '' : 'none';
  }
}
