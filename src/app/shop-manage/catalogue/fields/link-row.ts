import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Pages } from '@/core/pages';

/** Leads to another page, as a row of a card; there is none while there is no such page. */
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

    :host([hidden]) {
      display: none;
    }
  `,
  host: { '[hidden]': '!isThere()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LinkRow {
  private readonly pages = inject(Pages);
  protected readonly icon = chevronForward;
  readonly label = input.required<string>();
  readonly to = input.required<string>();
  readonly query = input<Params>();
  protected readonly isThere = computed(() => this.pages.has(this.to()));
}
