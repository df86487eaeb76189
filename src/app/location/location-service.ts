import { Injectable, inject } from '@angular/core';
import { Observable, catchError, defer, map, switchMap, throwError } from 'rxjs';

import { PermissionService } from '@/core/device/permission-service';
import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { HomeService } from '@/core/market/home-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { ServiceArea, placeOf } from '@/core/records/service-area';

import { GeocodeService } from './geocode-service';
import { GeolocationService } from './geolocation-service';
import { GeoPoint, distanceFromLatLng } from './place-address';

export interface PositionAddress extends GeoPoint {
  /** Empty for a rough position, whose short address names only the street. */
  address: string;
  short_address: string;
}

/** In metres. Whoever gives only their part of town is far from the house that a map names there. */
const rough = 500;

/** The number stands before or behind its street, which may have the same one in its name. Towns have none. */
function withoutHouse(address: string, house: string): string {
  const words = address.split(' ');
  const at = words[0] === house ? 0 : words.lastIndexOf(house);
  return (/\d/.test(house) && words.filter((_, i) => i !== at).join(' ')) || address;
}

/** Where somebody is, with the address, and whether anybody delivers there. */
@Injectable({ providedIn: 'root' })
export class LocationService {
  private readonly alertService = inject(AlertService);
  private readonly geocodeService = inject(GeocodeService);
  private readonly geolocationService = inject(GeolocationService);
  private readonly homeService = inject(HomeService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly modals = inject(ModalController);
  private readonly permissionService = inject(PermissionService);

  /** `isExact` is for whoever is to be found there, and can wait longer. */
  getPositionAndAddress(isExact = false): Observable<PositionAddress> {
    return defer(() => this.geolocationService.getCurrentPosition(isExact)).pipe(
      switchMap(({ coords }) => {
        const point = { lat: coords.latitude, lng: coords.longitude };
        return this.geocodeService.geocodeLatLng(point).pipe(
          map(({ address, short_address, sub_thoroughfare: house }) => {
            if ((coords.accuracy ?? 0) <= rough) return { ...point, address, short_address };
            return { ...point, address: '', short_address: withoutHouse(short_address, house) };
          }),
        );
      }),
      catchError((cause: unknown) => throwError(() => new Error('Failed to get position or address', { cause }))),
    );
  }

  checkServiceArea(lat: number, lng: number): void {
    this.homeService.checkServiceArea(lat, lng).subscribe({
      next: ({ service_able }) => void (service_able || this.presentServiceAreaModal()),
      error: () => {},
    });
  }

  /** The chosen area's own point becomes the delivery location. */
  async presentServiceAreaModal(isOutside = true): Promise<HTMLIonModalElement> {
    const { ServiceAreaModal } = await import('./service-area-modal');
    const modal = await this.modals.create({ component: ServiceAreaModal, componentProps: { isOutside } });
    void modal.onDidDismiss<{ state: string; serviceArea?: ServiceArea }>().then(({ data }) => {
      if (data?.state === 'selected' && data.serviceArea) {
        void this.locationEventService.publishAddressSelected(placeOf(data.serviceArea), true, false);
      }
    });
    await modal.present();
    return modal;
  }

  distanceFromLatLng = distanceFromLatLng;

  async locationSettingConfirm(): Promise<void> {
    await this.alertService.confirm(
      '위치 사용 동의 설정 페이지로 이동하시겠습니까?',
      () => void this.permissionService.switchToSettings(),
      '내 주위의 배달 맛집 정보를 찾기 위해선 위치 사용 동의 설정이 필요합니다',
      '이동',
    );
  }
}
