import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { add } from 'ionicons/icons';
import { map } from 'rxjs';

import { Icon } from '@/core/icon';
import { OfficeHeader } from '@/shared/page/office-header';

import { CardHead, Fact } from '../facts';
import { OfficeContent } from '../office-content';
import { officeList } from '../office-list';
import { reloadOnReturn } from '../reload-on-return';
import { OwnerJoinService } from './owner-join-service';

/** Who wants to open a shop here: for the operator everybody, for others their own applications. */
@Component({
  selector: 'app-owner-joins',
  imports: [CardHead, Fact, Icon, OfficeContent, OfficeHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appOffice="상점가입요청서" back="/">
      <a class="round-button" [routerLink]="newOne" [attr.aria-label]="'추가' | translate">
        <app-icon [icon]="icon" />
      </a>
    </ion-header>
    <ion-content [appOfficeList]="list" [none]="{ button_text: '상점가입요청서등록', button_link: newOne }">
      <ng-template let-join>
        <app-card-head [name]="join.owner_name" [to]="'/shop-manage/owner-joins/' + join.id">
          @if (join.status_name; as status) {
            <span class="tag blue">{{ status | translate }}</span>
          }
        </app-card-head>
        <app-fact label="사업자명">{{ join.owner_name }}</app-fact>
        <app-fact [label]="('국가' | translate) + '/' + ('도시' | translate)">{{ join.city_text }}</app-fact>
        <app-fact label="상점명">{{ join.shop_name }}</app-fact>
        <app-fact label="상점주소">{{ join.address }}</app-fact>
        <app-fact label="요청자">{{ join.user_name }}</app-fact>
        <app-fact label="처리담당자">{{ join.process_user_name }}</app-fact>
        <app-fact label="처리상태">{{ join.status_name }}</app-fact>
        <app-fact label="요청일시">{{ join.created_at }}</app-fact>
      </ng-template>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerJoinsPage {
  private readonly ownerJoinService = inject(OwnerJoinService);
  protected readonly icon = add;
  protected readonly newOne = '/shop-manage/owner-joins/new';

  protected readonly list = officeList((query) =>
    this.ownerJoinService.getAllMass({ ...query }).pipe(map(({ ownerJoins, total }) => ({ data: ownerJoins, total }))),
  );

  constructor() {
    reloadOnReturn(this.ownerJoinService, '/shop-manage/owner-joins', () => this.list.refresh());
  }
}
