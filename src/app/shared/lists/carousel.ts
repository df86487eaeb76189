import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  TemplateRef,
  afterNextRender,
  afterRenderEffect,
  contentChild,
  effect,
  inject,
  input,
  model,
  output,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';

/**
 * Slides that follow the finger, by the browser's own scrolling.
 *
 *   <app-carousel [items]="banners()" [every]="4000" [label]="'이벤트' | translate">
 *     <ng-template let-banner><img [src]="banner.url" alt="" /></ng-template>
 *   </app-carousel>
 *
 * How many stand side by side is the host's business: `--slide: 50%`.
 */
@Component({
  selector: 'app-carousel',
  imports: [NgTemplateOutlet],
  template: `
    <ul #track [attr.aria-label]="label()" (scroll)="follow()" (pointercancel)="held = true">
      @for (item of items(); track $index) {
        <li><ng-container *ngTemplateOutlet="slide(); context: { $implicit: item }" /></li>
      }
    </ul>
    @if (dots() && items().length > 1) {
      <span class="dots" aria-hidden="true">
        @for (item of items(); track $index) {
          <i [class.here]="$index === index()"></i>
        }
      </span>
    }
  `,
  styleUrl: './carousel.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Carousel<T> {
  readonly items = input.required<readonly T[]>();
  readonly label = input('');
  readonly dots = input(true);
  /** Milliseconds after which the next slide comes by itself, for all or for each; 0 for never. */
  readonly every = input<number | ((item: T) => number)>(0);
  /** Whether the slides stop moving by themselves after a swipe. */
  readonly stopsAtTouch = input(false);
  /** The slide in sight. Setting it shows that one at once, also at the start. */
  readonly index = model(0);
  /** The slide at which it has come to rest. */
  readonly rested = output<number>();

  protected readonly slide = contentChild.required(TemplateRef);
  private readonly track = viewChild.required<ElementRef<HTMLElement>>('track');
  /** True after a swipe, which cancels the pointer; a tap doesn't. */
  protected held = false;
  /** The slide that the scrolling has reached, and the carousel's width then. */
  private reached = 0;
  private width = 0;
  /** The slide that `show` moves to, until the scrolling ends. */
  private asked = 0;
  private resting?: ReturnType<typeof setTimeout>;

  constructor() {
    effect((onCleanup) => {
      const items = this.items();
      if (items.length < 2) return;
      const every = this.every();
      const stay = typeof every === 'number' ? every : every(items[this.index() % items.length]);
      if (!stay) return;
      const timer = setInterval(() => this.advance(), stay);
      onCleanup(() => clearInterval(timer));
    });
    afterRenderEffect(() => {
      if (this.index() !== this.reached) this.settle();
    });
    // Under another page the slides have no width: catches up when they get one.
    const sizes = new ResizeObserver(() => this.settle());
    afterNextRender(() => sizes.observe(this.track().nativeElement));
    inject(DestroyRef).onDestroy(() => sizes.disconnect());
  }

  protected follow(): void {
    if (!this.settle()) return;
    const { scrollLeft, scrollTop, clientHeight, firstElementChild } = this.track().nativeElement;
    const width = firstElementChild?.clientWidth ?? 1;
    this.reached = Math.round(scrollTop ? scrollTop / clientHeight : scrollLeft / width);
    this.index.set(this.reached);
    clearTimeout(this.resting);
    this.resting = setTimeout(() => {
      this.rested.emit(this.isAtEnd() ? Math.max(this.index(), this.asked) : this.index());
      this.asked = 0;
    }, 120);
  }

  show(index: number): void {
    const { nativeElement: track } = this.track();
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
    // First, as a new width would scroll back afterwards.
    this.settle();
    this.asked = index;
    if (track.clientWidth) this.moveTo(index, behavior);
    // Hidden slides can't scroll: `settle` brings this one into sight once they have a width.
    else if (track.children[index]) this.index.set(index);
  }

  /**
   * Moves the slides to `index` if that or the width has changed. Returns whether neither had: only then has somebody
   * swiped.
   */
  private settle(): boolean {
    const { clientWidth } = this.track().nativeElement;
    const isSettled = !!clientWidth && clientWidth === this.width && this.index() === this.reached;
    this.width = clientWidth;
    if (clientWidth && !isSettled) {
      this.reached = this.index();
      this.moveTo(this.reached, 'auto');
    }
    return isSettled;
  }

  private moveTo(index: number, behavior: ScrollBehavior): void {
    const { nativeElement: track } = this.track();
    const slide = track.children[index] as HTMLElement | undefined;
    if (!slide) return;
    track.scrollTo({ left: slide.offsetLeft - track.offsetLeft, top: slide.offsetTop - track.offsetTop, behavior });
  }

  private advance(): void {
    const { nativeElement: track } = this.track();
    const isSeen = document.visibilityState === 'visible' && track.offsetParent;
    if (!isSeen || track.matches(':focus-within') || (this.held && this.stopsAtTouch())) return;
    this.show(this.isAtEnd() ? 0 : (this.index() + 1) % this.items().length);
  }

  /** With several side by side, the last ones are in sight but never become the first. */
  private isAtEnd(): boolean {
    const { scrollLeft, scrollTop, clientWidth, clientHeight, scrollWidth, scrollHeight } = this.track().nativeElement;
    return scrollWidth - clientWidth - scrollLeft < 2 && scrollHeight - clientHeight - scrollTop < 2;
  }
}
