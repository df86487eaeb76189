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

  readonly rows = input.required<readonly T[]>();
  readonly height = input.required<number | ((row: T) => number)>();
  /** How much at the top lies under something that stays there. */
  readonly inset = input(0);
  /** How much beyond the screen is drawn on either side, in pixels. */
  readonly buffer = input(1100);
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
      destroyed.onDestroy(() => this.scroller?.removeEventListener('scroll', scrolled));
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
    const height = this.scroller?.clientHeight || window.innerHeight;
    const top = this.scroller ? this.scroller.getBoundingClientRect().top - this.host.getBoundingClientRect().top : 0;
    const tops = this.tops();
    const last = tops.length - 1;

    const first = Math.max(0, Math.min(last - 1, rowAt(tops, top + this.inset())));
    if (first !== this.first) {
      this.first = first;
      this.firstChange.emit(first);
    }

    // Half of the buffer is used up before rows are drawn again, so that most scrolling draws nothing.
    const { from, to } = this.range();
    const half = this.buffer() / 2;
    const isNear =
      tops[from] <= Math.max(0, top - half) && tops[Math.min(to, last)] >= Math.min(tops[last], top + height + half);
    if (isNear && !isNew) return;
    const next = {
      from: Math.max(0, rowAt(tops, top - this.buffer())),
      to: Math.min(last, rowAt(tops, top + height + this.buffer()) + 1),
    };
    if (next.from !== from || next.to !== to) this.range.set(next);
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
