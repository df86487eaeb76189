import { TestBed } from '@angular/core/testing';
import { firstValueFrom, of } from 'rxjs';

import { PermissionService } from '@/core/device/permission-service';
import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { HomeService } from '@/core/market/home-service';
import { ModalController } from '@/core/overlays/modal-controller';

import { GeocodeService } from './geocode-service';
import { GeolocationService } from './geolocation-service';
import { LocationService } from './location-service';

const others = [AlertService, HomeService, LocationEventService, ModalController, PermissionService];

it.each([
  [20, '401 Ngo Quyen', '401', '401 Ngo Quyen', '401 Ngo Quyen'],
  [2000, '401 Ngo Quyen', '401', '', 'Ngo Quyen'],
  [2000, '4 An Thuong 4', '4', '', 'An Thuong 4'],
  [2000, 'An Thuong 4 17', '17', '', 'An Thuong 4'],
  [2000, 'Da Nang', 'Da', '', 'Da Nang'],
])('a position that may be %i m off, at %s', async (accuracy, named, house, address, short_address) => {
  const found = { address: named, short_address: named, sub_thoroughfare: house };
  const coords = { latitude: 16, longitude: 108, accuracy };
  TestBed.configureTestingModule({
    providers: [
      { provide: GeocodeService, useValue: { geocodeLatLng: () => of(found) } },
      { provide: GeolocationService, useValue: { getCurrentPosition: async () => ({ coords }) } },
      ...others.map((provide) => ({ provide, useValue: {} })),
    ],
  });
  const place = await firstValueFrom(TestBed.inject(LocationService).getPositionAndAddress());
  expect(place).toEqual({ lat: 16, lng: 108, address, short_address });
});
