import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  TemplateRef,
  afterNextRender,
  afterRenderEffect,
  computed,
  contentChild,
  inject,
  input,
  output,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslateService } from '@ngx-translate/core';

import { Empty } from '@/shared/lists/empty';
import { justMoved } from '@/shared/once/just-moved';

import { ShownMessage, dayName } from './message-groups';
import { RowHeights } from './row-heights';

/** How far beyond the screen messages are drawn, in pixels. */
const margin = 700;
/** When scrolled up further than this, in pixels, the reader isn't moved to new messages. */
const reading = 100;
/** Older messages are loaded when the first one is this close, in pixels. */
const near = 900;

/**
 * A conversation, of which only the messages near the screen are drawn. It is laid out from its end: what arrives above
 * moves nothing that is being read, and a keyboard pushes the last message up.
 *
 *   <app-message-list [messages]="window.messages()" (nearTop)="window.older()">
 *     <ng-template let-message><app-message-item [chatMessage]="message" /></ng-template>
 *   </app-message-list>
 */
@Component({
  selector: 'app-message-list',
  imports: [Empty, IonSpinner, NgTemplateOutlet],
  template: `
    <p class="only-heard" role="status">{{ heard() }}</p>
    <div #scroller class="scroller" tabindex="0" (scroll)="lookSoon()">
      <div class="messages" role="list" [style.pointer-events]="isPushed() ? 'none' : null">
        @if (hasMore()) {
          <p class="more"><ion-spinner name="dots" /></p>
        }
        <div [style.height.px]="drawn().above"></div>
        @for (message of shown(); track message.id) {
          <div #row class="message" role="listitem" [id]="message.id">
            @if (message.new_day) {
              <p class="day">{{ dayOf(message) }}</p>
            }
            <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: message }" />
          </div>
        }
        <div [style.height.px]="drawn().below"></div>
        @if (!messages().length) {
          <app-empty [empty]="{ title: '아직 메세지가 없습니다' }" />
        }
      </div>
    </div>
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }

    .scroller {
      display: flex;
      flex-direction: column-reverse;
      height: 100%;
      overflow: hidden auto;
      overflow-anchor: none;
      overscroll-behavior: contain;
    }

    .scroller:focus-visible {
      outline-offset: -2px;
    }

    // A young conversation begins at the top, under the chips that lie there.
    .messages {
      flex: none;
      padding-top: calc(var(--chips, 0) * 46px);
      margin-bottom: auto;
    }

    .message {
      display: flow-root;
    }

    .day {
      margin: 0;
      padding: var(--space-3) 0 var(--space-1);
      color: var(--muted);
      font-size: var(--text-s);
      text-align: center;
    }

    .more {
      margin: 0;
      color: var(--muted);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MessageList {
  readonly messages = input.required<readonly ShownMessage[]>();
  /** There are older messages to load. */
  readonly hasMore = input(false);
  readonly nearTop = output();
  protected readonly template = contentChild.required<TemplateRef<{ $implicit: ShownMessage }>>(TemplateRef);

  private readonly language = inject(TranslateService).getCurrentLang() ?? 'en';
  protected dayOf = ({ timestamp }: ShownMessage) => dayName(Number(timestamp), this.language);

  private readonly scroller = viewChild.required<ElementRef<HTMLElement>>('scroller');
  private readonly rows = viewChildren<ElementRef<HTMLElement>>('row');

  private readonly heights = new RowHeights();
  private readonly watched = new WeakSet<Element>();
  private readonly observer = new ResizeObserver((changes) => this.measure(changes));
  private place?: { id: string; under: number; end: number };
  private newest = '';
  private frame = 0;

  /** How far the view is from the list's end, and its height, in pixels. */
  private readonly screen = signal({ end: 0, height: window.innerHeight });
  /** True for a moment after a strip or the keyboard below the list has pushed the messages up. */
  protected readonly isPushed = justMoved(() => [this.screen().height]);
  /** Counts rows whose height differed from the estimate. */
  private readonly measured = signal(0);
  private readonly ids = computed(() => this.messages().map(({ id }) => id));

  protected readonly drawn = computed(
    () => {
      this.measured();
      const { end, height } = this.screen();
      return this.heights.draw(this.ids(), end, height, margin);
    },
    { equal: (a, b) => a.from === b.from && a.to === b.to && a.above === b.above && a.below === b.below },
  );
  protected readonly shown = computed(() => this.messages().slice(this.drawn().from, this.drawn().to));

  protected readonly heard = signal('');
  /** The reader has scrolled up. */
  readonly lockScroll = signal(false);

  constructor() {
    afterRenderEffect(() => {
      for (const { nativeElement: row } of this.rows()) {
        if (this.watched.has(row)) continue;
        this.watched.add(row);
        this.observer.observe(row);
      }
    });
    afterRenderEffect(() => {
      const newest = this.ids().at(-1) ?? '';
      if (this.place) this.keepPlace();
      else if (newest !== this.newest) this.scroller().nativeElement.scrollTop = 0;
      this.newest = newest;
      this.lookSoon();
    });
    afterNextRender(() => this.observer.observe(this.scroller().nativeElement));
    inject(DestroyRef).onDestroy(() => {
      this.observer.disconnect();
      cancelAnimationFrame(this.frame);
    });
  }

  /** For screen readers. Cleared afterwards, or the same words would not be read twice. */
  say(text: string): void {
    this.heard.set(text);
    setTimeout(() => this.heard.update((now) => (now === text ? '' : now)), 1000);
  }

  scrollToBottom(): void {
    this.place = undefined;
    this.scroller().nativeElement.scrollTop = 0;
  }

  protected lookSoon(): void {
    this.frame ||= requestAnimationFrame(() => {
      this.frame = 0;
      this.look();
    });
  }

  private look(): void {
    const { scrollTop, clientHeight: height, scrollHeight } = this.scroller().nativeElement;
    const end = Math.max(0, -scrollTop);
    this.lockScroll.set(end > reading);
    const row = end > reading ? this.heights.rowAt(this.ids(), end) : undefined;
    this.place = row && { ...row, end };
    this.screen.set({ end, height });
    if (scrollHeight - height - end < near) this.nearTop.emit();
  }

  /** Keeps the messages in view in place when rows below them arrive or grow. */
  private keepPlace(): void {
    const { place } = this;
    if (!place) return;
    const end = this.heights.after(this.ids(), place.id) + place.under;
    if (Math.abs(end - place.end) < 1) return;
    this.scroller().nativeElement.scrollTop -= end - place.end;
    place.end = end;
  }

  private measure(changes: ResizeObserverEntry[]): void {
    let isNews = false;
    for (const { target, borderBoxSize } of changes) {
      if (target === this.scroller().nativeElement) this.look();
      else if (!target.isConnected) this.observer.unobserve(target);
      else isNews = this.heights.measure(target.id, borderBoxSize[0].blockSize) || isNews;
    }
    if (!isNews) return;
    this.measured.update((count) => count + 1);
    this.keepPlace();
  }
}
