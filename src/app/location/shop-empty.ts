import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { LocationEventService } from '@/core/events/location-event-service';
import { HomeService } from '@/core/market/home-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { ServiceArea, placeOf } from '@/core/records/service-area';
import { openModal } from '@/shared/once/open-modal';

/** Shown when no shop delivers here, or the address isn't known yet: offers the areas with deliveries. */
@Component({
  selector: 'app-shop-empty',
  imports: [RouterLink, TranslatePipe],
  template: `
    <img src="assets/images/empty/location-empty.png" alt="" width="180" height="180" />
    <h2 class="section-title">{{ title() | translate }}</h2>
    @if (isPlaceless()) {
      <a class="button main" routerLink="/delivery-address/delivery">{{ '주소 설정' | translate }}</a>
    } @else if (isMenu()) {
      <p class="muted">{{ '지금 배달 가능한 메뉴만 표시됩니다' | translate }}</p>
    }
    @if (areas().length) {
      <h3>{{ '서비스 가능 지역' | translate }}:</h3>
      @for (group of areas(); track group.name) {
        @if (group.children?.length) {
          <p class="muted">{{ group.name | translate }}</p>
          <p class="chips">
            @for (area of group.children; track area.name) {
              <button class="chip" type="button" (click)="choose(area)">{{ area.name | translate }}</button>
            }
          </p>
        }
      }
      @if (!isPlaceless()) {
        <a class="chip" routerLink="/delivery-address/delivery">{{ '다른지역 살펴보기' | translate }}</a>
      }
    }
  `,
  styleUrl: './shop-empty.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopEmpty {
  private readonly locationEventService = inject(LocationEventService);
  private readonly modals = inject(ModalController);
  protected readonly areas = inject(HomeService).serviceAreas;

  readonly isMenu = input(false);
  /** No address is known: asks for one. */
  readonly isPlaceless = input(false);
  readonly ClickServiceArea = output();

  protected readonly title = computed(() => {
    if (this.isPlaceless()) return '주소를 선택해주세요';
    return this.isMenu() ? '주위에 배달 가능한 메뉴가 없어요' : '주위에 배달 가능한 상점이 없어요';
  });

  protected async choose(area: ServiceArea): Promise<void> {
    await this.locationEventService.publishAddressSelected(placeOf(area), true, false);
    this.ClickServiceArea.emit();
  }

  async presentServiceAreaDemandModalModal(): Promise<void> {
    const modal = import('./service-area-demand-modal').then((code) => code.ServiceAreaDemandModal);
    await openModal(this.modals, modal);
  }
}
