import { ChangeDetectionStrategy, Component, ElementRef, inject, input, model, output } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { debounceTime, filter, map, merge, skip } from 'rxjs';

/** The parts of an editor or a list, in a toolbar of its header. */
@Component({
  selector: 'app-editor-tabs',
  imports: [TranslatePipe],
  template: `
    <div class="chip-row" role="tablist">
      @for (tab of tabs(); track tab.id) {
        <button
          class="chip"
          type="button"
          role="tab"
          [id]="name() + '-segment-' + tab.id"
          [class.marked]="marked()?.has(tab.id)"
          [attr.aria-selected]="tab.id === chosen()"
          [disabled]="disabled() || (only() && tab.id !== only())"
          (click)="pick(tab.id)"
        >
          {{ tab.text | translate }}
        </button>
      }
    </div>
  `,
  styles: `
    .chip-row {
      padding-block: var(--space-1) var(--space-3);
    }

    .chip:disabled {
      opacity: 0.5;
      cursor: default;
    }

    // Few tabs, which must all be in sight.
    :host(.whole) .chip {
      flex: 0 1 auto;
      padding: var(--space-1) var(--space-3);
      font-size: var(--text-s);
      line-height: 1.2;
      text-align: center;
      white-space: normal;
    }

    .marked::before {
      width: 8px;
      height: 8px;
      border-radius: 50%;
      background: var(--brand);
      content: '';
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EditorTabs<T extends string> {
  /** What is edited; the ids of the buttons start with it. */
  readonly name = input.required<string>();
  readonly tabs = input.required<{ id: T; text: string }[]>();
  readonly chosen = model.required<T>();
  /** The parts with an error, which kept the record from being saved. */
  readonly marked = input<ReadonlySet<T>>();
  readonly disabled = input(false);
  /** The one part that a new record has. */
  readonly only = input<T>();
  /** After each tap, also on the part that is shown. */
  readonly picked = output<T>();

  private readonly row = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    // Scrolls to the tab of a part with an error, which may be out of sight.
    const refused = toObservable(this.marked).pipe(
      map((marked) => this.tabs().find(({ id }) => marked?.has(id))?.id),
      filter((id) => !!id),
    );
    merge(toObservable(this.chosen).pipe(skip(1)), refused)
      // Another page may have chosen the part: only once this one shows again, the row can move.
      .pipe(debounceTime(500), takeUntilDestroyed())
      .subscribe((id) => {
        const tab = this.row.querySelector(`#${this.name()}-segment-${id}`);
        tab?.scrollIntoView({ behavior: 'smooth', block: 'center', inline: 'center' });
      });
  }

  /** A part begins at its top, however far down the one before was read. */
  protected pick(id: T): void {
    const content = this.row.closest('ion-header')?.parentElement?.querySelector('ion-content');
    if (id !== this.chosen()) void content?.scrollToTop();
    this.chosen.set(id);
    this.picked.emit(id);
  }
}
