import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

export interface Choice {
  value: string;
  label: string;
}

/** The content of both sheets in which one of several things is chosen. */
@Component({
  selector: 'app-choice-list',
  imports: [Icon, TranslatePipe],
  template: `
    @if (title()) {
      <h1 class="section-title">{{ title() | translate }}</h1>
    }
    @if (options().length) {
      <ul class="rows">
        @for (option of options(); track option.value) {
          <li>
            <button
              class="row"
              type="button"
              [attr.aria-pressed]="option.value === value()"
              (click)="option.value !== value() && chosen.emit(option.value)"
            >
              {{ option.label | translate }}
              @if (option.value === value()) {
                <app-icon class="end" [icon]="icon" />
              }
            </button>
          </li>
        }
      </ul>
    }
    <button class="button wide" type="button" (click)="closed.emit()">{{ '닫기' | translate }}</button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      padding: var(--space-5) var(--edge) 0;
    }

    .row {
      padding-inline: 0;

      &[aria-pressed='true'] {
        font-weight: var(--weight-bold);
      }
    }

    app-icon.end {
      color: var(--brand);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceList {
  protected readonly icon = checkmarkOutline;

  readonly title = input('');
  readonly value = input('');
  readonly options = input<readonly Choice[]>([]);
  readonly chosen = output<string>();
  readonly closed = output();
}
