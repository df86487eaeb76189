import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterRenderEffect,
  computed,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ellipsisHorizontal } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { justMoved } from '@/shared/once/just-moved';

import { Action } from './action';
import { openMore } from './open-more';

/** What the bars of a room have in common: the next step large, the others beside it, the rest in a sheet. */
@Component({
  selector: 'app-action-strip',
  imports: [Icon, TranslatePipe],
  template: `
    <!-- With nothing to tap in it, the strip itself takes the focus, to be scrolled. -->
    <div
      #strip
      class="actions"
      role="group"
      [attr.tabindex]="isIdle() ? 0 : null"
      [attr.aria-disabled]="isSettling() ? true : null"
    >
      @for (action of actions(); track action.text) {
        <button
          [class]="action.look === 'main' ? 'button main' : 'chip ' + (action.look ?? '')"
          type="button"
          [disabled]="action.disabled"
          (click)="isSettling() || action.act()"
        >
          @if (action.icon) {
            <app-icon [icon]="action.icon" />
          }
          {{ action.text | translate }}
        </button>
      }
    </div>
    @if (more()) {
      <button class="round-button" type="button" [attr.aria-label]="'더보기' | translate" (click)="open()">
        <app-icon [icon]="icon" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
    }

    .actions {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--space-2);
      min-width: 0;
      padding: var(--space-2) var(--edge);
      overflow-x: auto;
      scrollbar-width: var(--sideways-bar);
    }

    /* A closing sheet gives the focus back to its button, which must not scroll the strip. Only the keyboard does. */
    button:not(:focus-visible) {
      scroll-margin-inline: 100rem;
    }

    .button.main {
      flex: 1 0 auto;
      min-height: 48px;
      font-size: var(--text-m);
      white-space: nowrap;
    }

    .chip {
      min-height: 48px;

      &:disabled {
        opacity: 0.45;
        cursor: default;
      }
    }

    .done {
      color: var(--cyan);
    }

    .danger:enabled {
      color: var(--ion-color-danger);
    }

    .dark {
      border-color: var(--ink);
      background: var(--ink);
      color: #ffffff;
    }

    app-icon {
      font-size: 20px;
    }

    .round-button {
      flex: none;
      margin-inline-end: var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ActionStrip {
  private readonly destroyRef = inject(DestroyRef);
  private readonly modals = inject(ModalController);
  protected readonly icon = ellipsisHorizontal;

  readonly actions = input.required<readonly Action[]>();
  /** Actions for the "more" button, which is left out without any. */
  readonly more = input<readonly (readonly Action[])[]>();

  protected readonly isIdle = computed(() => this.actions().every(({ disabled }) => disabled));
  protected readonly isSettling = justMoved(() => this.actions().map(({ text }) => text));
  private readonly groups = computed(() => this.more() ?? []);
  private readonly strip = viewChild.required<ElementRef<HTMLElement>>('strip');

  constructor() {
    // Scrolls back to the start, where the next step is.
    afterRenderEffect(() => {
      if (this.isSettling()) this.strip().nativeElement.scrollLeft = 0;
    });
  }

  protected async open(): Promise<void> {
    const chosen = await openMore(this.modals, this.groups);
    // The room may have been left meanwhile.
    if (!this.destroyRef.destroyed) chosen?.act();
  }
}
