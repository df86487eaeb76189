import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  TemplateRef,
  afterNextRender,
  computed,
  contentChild,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
} from '@angular/core';

/**
 * A long list of which only the rows near the screen exist. Every row's height must be known. It lies
 * in an `ion-content` and scrolls with it.
 *
 *   <app-virtual-rows [rows]="shops()" [height]="shopRowHeight">
 *     <ng-template let-shop><app-shop-item [shop]="shop" /></ng-template>
 *   </app-virtual-rows>
 */
@Component({
  selector: 'app-virtual-rows',
  imports: [NgTemplateOutlet],
  template: `
    @for (row of shown(); track row.index) {
      <div role="listitem">
        <ng-container *ngTemplateOutlet="template(); context: { $implicit: row.value, index: row.index }" />
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      box-sizing: border-box;
      overflow-anchor: none;
    }
  `,
  host: {
    role: 'list',
    '[style.height.px]': 'tops().at(-1)',
    '[style.padding-top.px]': 'tops()[range().from]',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualRows<T> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private scroller?: HTMLElement;
  private first = -1;
  private frame = 0;
  private top = 0;
  private screen = window.innerHeight;

  readonly rows = input.required<readonly T[]>();
  readonly height = input.required<number | ((row: T) => number)>();
  /** How much at the top lies under something that stays there. */
  readonly inset = input(0);
  /** How much beyond the screen is drawn on either side, in pixels. */
  readonly buffer = input(900);
  /** The first row in sight, whenever another one takes its place. */
  readonly firstChange = output<number>();
  protected readonly template = contentChild.required<TemplateRef<{ $implicit: T; index: number }>>(TemplateRef);

  protected readonly range = signal({ from: 0, to: 0 });

  /** Where each row begins, and where the last one ends. */
  protected readonly tops = computed(() => {
    const height = this.height();
    const tops = [0];
    for (const row of this.rows()) tops.push(tops.at(-1)! + (typeof height === 'number' ? height : height(row)));
    return tops;
  });

  protected readonly shown = computed(() => {
    const { from, to } = this.range();
    return this.rows()
      .slice(from, to)
      .map((value, i) => ({ value, index: from + i }));
  });

  constructor() {
    const destroyed = inject(DestroyRef);
    afterNextRender(async () => {
      this.scroller = await this.host.closest('ion-content')?.getScrollElement();
      const scrolled = () => this.follow();
      this.scroller?.addEventListener('scroll', scrolled, { passive: true });
      destroyed.onDestroy(() => {
        cancelAnimationFrame(this.frame);
        this.scroller?.removeEventListener('scroll', scrolled);
      });
      this.follow(true);
    });
    effect(() => {
      this.tops();
      untracked(() => this.follow(true));
    });
  }

  scrollTo(index: number): void {
    const { scroller, host } = this;
    if (!scroller) return;
    const start = scroller.scrollTop + host.getBoundingClientRect().top - scroller.getBoundingClientRect().top;
    const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'auto' : 'smooth';
    scroller.scrollTo({ top: start + this.tops()[index] - this.inset(), behavior });
  }

  private follow(isNew = false): void {
    if (this.scroller) {
      this.screen = this.scroller.clientHeight;
      this.top = this.scroller.getBoundingClientRect().top - this.host.getBoundingClientRect().top;
    }
    const tops = this.tops();
    const first = Math.max(0, Math.min(tops.length - 2, rowAt(tops, this.top + this.inset())));
    if (first !== this.first) {
      this.first = first;
      this.firstChange.emit(first);
    }
    if (isNew) this.draw();
    else this.frame ||= requestAnimationFrame(() => this.draw());
  }

  /** Draws what is in sight at once and the rest a row in each frame, so that no frame has much to do. */
  private draw(): void {
    cancelAnimationFrame(this.frame);
    this.frame = 0;
    const tops = this.tops();
    const last = tops.length - 1;
    const rows = (beyond: number) => ({
      from: Math.max(0, rowAt(tops, this.top - beyond)),
      to: Math.min(last, rowAt(tops, this.top + this.screen + beyond) + 1),
    });
    const sight = rows(0);
    const goal = rows(this.buffer());
    const { from, to } = this.range();
    if (from === goal.from && to === goal.to) return;
    if (to <= sight.from || from >= sight.to) this.range.set(sight);
    else {
      this.range.set({
        from: Math.min(Math.max(from - 1, goal.from), sight.from),
        to: Math.max(Math.min(to + 1, goal.to), sight.to),
      });
    }
    this.frame = requestAnimationFrame(() => this.draw());
  }
}

/** The row at a height, by halving: there may be thousands. */
function rowAt(tops: readonly number[], y: number): number {
  let low = 0;
  let high = tops.length - 1;
  while (low < high) {
    const middle = (low + high + 1) >> 1;
    if (tops[middle] <= y) low = middle;
    else high = middle - 1;
  }
  return low;
}
