import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * Fields that belong together, under their name. Switches, times and links lie in a card:
 *
 *   <app-form-section heading="영업시간">
 *     <app-text-field [control]="fields.cooking_minute" label="조리(준비)시간" kind="digits" />
 *     <div class="card">
 *       <app-switch-field [control]="fields.is_display" label="상점공개" />
 *       <app-time-field [control]="fields.sales_time_start_static" label="영업시작시간" />
 *     </div>
 *   </app-form-section>
 */
@Component({
  selector: 'app-form-section',
  imports: [TranslatePipe],
  template: `
    @if (heading(); as text) {
      <h2 class="section-title">{{ text | translate }}</h2>
    }
    <ng-content />
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      min-width: 0;
    }

    h2 {
      display: flex;
      align-items: center;
      min-height: var(--space-8);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FormSection {
  readonly heading = input('');
}
