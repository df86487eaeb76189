import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForward } from 'ionicons/icons';

import { Pages } from '@/core/pages';

/** Leads to another page, as a row of a card; there is none while there is no such page. */
@Component({
  selector: 'app-link-row',
  imports: [IonIcon, RouterLink, TranslatePipe],
  template: `
    <a class="row" [routerLink]="to()" [queryParams]="query()">
      {{ label() | translate }}
      <ion-icon class="end" name="chevron-forward" aria-hidden="true" />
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
  readonly label = input.required<string>();
  readonly to = input.required<string>();
  readonly query = input<Params>();
  protected readonly isThere = computed(() => this.pages.has(this.to()));

  constructor() {
    addIcons({ chevronForward });
  }
}
