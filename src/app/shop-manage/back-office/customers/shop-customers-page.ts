import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { OfficeHeader } from '@/shared/lists/office-header';
import { RowPicture } from '@/shared/lists/row-picture';
import { isWritten } from '@/shared/once/is-written';

import { officeList } from '../office-list';
import { OfficeRows } from '../office-rows';
import { ShopCustomerEvent } from './shop-customer-event';

/** Everybody who has dealt with the shops. */
@Component({
  selector: 'app-shop-customers',
  imports: [DecimalPipe, OfficeHeader, OfficeRows, RouterLink, RowPicture, TranslatePipe],
  template: `
    <ion-header appOffice="고객관리" [search]="{ searchText: list.searchText, search }" />
    <ion-content [columns]="2" [appOfficeRows]="list">
      <ng-template let-customer>
        <a class="row" [routerLink]="['/shop-manage/shop-customers', customer.id]">
          <img class="face" alt="" width="48" height="48" [appRowPicture]="customer.user?.avatar_url" />
          <span class="who">
            <strong>
              @if (customer.user?.locale; as locale) {
                <img [src]="'assets/images/flags/' + locale + '.png'" [alt]="locale" width="20" height="15" />
              }
              {{ customer.user?.name }}
            </strong>
            <span class="cut">{{ customer.shop?.name }}</span>
            <small class="muted">{{ '주문수' | translate }} {{ customer.order_count ?? 0 | number }}</small>
          </span>
          @if (customer.is_block) {
            <span class="tag danger">{{ '주문차단' | translate }}</span>
          }
        </a>
      </ng-template>
    </ion-content>
  `,
  styles: `
    .face {
      flex: none;
      border-radius: var(--radius-round);
      background: var(--ground);
      object-fit: cover;
    }

    .who {
      display: grid;
      flex: 1;
      min-width: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCustomersPage {
  private readonly router = inject(Router);
  private readonly shopCustomerService = inject(ShopCustomerService);

  protected readonly list = officeList((query) => this.shopCustomerService.getAll({ ...query }), {
    searchText: inject(ActivatedRoute).snapshot.queryParamMap.get('searchText') ?? '',
    updated: inject(ShopCustomerEvent).getShopCustomerUpdatedObservable(),
  });

  /** The address keeps what was searched for. */
  protected readonly search = async (event: Event): Promise<void> => {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    const queryParams = { searchText: this.list.searchText() };
    await this.router.navigate(['/shop-manage/shop-customers'], { queryParams, replaceUrl: true });
    this.list.search(event);
  };
}
