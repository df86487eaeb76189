import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EmbeddedViewRef,
  TemplateRef,
  ViewContainerRef,
  computed,
  contentChild,
  effect,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';

import { whenScrolled } from '../once/when-scrolled';

/** How far beyond the screen rows are drawn, in pixels: on the way, and where it comes from. */
const ahead = 600;
const behind = 200;

interface Row<T> {
  $implicit: T;
  index: number;
}

/**
 * A long list of which only the rows near the screen exist. Every row's height must be known. It lies
 * in an `ion-content` and scrolls with it. A row that leaves comes back with another record: what it
 * shows must follow from its inputs, and its pictures are `appRowPicture`.
 *
 *   <app-virtual-rows [rows]="shops()" [height]="shopRowHeight">
 *     <ng-template let-shop><app-shop-item role="listitem" [shop]="shop" /></ng-template>
 *   </app-virtual-rows>
 */
@Component({
  selector: 'app-virtual-rows',
  template: `<ng-container #place />`,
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
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VirtualRows<T> {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private scroller?: HTMLElement;
  private first = -1;
  private frame = 0;
  private top = 0;
  private isDown = true;
  private screen = window.innerHeight;

  readonly rows = input.required<readonly T[]>();
  readonly height = input.required<number | ((row: T) => number)>();
  /** How much at the top lies under something that stays there. */
  readonly inset = input(0);
  /** The first row in sight, whenever another one takes its place. */
  readonly firstChange = output<number>();
  private readonly template = contentChild.required<TemplateRef<Row<T>>>(TemplateRef);

  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  /** The record that the topmost row shows. */
  private from = 0;
  private readonly spare: EmbeddedViewRef<Row<T>>[] = [];

  /** Where each row begins, and where the last one ends. */
  protected readonly tops = computed(() => {
    const height = this.height();
    const tops = [0];
    for (const row of this.rows()) tops.push(tops.at(-1)! + (typeof height === 'number' ? height : height(row)));
    return tops;
  });

  constructor() {
    whenScrolled((scroller) => {
      const isNew = !this.scroller;
      this.scroller = scroller;
      this.follow(isNew);
    });
    inject(DestroyRef).onDestroy(() => {
      cancelAnimationFrame(this.frame);
      this.spare.forEach((row) => row.destroy());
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
      const top = this.scroller.getBoundingClientRect().top - this.host.getBoundingClientRect().top;
      if (!isNew && top !== this.top) this.isDown = top > this.top;
      this.top = top;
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

  /** Draws what is in sight at once and the rest two rows in each frame, so that none has much to do. */
  private draw(): void {
    cancelAnimationFrame(this.frame);
    this.frame = 0;
    const tops = this.tops();
    const last = tops.length - 1;
    const rows = (above: number, below: number) => ({
      from: Math.max(0, rowAt(tops, this.top - above)),
      to: Math.min(last, rowAt(tops, this.top + this.screen + below) + 1),
    });
    const sight = rows(0, 0);
    const goal = this.isDown ? rows(behind, ahead) : rows(ahead, behind);
    const from = this.from;
    const to = from + this.place().length;
    if (to <= sight.from || from >= sight.to) this.show(sight.from, sight.to);
    else {
      this.show(Math.min(Math.max(from - 2, goal.from), sight.from), Math.max(Math.min(to + 2, goal.to), sight.to));
    }
    if (this.from !== goal.from || this.place().length !== goal.to - goal.from) {
      this.frame = requestAnimationFrame(() => this.draw());
    }
  }

  private show(from: number, to: number): void {
    const place = this.place();
    const take = (at: number) => this.spare.push(place.detach(at) as EmbeddedViewRef<Row<T>>);
    for (; place.length && this.from < from; this.from++) take(0);
    while (place.length && this.from + place.length > to) take(place.length - 1);
    if (!place.length) this.from = from;
    for (let i = 0; i < place.length; i++) {
      const row = place.get(i) as EmbeddedViewRef<Row<T>>;
      if (row.context.$implicit !== this.rows()[this.from + i]) this.fill(row, this.from + i);
    }
    while (this.from > from) place.insert(this.row(--this.from), 0);
    while (this.from + place.length < to) place.insert(this.row(this.from + place.length));
    this.host.style.paddingTop = `${this.tops()[from]}px`;
  }

  private row(index: number): EmbeddedViewRef<Row<T>> {
    return this.fill(this.spare.pop() ?? this.template().createEmbeddedView({} as Row<T>), index);
  }

  private fill(row: EmbeddedViewRef<Row<T>>, index: number): EmbeddedViewRef<Row<T>> {
    Object.assign(row.context, { $implicit: this.rows()[index], index });
    row.detectChanges();
    return row;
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
