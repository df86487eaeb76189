import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { Promotion } from '@/core/records/shop';

@Component({
  selector: 'app-shop-event-modal',
  host: { class: 'ion-content-scroll-host' },
  imports: [TranslatePipe],
  template: `
    <h1 class="section-title">{{ '혜택 모아보기' | translate }}</h1>
    <ul class="rows">
      @for (promotion of promotions(); track $index) {
        <li class="row">{{ promotion.text }}</li>
      } @empty {
        <li class="row muted">{{ '현재 진행중인 이벤트가 없습니다' | translate }}</li>
      }
    </ul>
    <button class="button wide" type="button" (click)="overlay.close({ state: 'close' })">
      {{ '닫기' | translate }}
    </button>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      padding: var(--space-5) var(--edge) 0;
    }

    h1 {
      text-align: center;
    }

    .row {
      padding-inline: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopEventModal {
  protected readonly overlay = inject(OwnOverlay);
  readonly shopId = input<Id>('');
  readonly promotions = input<readonly Promotion[]>([]);
}
