import { ChangeDetectionStrategy, Component, inject, input, output, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

import { Failures } from '@/core/feedback/failures';
import { CodeGroupService } from '@/core/market/code-group-service';
import { CodeGroupOption } from '@/core/records/code-group';
import { Locale } from '@/core/records/common';

/** The languages in which a text can be passed on. */
@Component({
  selector: 'app-text-languages',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <ul class="rows">
      @for (lang of langs(); track lang.value) {
        <li>
          <button class="row" type="button" [disabled]="disabled()" (click)="chosen.emit(lang.value)">
            {{ lang.label | translate }}
          </button>
        </li>
      } @empty {
        @if (waiting()) {
          <li class="row"><ion-spinner /></li>
        }
      }
    </ul>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextLanguages {
  readonly disabled = input(false);
  readonly chosen = output<Locale>();

  protected readonly langs = signal<(CodeGroupOption & { value: Locale })[]>([]);
  protected readonly waiting = signal(true);

  constructor() {
    const failures = inject(Failures);
    inject(CodeGroupService)
      .getCodeGroupsByIdMulti(['lang'])
      .subscribe({
        next: ({ lang = [] }) => {
          this.langs.set(lang as (CodeGroupOption & { value: Locale })[]);
          this.waiting.set(false);
        },
        error: (reason) => {
          failures.tell(reason);
          this.waiting.set(false);
        },
      });
  }
}
