import { DestroyRef, Injectable, inject, signal } from '@angular/core';

const enoughToPlay = 0.65;
/** A film must stay in view for so long before it plays. */
const pause = 200;

/** Of all films in view one plays: the first that came, until it leaves. Provided by the page that shows them. */
@Injectable()
export class Stage {
  private readonly inView = new Set<Element>();
  private timer?: ReturnType<typeof setTimeout>;
  private readonly observer = new IntersectionObserver((entries) => this.follow(entries), { threshold: enoughToPlay });
  private readonly playing = signal<Element | undefined>(undefined);
  readonly current = this.playing.asReadonly();

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.timer);
      this.observer.disconnect();
    });
  }

  watch(place: Element): () => void {
    this.observer.observe(place);
    return () => {
      this.observer.unobserve(place);
      this.inView.delete(place);
    };
  }

  private follow(entries: IntersectionObserverEntry[]): void {
    for (const { target, intersectionRatio } of entries) {
      if (intersectionRatio >= enoughToPlay) this.inView.add(target);
      else this.inView.delete(target);
    }
    const current = this.playing();
    if (current && this.inView.has(current)) return;
    this.playing.set(undefined);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.playing.set([...this.inView][0]), pause);
  }
}
