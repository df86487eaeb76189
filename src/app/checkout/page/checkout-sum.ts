import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { CartService } from '@/shared/cart/cart-service';
import { OrderTypeLabelPipe } from '@/shared/status/order-status';
import { Markup } from '@/shared/text/markup';
import { TranslateEtcPipe } from '@/shared/text/minutes';

import { Checkout } from './checkout';

/** The ordered dishes, and how the total comes about. */
@Component({
  selector: 'app-checkout-sum',
  imports: [IonSpinner, Markup, MycurrencyPipe, OrderTypeLabelPipe, TranslateEtcPipe, TranslatePipe],
  template: `
    @let order = checkout.order();
    @let sums = checkout.sums();
    <div class="head">
      <h2 class="section-title">{{ '주문내역|메뉴' | translate }}</h2>
    </div>
    <section class="card inside">
      <ul>
        @for (item of order.items; track $index) {
          <li>
            <span>
              {{ item.product?.name }} X {{ item.qty }}
              @if (item.options?.length) {
                <small class="muted">
                  @for (option of item.options; track $index) {
                    {{ $first ? '' : ' / ' }}{{ option.name }}
                  }
                </small>
              }
            </span>
            <span>{{ cartService.getProductPrice(item) * item.qty | mycurrency: order.currency }}</span>
          </li>
        }
        @if (order.service_product_name) {
          <li>
            {{ order.service_product_name }}
            <span class="tag good">{{ '서비스' | translate }}</span>
          </li>
        }
      </ul>
      <dl>
        <div>
          <dt>{{ '상품가격' | translate }}</dt>
          <dd>{{ order.sub_total ? (order.sub_total | mycurrency: order.currency) : '' }}</dd>
        </div>
        @for (saving of savings(); track saving.text) {
          <div class="good">
            <dt>{{ saving.text | translate }}</dt>
            <dd>-{{ saving.amount | mycurrency: order.currency }}</dd>
          </div>
        }
        @if (checkout.type() !== 'packing' || order.shop_delivery_type) {
          <div>
            <dt [appMarkup]="checkout.shopInfo()?.delivery_title ?? '' | orderTypeLabel: checkout.type()"></dt>
            <dd>
              @if (checkout.lalamoveQuotationLoading()) {
                <ion-spinner name="dots" />
              } @else if (order.shop_delivery_type) {
                <span
                  [class.through]="!checkout.isLocation()"
                  [appMarkup]="checkout.deliveryTypeLabel() | translate"
                ></span>
              }
            </dd>
          </div>
        }
        @if (checkout.type() === 'delivery' || order.is_pickup) {
          @let ship = checkout.ship();
          <div class="muted">
            <dt>{{ '이동소요시간' | translate }} / {{ '이동거리' | translate }}</dt>
            <dd>
              {{
                ship.delivery_duration_text ? (ship.delivery_duration_text | translateEtc) : ('알수없음' | translate)
              }}
              / {{ ship.delivery_distance_text }}
            </dd>
          </div>
        }
        <div class="total">
          <dt>{{ '총 결제 금액' | translate }}</dt>
          <dd>
            @if (sums) {
              {{ sums.grand_total | mycurrency: order.currency }}
            } @else {
              <ion-spinner name="dots" />
            }
          </dd>
        </div>
      </dl>
    </section>
    @if (checkout.type() === 'delivery' && (sums?.ship_price ?? 0) > 0) {
      <p>
        <small class="muted">{{ feeNotice | orderTypeLabel: checkout.type() }}</small>
      </p>
    }
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    ul,
    dl {
      display: grid;
      gap: var(--space-2);
      margin: 0;
      padding: 0;
      list-style: none;
    }

    li,
    dl div {
      display: flex;
      justify-content: space-between;
      gap: var(--space-4);
    }

    li {
      overflow-wrap: anywhere;
    }

    // The price of a dish, or that it is a gift.
    li > span:last-child {
      flex: none;
      align-self: start;
    }

    li small {
      display: block;
    }

    dl {
      padding-top: var(--space-3);
      border-top: 1px solid var(--line);
    }

    dd {
      margin: 0;
      text-align: end;
      white-space: nowrap;
    }

    .good dd {
      color: var(--good);
    }

    .muted {
      font-size: var(--text-s);
    }

    .through {
      text-decoration: line-through;
    }

    .total {
      align-items: baseline;
      padding-top: var(--space-2);
      font-weight: var(--weight-bold);

      dd {
        color: var(--tint);
        font-size: var(--text-xl);
      }
    }

    p {
      margin-top: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutSum {
  protected readonly cartService = inject(CartService);
  protected readonly checkout = inject(Checkout);

  protected readonly feeNotice =
    '배달비는 가게 사장님 결정하시며, Tovelo가 수취하는 비용이 아닙니다. 상황에 따라 타 플랫폼(그랩, 고젝, 라라무브) 이용하여 배송 시 사장님께서 직접 호출하여 배송 드리며 새로운 배달비로 조정될 수 있습니다';

  protected readonly savings = computed(() =>
    [
      { text: '할인금액', amount: this.checkout.order().discount_amount },
      { text: '포인트사용', amount: this.checkout.pointOption()?.payment_point ?? 0 },
      { text: '바우처사용', amount: this.checkout.selectedUserCoupon()?.price ?? 0 },
    ].filter(({ amount }) => amount > 0),
  );
}
