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
  inject,
  input,
  signal,
} from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

import { PagedList } from '../once/paged-list';

export type MoreList = Pick<PagedList<unknown>, 'ended' | 'failed' | 'loading' | 'next'> & { rows: () => unknown[] };

/**
 * Stands under the rows of a paged list and asks for the next ones a screen before somebody gets there. It lies
 * in an `ion-content`; `shapes` are drawn in place of the rows that are on their way.
 *
 *   <app-more-rows [list]="reviews" />
 */
@Component({
  selector: 'app-more-rows',
  imports: [IonSpinner, NgTemplateOutlet, TranslatePipe],
  template: `
    @if (isOpen()) {
      @if (list().failed()) {
        <button class="button" type="button" (click)="list().next()">{{ '다시 시도' | translate }}</button>
      } @else if (shapes()) {
        <ng-container *ngTemplateOutlet="shapes()!" />
      } @else {
        <ion-spinner aria-hidden="true" [style.visibility]="list().loading() ? null : 'hidden'" />
      }
    }
  `,
  styles: `
    // Rows that arrive take its place, rather than push it down with the screen.
    :host {
      display: block;
      overflow-anchor: none;
    }

    .button,
    ion-spinner {
      display: flex;
      height: 44px;
      margin: var(--space-4) auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoreRows {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  readonly list = input.required<MoreList>();
  readonly shapes = input<TemplateRef<unknown>>();
  protected readonly isOpen = computed(() => !!this.list().rows().length && !this.list().ended());
  private readonly observer = signal<IntersectionObserver | undefined>(undefined);

  constructor() {
    const destroyed = inject(DestroyRef);
    destroyed.onDestroy(() => this.observer()?.disconnect());
    // Looks again whenever `rows` have come: while they don't fill the screen, nobody can scroll for more.
    afterRenderEffect(() => {
      const { failed, loading, rows } = this.list();
      const observer = this.observer();
      observer?.disconnect();
      if (rows().length && this.isOpen() && !loading() && !failed()) observer?.observe(this.host);
    });
    afterNextRender(() => this.watch(destroyed));
  }

  private async watch(destroyed: DestroyRef): Promise<void> {
    const root = await this.host.closest('ion-content')?.getScrollElement();
    if (!root || destroyed.destroyed) return;
    this.observer.set(
      new IntersectionObserver((looks) => looks.at(-1)!.isIntersecting && void this.list().next(), {
        root,
        // Also for who has gone past it, or the rows would push them down on their way back.
        rootMargin: '1000000px 0px 100%',
      }),
    );
  }
}
