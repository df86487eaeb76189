import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';

import { OfficeHeader } from '@/shared/page/office-header';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { searchByAddress, searchedBefore } from '../search-by-address';
import { UserCouponService } from './user-coupon-service';

/** Who holds which voucher, and whether it has been used. */
@Component({
  selector: 'app-user-coupons',
  imports: [CardHead, DateToDayPipe, DefaultStatusColorPipe, Fact, OfficeContent, OfficeHeader, TranslatePipe],
  template: `
    <ion-header appOffice="바우처발송관리" [search]="search" />
    <ion-content [appOfficeList]="list">
      <ng-template let-coupon>
        <app-card-head [name]="coupon.user_name">
          <span class="tag" [class]="coupon.status | defaultStatusColor">
            {{ (coupon.status === 'pending' ? '사용대기' : '사용완료') | translate }}
          </span>
        </app-card-head>
        <app-fact label="바우처명">{{ coupon.name }}</app-fact>
        <app-fact label="상점명">{{ coupon.shop_name }}</app-fact>
        <app-fact label="사용기간">
          {{ coupon.use_start_at ?? '' | dateToDay }} ~ {{ coupon.use_end_at ?? '' | dateToDay }}
        </app-fact>
        <app-fact label="발급일">{{ coupon.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserCouponsPage {
  private readonly userCouponService = inject(UserCouponService);

  protected readonly list = officeList(
    (query) =>
      this.userCouponService
        .getAllMass({ ...query })
        .pipe(map(({ userCoupons, total }) => ({ data: userCoupons, total }))),
    { searchText: searchedBefore() },
  );
  protected readonly search = searchByAddress('/shop-manage/user-coupons', this.list);
}
