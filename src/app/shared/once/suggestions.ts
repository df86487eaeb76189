import { DestroyRef, Signal, inject, signal } from '@angular/core';
import { ObservableInput, defer } from 'rxjs';

import { Newest } from './newest';

export interface SuggestionOptions<T> {
  /** The hits for a text; a failure means none. */
  ask: (text: string) => ObservableInput<T[]>;
  /**
   * Whether a text is worth asking for. By default it has at least `minLength` characters and doesn't
   * end in a Korean letter whose syllable is still being composed.
   */
  accepts?: (text: string) => boolean;
  minLength?: number;
  /** Hits with the same key count as one: the last replaces the first, in its place. */
  key?: (hit: T) => unknown;
}

export interface Suggestions<T> {
  readonly hits: Signal<T[]>;
  /** The list shows while the search bar has the focus. */
  readonly open: Signal<boolean>;
  readonly loading: Signal<boolean>;
  type(text: string): void;
  focus(): void;
  blur(): void;
  /** Forgets the hits and what is being asked, as when the search itself starts. */
  close(): void;
}

/**
 * Suggestions under a search bar. Call it where a component is built.
 *
 *   readonly words = suggestions({ ask: (text) => this.complete.ask(text), key: (hit) => hit.word });
 *
 *   <ion-searchbar
 *     (ionInput)="words.type($event.detail.value ?? '')" (ionFocus)="words.focus()" (ionBlur)="words.blur()" />
 *   @if (words.open()) { <app-search-box [results]="words.hits()" /> }
 */
export function suggestions<T>({
  ask,
  minLength = 1,
  accepts = (text) => text.trim().length >= minLength && !/[\u1100-\u11ff\u3131-\u318e]$/.test(text),
  key,
}: SuggestionOptions<T>): Suggestions<T> {
  const hits = signal<T[]>([]);
  const open = signal(false);
  const newest = new Newest();
  let typing: ReturnType<typeof setTimeout> | undefined;
  let hiding: ReturnType<typeof setTimeout> | undefined;

  const forget = () => {
    clearTimeout(typing);
    newest.cancel();
    hits.set([]);
  };
  const show = (shown: boolean) => {
    clearTimeout(hiding);
    open.set(shown);
  };
  inject(DestroyRef).onDestroy(() => {
    clearTimeout(hiding);
    forget();
  });

  return {
    hits: hits.asReadonly(),
    open: open.asReadonly(),
    loading: newest.loading,

    type(text) {
      if (!accepts(text)) return forget();
      show(true);
      clearTimeout(typing);
      // A single character is often the whole word in Korean or Chinese: it waits less.
      const pause = text.length > 1 ? 300 : 100;
      typing = setTimeout(() => {
        hits.set([]);
        newest.run(defer(() => ask(text))).subscribe({
          next: (found) => hits.set(key ? distinct(found, key) : found),
          error: () => hits.set([]),
        });
      }, pause);
    },

    focus: () => show(true),

    // The list stays long enough for a tap on it to land.
    blur() {
      clearTimeout(hiding);
      hiding = setTimeout(() => open.set(false), 300);
    },

    close() {
      forget();
      show(false);
    },
  };
}

function distinct<T>(hits: T[], key: (hit: T) => unknown): T[] {
  return [...new Map(hits.map((hit) => [key(hit), hit])).values()];
}
