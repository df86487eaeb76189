import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle, eyeOffOutline, eyeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

/** A password that can be looked at and emptied while it is typed. */
@Component({
  selector: 'app-password-input',
  imports: [Icon, ReactiveFormsModule, TranslatePipe],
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
        <app-icon [icon]="icons.closeCircle" />
      </button>
    }
    <button
      class="round-button"
      type="button"
      [attr.aria-label]="'비밀번호 보기' | translate"
      [attr.aria-pressed]="shown()"
      (click)="shown.set(!shown())"
    >
      <app-icon [icon]="shown() ? icons.eyeOffOutline : icons.eyeOutline" />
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
  protected readonly icons = { closeCircle, eyeOffOutline, eyeOutline };

  readonly control = input.required<FormControl<string>>();
  readonly inputId = input.required<string>();
  readonly autocomplete = input('new-password');
  protected readonly shown = signal(false);
}
