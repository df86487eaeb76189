import { TestBed } from '@angular/core/testing';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Tracking, TrackingInfo } from '@/platform/tracking';
import { provideTextsIn } from '../../../testing/texts';

import { ToastService } from '../feedback/toast-service';
import { IdfaService } from './idfa-service';
import { PermissionService } from './permission-service';
import { PushStarter } from './push-starter';
import { RequestPermissionModal } from './request-permission-modal';

describe('the first permissions', () => {
  it.each([
    ['allowed', { isOn: true, status: 'GRANTED_WHEN_IN_USE' }, ['push'], true],
    ['allowed for a rough position', { isOn: true, status: 'DENIED_ONCE' }, ['push'], true],
    ['refused', { isOn: true, status: 'DENIED_ALWAYS' }, ['push'], false],
    ['left open', { isOn: true, status: 'TIMEOUT' }, ['push'], false],
    ['impossible, the location service being off', { isOn: false, status: '' }, ['toast', 'push'], false],
    ['answered with an error', { isOn: true, status: undefined }, [], false],
  ])('are %s', async (_name, { isOn, status }, steps, location_granted) => {
    vi.spyOn(console, 'warn').mockReturnValue();
    const done: string[] = [];
    const dismiss = vi.fn(() => Promise.resolve(true));
    TestBed.configureTestingModule({
      providers: [
        provideTextsIn('en'),
        { provide: OwnOverlay, useValue: { close: dismiss } },
        { provide: ToastService, useValue: { warningTopToast: () => Promise.resolve(done.push('toast')) } },
        { provide: PushStarter, useValue: { init: () => Promise.resolve(done.push('push')) } },
        {
          provide: PermissionService,
          useValue: {
            isLocationEnabled: () => Promise.resolve(isOn),
            isLocationAvailable: () => Promise.resolve(status === 'DENIED_ONCE'),
            requestLocationAuthorization: () =>
              status === undefined ? Promise.reject(new Error('broken')) : Promise.resolve(status),
            permissionStatusConstants: () => ({ GRANTED: 'GRANTED', GRANTED_WHEN_IN_USE: 'GRANTED_WHEN_IN_USE' }),
          },
        },
      ],
    });
    const modal = TestBed.createComponent(RequestPermissionModal);
    await modal.whenStable();
    (modal.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('footer button')!.click();
    await vi.waitFor(() => expect(dismiss).toHaveBeenCalledExactlyOnceWith({ location_granted }, 'finish'));
    expect(done).toEqual(steps);
  });
});

it.each<[TrackingInfo, number]>([
  [{ trackingLimited: true, trackingPermission: 'notDetermined' }, 1],
  [{ trackingLimited: true, trackingPermission: 'denied' }, 0],
  [{ trackingLimited: false, trackingPermission: 'authorized' }, 0],
])('with %j the tracking question comes %i times', async (info, times) => {
  vi.spyOn(console, 'info').mockReturnValue();
  const requestPermission = vi.fn(() => Promise.resolve(info));
  const plugin = { getInfo: () => Promise.resolve(info), requestPermission };
  TestBed.configureTestingModule({
    providers: [{ provide: Tracking, useValue: { plugin: () => Promise.resolve(plugin) } }],
  });
  await TestBed.inject(IdfaService).init();
  expect(requestPermission).toHaveBeenCalledTimes(times);
});
