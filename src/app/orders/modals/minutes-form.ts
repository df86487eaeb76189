import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { FocusSoon } from './focus-soon';

/** One number of minutes, large enough for a quick thumb. */
@Component({
  selector: 'app-minutes-form',
  imports: [FocusSoon, FormsModule, TranslatePipe],
  template: `
    <h1 class="section-title">{{ heading() | translate }}</h1>
    <form (ngSubmit)="confirmed.emit()">
      <div class="field">
        <label for="minutes">{{ label() | translate }}</label>
        <div class="minutes">
          <input
            id="minutes"
            name="minutes"
            type="text"
            inputmode="numeric"
            pattern="[0-9]*"
            maxlength="2"
            autocomplete="off"
            [placeholder]="'숫자로만 입력해 주세요' | translate"
            [(ngModel)]="value"
            [appFocusSoon]="true"
          />
          <span>{{ '분' | translate }}</span>
        </div>
      </div>
      <footer>
        <button class="button" type="button" (click)="closed.emit()">{{ '닫기' | translate }}</button>
        <button class="button main" type="submit">{{ confirmText() | translate }}</button>
      </footer>
    </form>
  `,
  styleUrl: './order-sheet.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MinutesForm {
  readonly heading = input.required<string>();
  readonly label = input.required<string>();
  readonly confirmText = input('확인');
  readonly value = model.required<string>();
  readonly confirmed = output();
  readonly closed = output();
}
