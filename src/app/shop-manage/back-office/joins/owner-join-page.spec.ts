import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Observable, Subject, defer, of, throwError } from 'rxjs';

import { UnsavedWork } from '@/core/device/unsaved-work';
import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OrderShip } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { LocationService } from '@/location/location-service';
import { ServiceAreaService } from '@/location/service-area-service';

import { provideShell } from '../../../../testing/fake-shell';
import { OwnerJoinPage } from './owner-join-page';
import { OwnerJoin, OwnerJoinService } from './owner-join-service';

const here = { lat: 1, lng: 1, address: 'Where I am', short_address: '' };
const complete = { owner_name: 'Ba', shop_name: 'Bún', owner_telephone: '905', owner_calling_code: '84' };

async function open(
  id: string,
  answer: Observable<Partial<OwnerJoin>> = NEVER,
  isManager = false,
  areas: Observable<object> = of({ countries: [] }),
) {
  const chosen = new Subject<OrderShip>();
  const position = new Subject<typeof here>();
  const requests = {
    getById: () => answer,
    add: vi.fn((_: OwnerJoin) => new Subject<void>()),
    changeStatus: vi.fn(() => new Subject<void>()),
  };
  const warn = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ id }) } } },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: Auth, useValue: { isManager: async () => isManager } },
      { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: () => undefined }) } },
      { provide: LocationEventService, useValue: { getAddressSelectedObservable: () => chosen } },
      { provide: LocationService, useValue: { getPositionAndAddress: () => position } },
      { provide: OwnerJoinService, useValue: requests },
      { provide: ServiceAreaService, useValue: { serviceAreaInfo: () => areas } },
      { provide: SoundService, useValue: { playError: vi.fn() } },
      { provide: ToastService, useValue: { warningMiddleToast: warn } },
    ],
  });
  const fixture = TestBed.createComponent(OwnerJoinPage);
  await fixture.whenStable();
  const screen = fixture.nativeElement as HTMLElement;
  const address = screen.querySelector<HTMLTextAreaElement>('app-place-field textarea')!;
  const buttons = () => [...screen.querySelectorAll<HTMLButtonElement>('button.button')];
  const press = (text: string) =>
    buttons()
      .find((button) => button.textContent.trim() === text)!
      .click();
  /** Choosing covers the page with another one. */
  const choose = (place: OrderShip) => {
    screen.classList.add('ion-page-hidden');
    chosen.next(place);
    screen.classList.remove('ion-page-hidden');
  };
  const { form } = fixture.componentInstance as unknown as { form: () => { patchValue(values: object): void } };
  const fill = (values: object) => form().patchValue(values);
  return { fixture, requests, warn, chosen, position, address, buttons, press, choose, fill };
}

it('puts a new shop where the phone is, unless another place is chosen before that is known', async () => {
  const { fixture, requests, chosen, position, address, press, choose, fill } = await open('new');
  expect(address.readOnly).toBe(true);
  choose({ lat: 2, lng: 2, address: 'Chosen', address_detail: 'Floor 3' });
  position.next(here);
  // Found by the app itself: the phone's position, not a choice.
  chosen.next(here);
  await fixture.whenStable();
  expect([address.value, address.readOnly]).toEqual(['Floor 3, Chosen', false]);

  fill(complete);
  press('등록|신청');
  press('등록|신청');
  expect(requests.add).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ ...complete, lat: 2, lng: 2, address: 'Floor 3, Chosen', status: 'reception' }),
  );
});

it('what was typed is unsaved work, but not a place that the app has found by itself', async () => {
  const { position, fill } = await open('new');
  const unsaved = TestBed.inject(UnsavedWork);
  position.next(here);
  expect(unsaved.exists()).toBe(false);
  fill({ shop_name: 'Bún' });
  expect(unsaved.exists()).toBe(true);
});

it('names the first thing that is missing', async () => {
  const { requests, warn, position, press, fill } = await open('new');
  position.error(new Error('denied'));
  const missing = [
    ['사업자명을 입력해주세요', { owner_name: 'Ba' }],
    ['상점명을 입력해주세요', { shop_name: 'Bún' }],
    ['사업자전화번호을 입력해주세요', { owner_telephone: '905' }],
    ['사업자전화번호을 입력해주세요', { owner_calling_code: '84' }],
    ['주소를 선택해주세요', { address: 'An address alone' }],
    ['주소를 선택해주세요', { lat: 2, lng: 2 }],
  ] as const;
  for (const [text, values] of missing) {
    press('등록|신청');
    expect(warn).toHaveBeenLastCalledWith(text);
    fill(values);
  }
  press('등록|신청');
  expect(requests.add).toHaveBeenCalledOnce();
});

it('offers nothing but another try when the application never came', async () => {
  const { buttons } = await open(
    '7',
    throwError(() => new Error('offline')),
    true,
  );
  expect(buttons().map(({ textContent }) => textContent.trim())).toEqual(['다시 시도']);
});

it('begins a new application only with the countries, which telephone numbers need', async () => {
  const answers = [throwError(() => new Error('offline')), of({ countries: [] })];
  const areas = defer(() => answers.shift()!);
  const { fixture, buttons, press } = await open('new', NEVER, false, areas);
  expect(buttons().map(({ textContent }) => textContent.trim())).toEqual(['다시 시도']);
  press('다시 시도');
  await fixture.whenStable();
  expect(buttons().map(({ textContent }) => textContent.trim())).toEqual(['등록|신청']);
});

it.each([
  ['reception', false, ['수정']],
  ['completed', false, []],
  ['reception', true, ['삭제', '수정', '처리중', '처리완료', '반려']],
  ['completed', true, ['삭제', '처리중', '처리완료', '반려']],
])('in "%s", with a manager: %s, one can press %o', async (status, isManager, open_) => {
  const { buttons } = await open('7', of({ id: 7, status }), isManager);
  const enabled = buttons().filter(({ disabled }) => !disabled);
  expect(enabled.map(({ textContent }) => textContent.trim())).toEqual(open_);
});
