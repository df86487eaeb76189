import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

@Component({
  selector: 'app-header-title',
  imports: [TranslatePipe],
  template: `
    @if (title()) {
      <h2 class="section-title">{{ title() | translate }}</h2>
    }
  `,
  styles: `
    h2 {
      padding: var(--space-5) 0 var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HeaderTitle {
  readonly title = input('');
}
