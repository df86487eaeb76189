import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { CopyService } from '@/shared/outside/copy-service';
import { Markup } from '@/shared/text/markup';

/** The account to pay into; a tap copies its number. */
@Component({
  selector: 'app-account-line',
  imports: [Icon, Markup, TranslatePipe],
  template: `
    <small class="muted">{{ '입금계좌' | translate }}</small>
    <button type="button" (click)="copyService.copyAccount(words.textContent)">
      <span #words [appMarkup]="account()"></span>
      <app-icon [icon]="icon" /><span class="only-heard">{{ '복사' | translate }}</span>
    </button>
  `,
  styles: `
    :host {
      position: relative;
      z-index: 1;
      display: block;
      margin-top: var(--space-3);
      padding-top: var(--space-3);
      border-top: 1px solid var(--line);
    }

    button {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      width: 100%;
      min-height: var(--target);
      color: var(--blue);
      text-align: start;
    }

    app-icon {
      flex: none;
      font-size: 20px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountLine {
  protected readonly copyService = inject(CopyService);
  protected readonly icon = copyOutline;
  /** May hold markup, whose digits aren't part of the number. */
  readonly account = input.required<string>();
}
