import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, copyOutline } from 'ionicons/icons';
import { from } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { readDate } from '@/core/format/date';
import { TelephonePipe } from '@/core/format/telephone';
import { Icon } from '@/core/icon';
import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { Order } from '@/core/records/order';
import { isCancelled } from '@/core/records/order-status';
import { OrderShip } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { GoogleService } from '@/location/google-service';
import { pointOf } from '@/location/place-address';
import { busy } from '@/shared/once/busy';
import { isOrderProgress } from '@/shared/once/is-order-progress';
import { tick } from '@/shared/once/tick';
import { CallLink } from '@/shared/outside/call-link';
import { CopyService } from '@/shared/outside/copy-service';
import { ChatUtil } from '@/shared/rights/chat-util';

import { currentUser } from '../bars/order-state';
import { OrderLinks } from '../order-links';

/** Who ordered, and where it goes. How to reach them is shown only as long as the shop needs it. */
@Component({
  selector: 'app-ship-info-item',
  imports: [CallLink, Icon, TelephonePipe, TranslatePipe],
  template: `
    @let ship = shipTo();
    <h2>{{ '주문자정보' | translate }}</h2>
    <ul>
      <li class="line middle">
        <strong>{{ ship.buyer_name }}</strong>
        @if (isShop()) {
          <button class="chip" type="button" (click)="gotoCustomer()">
            {{ '고객관리' | translate }}<app-icon [icon]="icons.chevronForward" />
          </button>
        }
      </li>
      @if (isContactShown()) {
        <li class="line middle">
          <span>{{ ship.telephone | telephone: ship.calling_code }}</span>
          <a class="round-button" [appCall]="ship" [attr.aria-label]="'전화' | translate"></a>
        </li>
        @if (isBrought()) {
          <li class="line">
            <span>{{ ship.address }}</span>
            <span class="note">{{ '선택주소' | translate }}</span>
          </li>
          <li class="line middle">
            <span>
              {{ ship.address_detail || ('입력없음' | translate) }}
              <small>{{ '상세주소' | translate }}</small>
            </span>
            <button class="round-button" type="button" [attr.aria-label]="'복사' | translate" (click)="copyAddress()">
              <app-icon [icon]="icons.copyOutline" />
            </button>
          </li>
          @if (place(); as place) {
            <li>
              <button class="map" type="button" (click)="links.map(order().id)">
                <img
                  [src]="google.mapSrc(place.lat, place.lng, '600x200')"
                  [alt]="'주문위치' | translate"
                  width="600"
                  height="200"
                  loading="lazy"
                />
              </button>
            </li>
          }
        }
      }
    </ul>
    <h2>{{ '추가요청정보' | translate }}</h2>
    <p>{{ order().comment || ('입력없음' | translate) }}</p>
  `,
  styleUrl: './info-card.scss',
  styles: `
    small {
      display: block;
    }

    p {
      white-space: pre-line;
    }

    .map {
      display: block;
      width: 100%;
      border-radius: var(--radius-picture);
      background: var(--ground);
      overflow: hidden;
    }

    img {
      display: block;
      width: 100%;
      height: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShipInfoItem {
  private readonly chatUtil = inject(ChatUtil);
  private readonly copyService = inject(CopyService);
  private readonly customers = inject(ShopCustomerService);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  protected readonly google = inject(GoogleService);
  protected readonly links = inject(OrderLinks);
  protected readonly icons = { chevronForward, copyOutline };

  readonly order = input.required<Partial<Order>>();

  private readonly user = currentUser();
  private readonly isManager = toSignal(from(inject(Auth).isManager()));
  private readonly now = tick();

  private readonly asking = busy();
  protected readonly shipTo = computed<Partial<OrderShip>>(() => this.order().ship ?? {});
  protected readonly place = computed(() => pointOf(this.shipTo()));
  protected readonly isShop = computed(() => this.chatUtil.iamShop(this.order(), this.user()));
  protected readonly isContactShown = computed(() => {
    const order = this.order();
    // `created_at` has no time zone, so it counts only without a `timestamp`.
    const timestamp = order.timestamp || readDate(order.created_at)?.getTime();
    const reservation_date = isCancelled(order) ? null : order.reservation_date;
    return isOrderProgress({ timestamp, reservation_date }, this.now()) || this.isManager();
  });
  protected readonly isBrought = computed(() => {
    const { type, is_pickup } = this.order();
    return type === 'delivery' || (type === 'reservation' && is_pickup);
  });

  protected async gotoCustomer(): Promise<void> {
    const { shop_id, user_id } = this.order();
    const ask = () => this.customers.getShopCustomer(shop_id!, user_id!);
    const customer = await this.asking.run(ask).catch(() => undefined);
    if (!customer || this.asking.isLeft()) return;
    if (customer.id) await this.router.navigate(['/shop-manage/shop-customers', customer.id]);
    else void this.toastService.warningMiddleToast('고객정보가 없습니다');
  }

  protected copyAddress(): void {
    const { address, address_detail } = this.shipTo();
    void this.copyService.copyText([address_detail, address].filter(Boolean).join(' '), '주소가');
  }
}
