import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { callOutline } from 'ionicons/icons';

import { internationalNumber } from '@/core/format/telephone';
import { Icon } from '@/core/icon';

/** Calls somebody. Without words of its own it is an icon. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'a[appCall]',
  imports: [Icon],
  template: `<ng-content><app-icon [icon]="icon" /></ng-content>`,
  host: { '[href]': 'href()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CallLink {
  protected readonly icon = callOutline;
  readonly person = input.required<{ calling_code?: string | null; telephone?: string | null } | null | undefined>({
    alias: 'appCall',
  });

  protected readonly href = computed(() => `tel:${internationalNumber(this.person() ?? {})}`);
}
