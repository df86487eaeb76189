import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { ShopTimePipe } from '@/core/format/shop-time';
import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { DateToDayPipe } from '@/shared/text/date-to-day';

/** A notice that the shop only takes orders for later, or else its owner's own. It can be closed. */
@Component({
  selector: 'app-shop-notice',
  imports: [DateToDayPipe, Icon, ShopTimePipe, TranslatePipe],
  template: `
    @if (title() && !isClosed()) {
      <aside role="status">
        <span>
          {{ title() | translate }}
          @if (shop()?.on_pre_order && shop()?.default_reservation_date; as date) {
            <small
              >{{ '빠른 예약' | translate }}
              {{ date | shopTime: shop()?.timezone | dateToDay: '' : 'LLLS' : locale }}</small
            >
          }
        </span>
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="isClosed.set(true)">
          <app-icon [icon]="icon" />
        </button>
      </aside>
    }
  `,
  styles: `
    :host {
      flex: 0 0 100%;
    }

    aside {
      overflow: auto;
      max-height: 30vh;
      display: flex;
      align-items: center;
      justify-content: space-between;
      padding: var(--space-2) var(--space-2) var(--space-2) var(--space-4);
      border-radius: var(--radius-card);
      background: var(--ink);
      color: #ffffff;
      overflow-wrap: anywhere;
    }

    small {
      display: block;
    }

    button {
      flex: none;
      color: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopNotice {
  protected readonly icon = closeOutline;
  protected readonly locale = inject(TranslateService).getCurrentLang() ?? 'ko';
  readonly shop = input.required<Shop | undefined>();
  /** A product's page leaves the owner's words to the shop's. */
  readonly onlyPreOrder = input(false);

  protected readonly isClosed = signal(false);
  protected readonly title = computed(() => {
    const shop = this.shop();
    if (shop?.on_pre_order) return '지금은 예약 주문만 가능합니다';
    return this.onlyPreOrder() ? '' : (shop?.blackboard ?? '');
  });
}
