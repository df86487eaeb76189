import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { informationCircleOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PopoverService } from '@/shared/popovers/popover-service';

/** The heading of a section, with a rule under it. */
@Component({
  selector: 'app-content-header',
  imports: [Icon, TranslatePipe],
  template: `
    <h2 class="section-title">{{ title() | translate }}</h2>
    @if (isRankProductPopover()) {
      <button class="round-button" type="button" [attr.aria-label]="'정보' | translate" (click)="explain($event)">
        <app-icon [icon]="icon" />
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
  protected readonly icon = informationCircleOutline;

  readonly title = input('');
  readonly lines = input('');
  readonly isRankProductPopover = input(false);

  protected explain(event: Event): void {
    void this.popoverService.openHintPopover(event, '일주일간의 업소의 대표 메뉴중에 가장 많이 주문된 메뉴 순위입니다');
  }
}
