import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { GoogleService } from '@/location/google-service';

import { Placing } from '../placing/placing';
import { Checkout } from './checkout';
import { headings } from './headings';
import { showWanted } from './show-wanted';

/** Where the order goes, or where the customer goes for it. */
@Component({
  selector: 'app-checkout-place',
  imports: [RouterLink, TranslatePipe],
  template: `
    @let shop = checkout.shopInfo();
    <div class="head">
      <h2 class="section-title">{{ heading() | translate }}</h2>
      @if (checkout.isLocation() || !checkout.existLocation()) {
        <a class="button text" [routerLink]="search">{{ '변경' | translate }}</a>
      }
    </div>
    @if (checkout.type() === 'reservation' && shop?.can_pickup && !shop?.is_require_location) {
      <label class="pickup">
        <input
          type="checkbox"
          [checked]="checkout.order().is_pickup"
          (change)="checkout.choose({ is_pickup: $any($event.target).checked })"
        />
        {{ shop?.location_label ?? '' | translate }}
      </label>
    }
    @if (checkout.isLocation() || !checkout.existLocation()) {
      @let ship = checkout.ship();
      <section class="card">
        @if (map(); as src) {
          <a class="map" [routerLink]="search" [attr.aria-label]="'변경' | translate">
            <img [src]="src" alt="" width="400" height="400" />
          </a>
        }
        <div class="inside">
          <strong>{{ ship.address || ('주소 정보가 없습니다. 주소를 선택해 주세요' | translate) }}</strong>
          @if (checkout.existOrderShip()) {
            <div class="field" [class.wrong]="isWanted()">
              <input
                #detail
                type="search"
                enterkeyhint="done"
                maxlength="50"
                [value]="ship.address_detail"
                (input)="checkout.changeDoor(detail.value)"
                autocomplete="section-place address-line2"
                [placeholder]="'상세주소 (지번,건물명,호텔명 입력)' | translate"
                [attr.aria-label]="'상세주소 (지번,건물명,호텔명 입력)' | translate"
              />
            </div>
          }
        </div>
      </section>
    } @else {
      <section class="card inside">
        <strong>{{ shop?.shop_name }}</strong>
      </section>
    }
  `,
  styleUrl: './checkout-part.scss',
  styles: `
    strong {
      overflow-wrap: anywhere;
    }

    .map {
      display: block;
      height: 120px;

      img {
        display: block;
        width: 100%;
        height: 100%;
        object-fit: cover;
      }
    }

    .pickup {
      min-height: var(--target);
      margin-bottom: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutPlace {
  private readonly googleService = inject(GoogleService);
  private readonly placing = inject(Placing);
  protected readonly checkout = inject(Checkout);

  protected readonly search = '/delivery-address/delivery';
  protected readonly heading = computed(() => headings(this.checkout.orderLabel()).details);
  protected readonly map = computed(() => {
    const { lat, lng } = this.checkout.ship();
    return lat && lng ? this.googleService.mapSrc(lat, lng, '400x400') : '';
  });
  protected readonly isWanted = computed(
    () => this.placing.wanted() === 'no-detail' && !this.checkout.ship().address_detail?.trim(),
  );
  private readonly detail = viewChild<ElementRef<HTMLInputElement>>('detail');

  constructor() {
    showWanted('no-detail', this.detail);
  }
}
