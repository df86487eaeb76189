import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { informationCircleOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PopoverService } from '@/shared/popovers/popover-service';

/** A small sign that explains a field when tapped. */
@Component({
  selector: 'app-hint',
  imports: [Icon, TranslatePipe],
  template: `
    <button
      class="help"
      type="button"
      [attr.aria-label]="'도움말' | translate"
      (click)="popoverService.openHintPopover($event, text())"
    >
      <app-icon [icon]="icon" />
    </button>
  `,
  styles: `
    button {
      display: grid;
      color: var(--muted);
      font-size: 18px;
      line-height: 1;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Hint {
  protected readonly popoverService = inject(PopoverService);
  protected readonly icon = informationCircleOutline;
  readonly text = input.required<string>();
}
