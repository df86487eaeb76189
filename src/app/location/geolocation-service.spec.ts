import { TestBed } from '@angular/core/testing';

import { PermissionService } from '@/core/device/permission-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Position, PositionOptions } from '@/platform/position';

import { provideShell } from '../../testing/fake-shell';
import { GeolocationService } from './geolocation-service';

it('takes longer only where a rough position is of no use, and keeps it where satellites are out of sight', async () => {
  let isOutside = true;
  const read = async ({ enableHighAccuracy }: PositionOptions) => {
    if (enableHighAccuracy && !isOutside) throw new Error('Timeout');
    return { coords: { latitude: 16, longitude: 108, accuracy: enableHighAccuracy ? 8 : 1414 } };
  };
  TestBed.configureTestingModule({
    providers: [
      provideShell('ios'),
      { provide: PermissionService, useValue: { isLocationEnabled: () => Promise.resolve(true) } },
      { provide: Position, useValue: { read } },
      { provide: ToastService, useValue: {} },
    ],
  });
  const here = TestBed.inject(GeolocationService);
  const accuracy = async (isExact: boolean) => (await here.getCurrentPosition(isExact)).coords.accuracy;
  expect([await accuracy(false), await accuracy(true)]).toEqual([1414, 8]);
  // Shops and customers look for a deliverer.
  expect((await here.getUserPosition()).coords.accuracy).toBe(8);
  isOutside = false;
  expect(await accuracy(true)).toBe(1414);
});
