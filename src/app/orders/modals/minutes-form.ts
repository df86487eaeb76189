import { ChangeDetectionStrategy, Component, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { FocusSoon } from './focus-soon';

/** One number of minutes, large enough for a quick thumb. */
@Component({
  selector: 'app-minutes-form',
  imports: [FocusSoon, FormsModule, TranslatePipe],
  template: `
    <form (ngSubmit)="confirmed.emit()">
      <div class="ion-content-scroll-host padded">
        <h1 class="section-title">{{ heading() | translate }}</h1>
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
      </div>
      <footer>
        <button class="button" type="button" (click)="closed.emit()">{{ '닫기' | translate }}</button>
        <button class="button main" type="submit">{{ confirmText() | translate }}</button>
      </footer>
    </form>
  `,
  styles: `
    :host,
    form {
      display: contents;
    }

    .minutes {
      position: relative;

      input {
        padding-inline-end: 72px;
        font-size: var(--text-xl);
        font-weight: var(--weight-bold);
      }

      input::placeholder {
        font-size: var(--text-m);
        font-weight: var(--weight-normal);
      }

      span {
        position: absolute;
        inset-block: 0;
        inset-inline-end: var(--space-4);
        display: grid;
        place-items: center;
        color: var(--muted);
      }
    }
  `,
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
