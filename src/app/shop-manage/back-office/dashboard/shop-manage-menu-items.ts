import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import {
  barChartOutline,
  cardOutline,
  cashOutline,
  checkboxOutline,
  chevronForward,
  desktopOutline,
  heartOutline,
  megaphoneOutline,
  openOutline,
  paperPlaneOutline,
  peopleOutline,
  readerOutline,
  receiptOutline,
  storefrontOutline,
  swapVerticalOutline,
  ticketOutline,
  volumeHighOutline,
  walletOutline,
} from 'ionicons/icons';
import { from } from 'rxjs';

import { environment } from '@/core/environment';
import { Icon } from '@/core/icon';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';

interface Entry {
  text: string;
  icon: string;
  /** Without it, the entry opens the operator's own site. */
  page?: string;
}

const entry = (text: string, icon: string, page?: string): Entry => ({ text, icon, page });

const forAll = [
  [
    entry('주문관리', receiptOutline, '/shop-manage/orders'),
    entry('비즈머니거래내역', swapVerticalOutline, '/shop-manage/shop-transactions'),
    entry('충전요청내역', walletOutline, '/shop-manage/request-points'),
    entry('광고상품구매내역', megaphoneOutline, '/shop-manage/app-orders'),
  ],
  [
    entry('카드결제내역', cardOutline, '/shop-manage/order-invoices'),
    entry('정산내역', cashOutline, '/shop-manage/shop-invoices'),
  ],
  [
    entry('고객관리', peopleOutline, '/shop-manage/shop-customers'),
    entry('바우처/쿠폰 발급관리', ticketOutline, '/shop-manage/shop-coupons'),
    entry('바우처/쿠폰 발송관리', paperPlaneOutline, '/shop-manage/user-coupons'),
  ],
  [
    entry('찜 이벤트', heartOutline, '/shop-manage/app-likes/shop'),
    entry('거래이벤트', barChartOutline, '/shop-manage/app-events'),
  ],
  [
    entry('사장님 공지사항|운영', volumeHighOutline, '/shop-manage/shop-notices'),
    entry('가맹점이용약관', readerOutline, '/policy/biz'),
    entry('관리자사이트', desktopOutline),
  ],
];

const forManagers = [
  [
    entry('할일목록', checkboxOutline, '/shop-manage/todos'),
    entry('상점가입요청서', storefrontOutline, '/shop-manage/owner-joins'),
  ],
];

/** The way to every list of the back office. */
@Component({
  selector: 'app-shop-manage-menu-items',
  imports: [Icon, RouterLink, TranslatePipe],
  template: `
    @for (card of cards(); track card[0].text) {
      <ul class="rows card">
        @for (entry of card; track entry.text) {
          <li>
            @if (entry.page) {
              <a class="row" [routerLink]="entry.page">
                <app-icon [icon]="entry.icon" />
                {{ entry.text | translate }}
                <app-icon class="end" [icon]="icons.chevronForward" />
              </a>
            } @else {
              <button class="row" type="button" (click)="gotoAdmin()">
                <app-icon [icon]="entry.icon" />
                {{ entry.text | translate }}
                <app-icon class="end" [icon]="icons.openOutline" />
              </button>
            }
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      display: block;
      columns: 300px;
      column-gap: var(--space-4);
    }

    .rows {
      overflow: hidden;
      margin-bottom: var(--space-4);
      border-top: 1px solid var(--line);
      break-inside: avoid;
    }

    app-icon.end {
      font-size: 18px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopManageMenuItems {
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly shell = inject(Shell);
  protected readonly icons = { chevronForward, openOutline };
  private readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  protected readonly cards = computed(() => (this.isManager() ? [...forAll, ...forManagers] : forAll));

  gotoAdmin(): void {
    if (this.shell.isNative) this.inAppBrowserService.blank(environment.adminAppUrl);
    else window.open(environment.adminAppUrl, '_blank', 'noopener');
  }
}
