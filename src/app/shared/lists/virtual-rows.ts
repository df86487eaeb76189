import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  EmbeddedViewRef,
  Injector,
  TemplateRef,
  ViewContainerRef,
  afterNextRender,
  computed,
  contentChild,
  effect,
  inject,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';

import { whenScrolled } from '../once/when-scrolled';
import { MoreList, MoreRows } from './more-rows';

/** How far beyond the screen rows are drawn, in pixels: in the direction of the scrolling, and behind it. */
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
 *
 * With `[more]="list"` it asks for the following rows of a paged list on the way down.
 *
 * With `[narrowest]="340"` the rows stand side by side wherever columns of that width find room.
 * Headings between them are named by `isHeading`, and carry the style `grid-column: 1 / -1`.
 */
@Component({
  selector: 'app-virtual-rows',
  imports: [MoreRows],
  template: `
    <div #box role="list" [style.--columns]="columns()" [style.height.px]="tops().at(-1)">
      <ng-container #place />
    </div>
    @if (more(); as list) {
      <app-more-rows [list]="list" [shapes]="shapes()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    div {
      display: grid;
      grid-template-columns: repeat(var(--columns), minmax(0, 1fr));
      align-content: start;
      column-gap: var(--column-gap, 0);
      box-sizing: border-box;
      overflow-anchor: none;
    }
  `,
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
  /** The paged list that the rows come from, and what to draw while more of them are on their way. */
  readonly more = input<MoreList>();
  readonly shapes = input<TemplateRef<unknown>>();
  /** The height at the top that a fixed bar covers. */
  readonly inset = input(0);
  /** How narrow a column may be; without it there is only one. */
  readonly narrowest = input(Infinity);
  readonly isHeading = input<(row: T) => boolean>(() => false);
  /** The first row in sight, whenever another one takes its place. */
  readonly firstChange = output<number>();
  private readonly template = contentChild.required<TemplateRef<Row<T>>>(TemplateRef);

  private readonly box = viewChild.required<ElementRef<HTMLElement>>('box');
  private readonly place = viewChild.required('place', { read: ViewContainerRef });
  /** The index of the first record that is drawn. */
  private from = 0;
  private readonly spare: EmbeddedViewRef<Row<T>>[] = [];

  private readonly width = signal(0);
  protected readonly columns = computed(() => Math.max(1, Math.floor(this.width() / this.narrowest())));

  /** Where each row begins, and where the last one ends. */
  protected readonly tops = computed(() => {
    const height = this.height();
    return topsOf(this.rows(), typeof height === 'number' ? () => height : height, this.columns(), this.isHeading());
  });

  constructor() {
    whenScrolled((scroller) => {
      const isNew = !this.scroller;
      this.scroller = scroller;
      this.follow(isNew);
    });
    const resized = new ResizeObserver(([{ contentRect }]) => {
      this.width.set(contentRect.width);
      // Rows may have come while another page was on the screen.
      this.follow();
    });
    resized.observe(this.host);
    inject(DestroyRef).onDestroy(() => {
      resized.disconnect();
      cancelAnimationFrame(this.frame);
      this.spare.forEach((row) => row.destroy());
    });
    const injector = inject(Injector);
    effect(() => {
      this.tops();
      // After the drawing, as a skeleton in the rows' place leaves in the same turn.
      untracked(() => afterNextRender(() => this.follow(true), { injector }));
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
    const first = lineStart(tops, Math.max(0, Math.min(tops.length - 2, rowAt(tops, this.top + this.inset()))));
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
      from: lineStart(tops, rowAt(tops, this.top - above)),
      to: Math.min(last, rowAt(tops, this.top + this.screen + below) + 1),
    });
    const sight = rows(0, 0);
    const goal = this.isDown ? rows(behind, ahead) : rows(ahead, behind);
    const from = this.from;
    const to = from + this.place().length;
    if (to <= sight.from || from >= sight.to) this.show(sight.from, sight.to);
    else {
      const above = lineStart(tops, Math.max(0, from - 2));
      this.show(Math.min(Math.max(above, goal.from), sight.from), Math.max(Math.min(to + 2, goal.to), sight.to));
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
    this.box().nativeElement.style.paddingTop = `${this.tops()[from]}px`;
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

/** Where each row begins when so many stand side by side, and where the last one ends. */
export function topsOf<T>(
  rows: readonly T[],
  height: (row: T) => number,
  columns: number,
  isHeading: (row: T) => boolean,
): number[] {
  const tops: number[] = [];
  let top = 0;
  let line = 0;
  let taken = 0;
  for (const row of rows) {
    const takes = isHeading(row) ? columns : 1;
    if (taken + takes > columns) {
      top += line;
      line = taken = 0;
    }
    tops.push(top);
    line = Math.max(line, height(row));
    taken += takes;
  }
  return [...tops, top + line];
}

/** The first of the rows that stand side by side with this one. */
function lineStart(tops: readonly number[], index: number): number {
  while (index > 0 && index < tops.length - 1 && tops[index - 1] === tops[index]) index--;
  return index;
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
