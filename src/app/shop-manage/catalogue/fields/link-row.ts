import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';

import { Icon } from '@/core/icon';

/** Leads to another page, as a row of a card. */
@Component({
  selector: 'app-link-row',
  imports: [Icon, RouterLink, TranslatePipe],
  template: `
    <a class="row" [routerLink]="to()" [queryParams]="query()">
      {{ label() | translate }}
      <app-icon class="end" [icon]="icon" />
    </a>
  `,
  styles: `
    :host {
      display: block;
    }

    :host(:not(:first-child)) {
      border-top: 1px solid var(--line);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkRow {
  protected readonly icon = chevronForward;
  readonly label = input.required<string>();
  readonly to = input.required<string>();
  readonly query = input<Params>();
}
