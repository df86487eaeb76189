import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { informationCircleOutline } from 'ionicons/icons';

import { PopoverService } from '../popovers/popover-service';

/** The heading of a section, with a rule under it. */
@Component({
  selector: 'app-content-header',
  imports: [IonIcon, TranslatePipe],
  template: `
    <h2 class="section-title">{{ title() | translate }}</h2>
    @if (isRankProductPopover()) {
      <button class="round-button" type="button" [attr.aria-label]="'정보' | translate" (click)="explain($event)">
        <ion-icon name="information-circle-outline" aria-hidden="true" />
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      min-height: var(--target);
      padding: 0 var(--edge);
      border-bottom: 1px solid var(--line);
    }

    :host(.bare) {
      border: 0;
    }
  `,
  host: { '[class.bare]': "lines() === 'none'" },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContentHeader {
  private readonly popoverService = inject(PopoverService);

  readonly title = input('');
  readonly lines = input('');
  readonly isRankProductPopover = input(false);

  constructor() {
    addIcons({ informationCircleOutline });
  }

  protected explain(event: Event): void {
    void this.popoverService.openHintPopover(event, '일주일간의 업소의 대표 메뉴중에 가장 많이 주문된 메뉴 순위입니다');
  }
}
