import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';

import { EditorField } from './editor-field';
import { Hint } from './hint';

/** On or off, as a row of a card. */
@Component({
  selector: 'app-switch-field',
  imports: [Hint, IonToggle, TranslatePipe],
  template: `
    @if (hint(); as text) {
      <app-hint [text]="text" />
    }
    <ion-toggle [checked]="!!now().value" [disabled]="now().disabled" (ionChange)="turn($event.detail.checked)">
      {{ label() | translate }}
    </ion-toggle>
  `,
  styleUrl: './row.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchField extends EditorField {
  readonly turned = output<boolean>();

  protected turn(isOn: boolean): void {
    if (isOn === !!this.control().value) return;
    this.change(isOn);
    this.turned.emit(isOn);
  }
}
