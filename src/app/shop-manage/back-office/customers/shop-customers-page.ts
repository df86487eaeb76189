import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { RowPicture } from '@/shared/lists/row-picture';
import { OfficeHeader } from '@/shared/page/office-header';

import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { searchByAddress, searchedBefore } from '../search-by-address';
import { ShopCustomerEvent } from './shop-customer-event';

/** Everybody who has dealt with the shops. */
@Component({
  selector: 'app-shop-customers',
  imports: [DecimalPipe, OfficeHeader, OfficeContent, RouterLink, RowPicture, TranslatePipe],
  template: `
    <ion-header appOffice="고객관리" [search]="search" />
    <ion-content look="rows abreast" [appOfficeList]="list">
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

    // A tag that leaves a name too little room goes below it.
    .row {
      flex-wrap: wrap;
    }

    .who {
      display: grid;
      flex: 1;
      min-width: 120px;
      overflow-wrap: anywhere;
    }

    .tag {
      margin-inline-start: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCustomersPage {
  private readonly shopCustomerService = inject(ShopCustomerService);

  protected readonly list = officeList((query) => this.shopCustomerService.getAll({ ...query }), {
    searchText: searchedBefore(),
    updated: inject(ShopCustomerEvent).getShopCustomerUpdatedObservable(),
  });
  protected readonly search = searchByAddress('/shop-manage/shop-customers', this.list, { replaceUrl: true });
}
