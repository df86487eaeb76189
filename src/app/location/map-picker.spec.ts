import { Component, input, model, output } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of, throwError } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { UserService } from '@/core/user/user-service';
import type { MapCamera, MapMarker, MapPoint } from '@/platform/map-view';
import { AppMap } from '@/shared/map/map';

import { provideShell } from '../../testing/fake-shell';
import { GeocodeService } from './geocode-service';
import { LocationService } from './location-service';
import { MapPicker } from './map-picker';
import { ReverseGeocodeResult, distanceFromLatLng } from './place-address';

@Component({ selector: 'app-map', template: '' })
class FakeMap {
  readonly camera = input<MapCamera>();
  readonly markers = input<MapMarker[]>([]);
  readonly canDrag = input(true);
  readonly pinned = input(false);
  readonly opened = model<string | number | undefined>();
  readonly mapClick = output<MapPoint>();
  readonly dragStart = output();
  readonly dragEnd = output<MapPoint>();
}

const start = { lat: 16.05, lng: 108.24 };
const named = (address: string): ReverseGeocodeResult => ({ address, short_address: address, sub_thoroughfare: '' });

describe('a position on the map', () => {
  const toast = { dangerTopToast: vi.fn(), warningTopToast: vi.fn() };
  const confirm = vi.fn<AlertService['confirm']>();
  const geocodeAddress = vi.fn<GeocodeService['geocodeAddress']>();
  const publishAddressSelected = vi.fn();
  const publishAddressLalamoveSelected = vi.fn(() => true);
  let lookups: Subject<ReverseGeocodeResult>[];

  beforeEach(() => history.replaceState(null, ''));

  async function open({ type = 'delivery', isDragged = false } = {}) {
    vi.clearAllMocks();
    lookups = [];
    const geocodeLatLng = () => {
      const lookup = new Subject<ReverseGeocodeResult>();
      lookups.push(lookup);
      return lookup;
    };
    const query = { selectedLat: `${start.lat}`, selectedLng: `${start.lng}`, selectedAddress: 'start' };
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideTranslateService(),
        provideShell('browser'),
        {
          provide: ActivatedRoute,
          useValue: {
            snapshot: {
              data: { isDragged },
              paramMap: convertToParamMap({ type }),
              queryParamMap: convertToParamMap(query),
            },
          },
        },
        { provide: IonRouterOutlet, useValue: { pop: async () => true } },
        { provide: GeocodeService, useValue: { geocodeLatLng, geocodeAddress } },
        { provide: LocationService, useValue: { distanceFromLatLng } },
        { provide: LocationEventService, useValue: { publishAddressSelected, publishAddressLalamoveSelected } },
        { provide: UserService, useValue: {} },
        { provide: AlertService, useValue: { confirm } },
        { provide: ToastService, useValue: toast },
        { provide: SoundService, useValue: { playError: vi.fn() } },
        { provide: LoadingService, useValue: { presentCleanLoading: vi.fn() } },
      ],
    });
    TestBed.overrideComponent(MapPicker, { remove: { imports: [AppMap] }, add: { imports: [FakeMap] } });
    const fixture = TestBed.createComponent(MapPicker);
    await fixture.whenStable();
    const page = fixture.nativeElement as HTMLElement;
    const map = fixture.debugElement.query(({ name }) => name === 'app-map').componentInstance as FakeMap;
    const tap = async (label: string) => {
      const buttons = [...page.querySelectorAll('button')];
      const button = buttons.find((one) => (one.getAttribute('aria-label') ?? one.textContent.trim()) === label)!;
      expect(button.disabled).toBe(false);
      button.click();
      await fixture.whenStable();
    };
    return { fixture, page, map, tap, address: () => page.querySelector('ion-footer strong')?.textContent };
  }

  it('is the one clicked last, whichever address arrives first', async () => {
    const { fixture, map, tap, address } = await open();
    map.mapClick.emit({ lat: 1, lng: 1 });
    map.mapClick.emit({ lat: 2, lng: 2 });
    lookups[1].next(named('second'));
    lookups[0].next(named('first'));
    lookups[1].complete();
    await fixture.whenStable();
    expect(address()).toBe('second');
    expect(map.markers()).toMatchObject([{ lat: 2, lng: 2 }]);
    await tap('선택한 위치로 설정');
    await tap('확인');
    expect(publishAddressSelected).toHaveBeenCalledExactlyOnceWith(
      { lat: 2, lng: 2, address: 'second', short_address: 'second', address_detail: '' },
      true,
    );
  });

  it('stays the earlier one when a click has no address, which is said once', async () => {
    const { fixture, map, address } = await open();
    TestBed.inject(Failures).note('Server Error');
    for (const reason of ['Server Error', 'ZERO_RESULTS']) {
      map.mapClick.emit({ lat: 1, lng: 1 });
      lookups.at(-1)!.error(reason);
    }
    await fixture.whenStable();
    expect(toast.dangerTopToast).toHaveBeenCalledOnce();
    expect(address()).toBe('start');
    expect(map.markers()).toMatchObject([start]);
    map.mapClick.emit({ lat: 1, lng: 1 });
    fixture.destroy();
    // Nobody waits for an address on a page that was left.
    expect(lookups.at(-1)!.observed).toBe(false);
  });

  it('is none after a drag to where no address is', async () => {
    const { fixture, map, tap, address } = await open({ isDragged: true });
    map.dragStart.emit();
    await fixture.whenStable();
    expect(address()).toBe('위치 이동중...');
    map.dragEnd.emit({ lat: 1, lng: 1 });
    lookups[0].error('reverseGeocode length 0');
    await fixture.whenStable();
    expect(address()).toBe('위치를 선택해주세요');
    await tap('선택한 위치로 설정');
    expect(toast.dangerTopToast).toHaveBeenLastCalledWith('배달 위치를 설정 해주세요');
    expect(publishAddressSelected).not.toHaveBeenCalled();
  });

  it('becomes a delivery address only where one was asked for', async () => {
    for (const type of ['location', 'lalamove']) {
      const { tap } = await open({ type });
      await tap('선택한 위치로 설정');
      await tap('확인');
      if (type === 'location') expect(publishAddressSelected.mock.calls[0][1]).toBe(false);
      else expect(publishAddressLalamoveSelected).toHaveBeenCalledOnce();
      expect(publishAddressSelected).toHaveBeenCalledTimes(type === 'location' ? 1 : 0);
      TestBed.resetTestingModule();
    }
  });

  it.each([
    { far: 'near', found: of({ lat: start.lat + 0.0089, lng: start.lng }), asks: false, shown: 'typed' },
    { far: 'far', found: of({ lat: start.lat + 0.0091, lng: start.lng }), asks: true, shown: undefined },
    { far: 'unknown', found: throwError(() => 'ZERO_RESULTS'), asks: false, shown: undefined },
  ])('takes a typed address that lies $far: $shown', async ({ found, asks, shown }) => {
    const { fixture, page, tap, address } = await open();
    geocodeAddress.mockReturnValue(found);
    await tap('수정');
    const field = page.querySelector('textarea')!;
    field.value = 'typed';
    field.dispatchEvent(new Event('input'));
    await tap('저장');
    await fixture.whenStable();
    expect(address()).toBe(shown);
    expect(confirm).toHaveBeenCalledTimes(asks ? 1 : 0);
    if (!asks) return;
    const [, keep, , , , cancel] = confirm.mock.calls[0];
    void cancel!();
    await fixture.whenStable();
    expect(field.value).toBe('start');
    void keep();
    await fixture.whenStable();
    expect(address()).toBe('typed');
  });

  it.each([
    ['far off', (search: Subject<MapPoint>) => search.next({ lat: 17, lng: 108 })],
    ['nowhere', (search: Subject<MapPoint>) => search.error('ZERO_RESULTS')],
  ])('says nothing of a typed address that is %s to people who have gone back', async (_, answer) => {
    const { fixture, page, tap } = await open();
    const search = new Subject<MapPoint>();
    geocodeAddress.mockReturnValue(search);
    await tap('수정');
    const field = page.querySelector('textarea')!;
    field.value = 'typed';
    field.dispatchEvent(new Event('input'));
    await tap('저장');
    fixture.destroy();
    answer(search);
    search.complete();
    await new Promise((resolve) => setTimeout(resolve));
    expect(confirm).not.toHaveBeenCalled();
    expect(toast.warningTopToast).not.toHaveBeenCalled();
  });
});
