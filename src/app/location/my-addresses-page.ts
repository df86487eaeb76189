import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline, closeOutline, pencilOutline } from 'ionicons/icons';

import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { UserAddress } from '@/core/records/user-address';
import { signInFirst } from '@/core/user/sign-in-first';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';

import { UserAddressEvent, followSavedAddresses } from './user-address-event';
import { UserAddressService } from './user-address-service';

/** The saved addresses. A tap makes one the delivery address. */
@Component({
  selector: 'app-my-addresses',
  imports: [
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListState,
    MoreRows,
    PageHeader,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <ion-header appPage="주소관리" back="/myinfo" />
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      @if (!userAddresses.empty()) {
        <app-list-state [list]="userAddresses" skeleton="item" />
      }
      <ul class="rows">
        @for (place of userAddresses.rows(); track place.id) {
          <li>
            <button class="row" type="button" (click)="select(place)">
              <span>
                <strong class="cut">{{ place.name }}</strong>
                <span class="cut muted">{{ place.short_address }}</span>
              </span>
            </button>
            <a
              class="round-button"
              [routerLink]="['/my-address', place.id]"
              [attr.aria-label]="('수정' | translate) + ' ' + place.name"
            >
              <app-icon [icon]="icons.pencilOutline" />
            </a>
            <button
              class="round-button"
              type="button"
              [attr.aria-label]="('삭제' | translate) + ' ' + place.name"
              (click)="remove(place)"
            >
              <app-icon [icon]="icons.closeOutline" />
            </button>
          </li>
        }
      </ul>
      <p>
        <a class="button wide" routerLink="/my-address/new">
          <app-icon [icon]="icons.addOutline" /> {{ '주소추가' | translate }}
        </a>
      </p>
      <app-more-rows [list]="userAddresses" />
    </ion-content>
  `,
  styleUrl: './my-addresses-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyAddressesPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly isSignedIn = signInFirst();
  private readonly locationEventService = inject(LocationEventService);
  private readonly toastService = inject(ToastService);
  private readonly userAddressEvent = inject(UserAddressEvent);
  private readonly userAddressService = inject(UserAddressService);
  protected readonly icons = { addOutline, closeOutline, pencilOutline };

  private readonly deleting = busy({ overlay: true });
  protected readonly userAddresses = pagedList((page) => this.userAddressService.getAll({ page, type: 'all' }));
  protected readonly pull = pullToRefresh((event) => this.userAddresses.refresh(event));

  constructor() {
    followSavedAddresses(this.userAddresses);
  }

  async ngOnInit(): Promise<void> {
    if (await this.isSignedIn()) void this.userAddresses.refresh();
  }

  protected select({ lat, lng, address, short_address, address_detail }: UserAddress): void {
    const place = { lat: Number(lat), lng: Number(lng), address, short_address, address_detail };
    void this.alertService.confirm('기본주소로 설정하시겠습니까?', async () => {
      await this.locationEventService.publishAddressSelected(place);
      void this.toastService.successTopToast('기본주소로 설정되었습니다');
    });
  }

  protected remove(place: UserAddress): void {
    void this.alertService.confirm('삭제하시겠습니까?', () => {
      void this.deleting
        .run(() => this.userAddressService.delete(place.id!))
        .then(
          () => this.userAddressEvent.publishUserAddressDeleted(place),
          () => undefined,
        );
    });
  }
}
