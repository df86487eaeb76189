import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { closeCircle, eyeOffOutline, eyeOutline } from 'ionicons/icons';

/** A password that can be looked at and emptied while it is typed. */
@Component({
  selector: 'app-password-input',
  imports: [IonIcon, ReactiveFormsModule, TranslatePipe],
  template: `
    <input
      [id]="inputId()"
      [type]="shown() ? 'text' : 'password'"
      [autocomplete]="autocomplete()"
      maxlength="50"
      [formControl]="control()"
    />
    @if (control().value) {
      <button class="round-button" type="button" [attr.aria-label]="'지우기' | translate" (click)="control().reset('')">
        <ion-icon name="close-circle" aria-hidden="true" />
      </button>
    }
    <button
      class="round-button"
      type="button"
      [attr.aria-label]="'비밀번호 보기' | translate"
      [attr.aria-pressed]="shown()"
      (click)="shown.set(!shown())"
    >
      <ion-icon [name]="shown() ? 'eye-off-outline' : 'eye-outline'" aria-hidden="true" />
    </button>
  `,
  styles: `
    :host {
      position: relative;
      display: flex;
      align-items: center;
    }

    input {
      padding-inline-end: 92px !important;
    }

    button {
      position: absolute;
      inset-inline-end: var(--space-1);
      color: var(--muted);
    }

    button:not(:last-child) {
      inset-inline-end: 44px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordInput {
  readonly control = input.required<FormControl<string>>();
  readonly inputId = input.required<string>();
  readonly autocomplete = input('new-password');
  protected readonly shown = signal(false);

  constructor() {
    addIcons({ closeCircle, eyeOffOutline, eyeOutline });
  }
}
