import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { cardOutline, chevronForward } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';

import type { NewCardKind } from './card-registration';

const kinds: { cardList: NewCardKind; name: string; text: string }[] = [
  { cardList: 'INTERCARD', name: 'VISA / Master / JCB / AE', text: 'International Card' },
  { cardList: 'DOMESTIC', name: 'ATM / Napas', text: 'Vietnam domestic' },
];

/** Asks whether a new card is an international or a Vietnamese one. */
@Component({
  selector: 'app-one-pay-auth-modal',
  imports: [Icon, TranslatePipe],
  template: `
    <h1 class="section-title">{{ '카드종류 선택' | translate }}</h1>
    <ul class="rows ion-content-scroll-host">
      @for (kind of kinds; track kind.cardList) {
        <li>
          <button class="row" type="button" (click)="overlay.close({ cardList: kind.cardList }, 'select')">
            <app-icon [icon]="icons.cardOutline" />
            <span>
              <strong>{{ kind.name }}</strong>
              <small class="muted">{{ kind.text }}</small>
            </span>
            <app-icon class="end" [icon]="icons.chevronForward" />
          </button>
        </li>
      }
      <li>
        <button class="row" type="button" (click)="overlay.close({ state: 'close' }, 'close')">
          {{ '닫기' | translate }}
        </button>
      </li>
    </ul>
  `,
  styles: `
    h1 {
      padding: var(--space-1) var(--edge) var(--space-3);
    }

    .row {
      min-height: 62px;
    }

    span {
      display: grid;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OnePayAuthModal {
  protected readonly overlay = inject(OwnOverlay);
  protected readonly icons = { cardOutline, chevronForward };
  protected readonly kinds = kinds;
}
