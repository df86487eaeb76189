import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Hint } from './hint';

/**
 * Fields that belong together, under their name; whatever carries `action` stands at the name's end.
 * Switches, times and links lie in a card:
 *
 *   <app-form-section heading="영업시간">
 *     <button action class="button text">…</button>
 *     <app-text-field [control]="fields.cooking_minute" label="조리(준비)시간" kind="digits" />
 *     <div class="card">
 *       <app-switch-field [control]="fields.is_display" label="상점공개" />
 *       <app-time-field [control]="fields.sales_time_start_static" label="영업시작시간" />
 *     </div>
 *   </app-form-section>
 */
@Component({
  selector: 'app-form-section',
  imports: [Hint, TranslatePipe],
  template: `
    @if (heading(); as text) {
      <header>
        <h2 class="section-title">{{ text | translate }}</h2>
        @if (hint(); as text) {
          <app-hint [text]="text" />
        }
        <ng-content select="[action]" />
      </header>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      min-width: 0;
    }

    header {
      display: flex;
      align-items: center;
      gap: var(--space-1);
      min-height: var(--space-8);

      ::ng-deep [action] {
        margin-block: calc(-1 * var(--space-2));
        margin-inline: auto calc(-1 * var(--space-4));
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormSection {
  readonly heading = input('');
  readonly hint = input('');
}
