import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';

import { PopoverService } from '@/shared/popovers/popover-service';

/** A small sign that explains a field when tapped. */
@Component({
  selector: 'app-hint',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button
      class="help"
      type="button"
      [attr.aria-label]="'도움말' | translate"
      (click)="popoverService.openHintPopover($event, text())"
    >
      <ion-icon name="information-circle-outline" aria-hidden="true" />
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
  readonly text = input.required<string>();

  constructor() {
    addIcons({ informationCircleOutline });
  }
}
