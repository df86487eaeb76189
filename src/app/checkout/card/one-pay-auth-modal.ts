import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { cardOutline, chevronForward } from 'ionicons/icons';

import { OwnOverlay } from '@/core/overlays/own-overlay';

import type { NewCardKind } from './card-registration';

const kinds: { cardList: NewCardKind; name: string; text: string }[] = [
  { cardList: 'INTERCARD', name: 'VISA / Master / JCB / AE', text: 'International Card' },
  { cardList: 'DOMESTIC', name: 'ATM / Napas', text: 'Vietnam domestic' },
];

@Component({
  selector: 'app-one-pay-auth-modal',
  imports: [IonIcon, TranslatePipe],
  template: `
    <h1 class="section-title">{{ '카드종류 선택' | translate }}</h1>
    <ul class="rows">
      @for (kind of kinds; track kind.cardList) {
        <li>
          <button class="row" type="button" (click)="overlay.close({ cardList: kind.cardList }, 'select')">
            <ion-icon name="card-outline" aria-hidden="true" />
            <span>
              <strong>{{ kind.name }}</strong>
              <small class="muted">{{ kind.text }}</small>
            </span>
            <ion-icon class="end" name="chevron-forward" aria-hidden="true" />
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
      padding: var(--space-5) var(--edge) var(--space-3);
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
  protected readonly kinds = kinds;

  constructor() {
    addIcons({ cardOutline, chevronForward });
  }
}
