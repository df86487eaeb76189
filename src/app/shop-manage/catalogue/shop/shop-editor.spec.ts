import { ElementRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { switchMap, throwError } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { noAnswer } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';

import { type LiveCity, openLiveCity, soon } from '../../../../testing/live-city';
import { ShopEditor } from './shop-editor';
import { ShopLists } from './shop-lists';

let city: LiveCity;
beforeAll(async () => (city = await openLiveCity()));
afterAll(() => city.close());

const toasts = { warningMiddleToast: vi.fn(), successTopToast: vi.fn() };
const told = () => toasts.warningMiddleToast.mock.calls.map(([text]) => text as string);

async function open(id: string, person = 'owner') {
  vi.clearAllMocks();
  await city.startPhone([
    provideIonicAngular(),
    ShopEditor,
    ShopLists,
    { provide: ElementRef, useValue: new ElementRef(document.createElement('div')) },
    { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ id }) } } },
    { provide: ToastService, useValue: toasts },
  ]);
  await city.signIn(person);
  vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const [editor, lists] = [TestBed.inject(ShopEditor), TestBed.inject(ShopLists)];
  await editor.open();
  await soon(() => expect(lists.cities()).toHaveLength(2));
  return { editor, lists, form: editor.shopForm()! };
}

const far = { lat: 15.88, lng: 108.33, address: '12 Trần Phú, Hội An', address_detail: '' };

it.each([
  [{ telephone: '' }, '전화번호를 입력해 주세요', 'base'],
  [{ lat: '' }, '상점위치를 선택해주세요', 'base'],
  [{ movie_url: 'https://youtu.be/aqz-KE-bpKQ' }, 'Youtube Url을 확인해주세요', 'base'],
  [{ add_delivery_duration_minute: '16' }, '예상도착추가시간은 15분이상으로 설정할 수 없습니다', 'sale delivery'],
  [{ cooking_minute: '61' }, '조리(준비)시간은  60분이상으로 설정할 수 없습니다', 'sale base'],
  // These three leave people where they are.
  [{ payment_methods: ['bank-transfer'], bank_account: '' }, '입금계좌번호를 입력해주세요', 'translation'],
  [{ save_point_percent: '' }, '주문 리뷰 적립 포인트는 최소 0.1프로 이상이어야 합니다', 'translation'],
  [{ save_point_percent: '10.5' }, '주문 리뷰 적립 포인트는 최대 10프로 이하여야 합니다', 'translation'],
  [{ add_delivery_duration_minute: '15', cooking_minute: '60', save_point_percent: '10' }, undefined, 'translation'],
])('checks %o before anything is sent', async (typed, text, place) => {
  const { editor, form } = await open('1');
  editor.shopSegmentId.set('translation');
  form.patchValue(typed as object);
  expect(editor.valid()).toBe(!text);
  expect(told()).toEqual(text ? [text] : []);
  const segment = editor.shopSegmentId();
  expect(segment === 'sale' ? `sale ${editor.saleSegmentId()}` : segment).toBe(place);
});

it('leads to a weekday without a name, and forgets the complaint once it is gone', async () => {
  const { editor } = await open('1');
  editor.shopSegmentId.set('payment');
  editor.addSaleTimeWeek('break');
  await editor.save();
  expect(told()).toEqual(['Day of the week:This is a required field']);
  expect([...editor.refusedSegments()]).toEqual(['sale']);
  expect(editor.shopSegmentId()).toBe('sale');

  editor.removeSaleTimeWeek('break', 0);
  await editor.save();
  expect(toasts.successTopToast).toHaveBeenCalledExactlyOnceWith('수정되었습니다');
  expect(editor.refusedSegments().size).toBe(0);
});

it('keeps what was typed when the line is lost, and sends it with the next try', async () => {
  const { editor, form } = await open('1');
  form.patchValue({ telephone: '905000111', weekly_holiday: ['0', '2'] });
  const update = vi.spyOn(TestBed.inject(ShopService), 'update').mockReturnValueOnce(throwError(() => 'lost'));
  await editor.save();
  expect(editor.shopForm()).toBe(form);
  expect(form.value).toMatchObject({ telephone: '905000111', weekly_holiday: ['0', '2'] });

  update.mockRestore();
  await editor.save();
  expect(city.city.shops.get(1)).toMatchObject({ telephone: '905000111', weekly_holiday: '0,2' });
});

it('makes a shop once when the answer to it is lost, also where lists have its name in another language', async () => {
  const { editor, form } = await open('new');
  await TestBed.inject(UserService).saveLocale('en');
  form.patchValue({ ...far, name: '새 가게', translations: [{ column: 'name', en: 'New shop' }] });
  const shops = TestBed.inject(ShopService);
  const { add } = shops;
  shops.add = (shop) => add(shop).pipe(switchMap(() => throwError(() => noAnswer)));
  await editor['add'](form);
  shops.add = add;
  await editor['add'](form);
  expect(city.city.shops.all().filter(({ name }) => name === '새 가게')).toHaveLength(1);
});

it('moves the shop only to an address from the search that it opened itself', async () => {
  const { editor, form } = await open('1', 'manager');
  const events = TestBed.inject(LocationEventService);
  const home = form.value.address;
  await events.publishAddressSelected(far, false);
  expect(form.value.address).toBe(home);

  editor.changeLocation();
  editor.endPlaceChoice();
  await events.publishAddressSelected(far, false);
  expect(form.value.address).toBe(home);

  editor.changeLocation();
  await events.publishAddressSelected({ ...far, address_detail: '2F' }, false);
  expect(form.value).toMatchObject({ lat: 15.88, address: '2F, 12 Trần Phú, Hội An' });
  await soon(() => expect(form.value.city).toBe('hoian'));

  editor.changeLocation();
  await events.publishAddressSelected({ lat: 1, lng: 1, address: 'At sea' }, false);
  await soon(() => expect(editor.loadingLocation()).toBe(false));
  expect(form.value).toMatchObject({ address: 'At sea', city: 'hoian' });
});

it('a new city sets currency, time zone and categories; a new industry resets the order types', async () => {
  const { editor, lists, form } = await open('new');
  expect(form.controls.name.touched).toBe(true);
  form.patchValue({ city: 'hoian', shop_category_id: 3, street: 'x' });
  editor.changeCity();
  lists.loadCategories('hoian');
  expect(form.value).toMatchObject({
    country: 'VN',
    currency: 'VND',
    calling_code: '84',
    timezone: 'Asia/Ho_Chi_Minh',
    shop_category_id: '',
    street: '',
  });
  await soon(() => expect(lists.shopCategories().length).toBeGreaterThan(5));
  expect(lists.shopCategories().map(({ id }) => String(id))).not.toContain('0');

  editor.onIndustry('massage');
  expect(form.value).toMatchObject({ is_delivery: false, can_reservation: false, can_packing: false });
  await soon(() => expect(lists.shopTrxOptions()).toMatchObject([{ value: 'reservation' }]));
});

it('a pull brings the cities that a new shop lacked, and keeps its name', async () => {
  const { editor, lists, form } = await open('new');
  form.patchValue({ name: '새 가게' });
  lists.cities.set([]);
  await editor.refresh();
  await soon(() => expect(lists.cities()).toHaveLength(2));
  expect(editor.shopForm()!.value.name).toBe('새 가게');
});

it('lets owners only look at a shop that the operator has locked', async () => {
  city.city.shops.change(city.city.shops.get(2)!, { disabled_modify: true });
  const locked = await open('2');
  expect([locked.editor.isLocked(), locked.form.disabled, locked.editor.isBreakTime.disabled]).toEqual([
    true,
    true,
    true,
  ]);
  const free = await open('2', 'manager');
  expect([free.editor.isLocked(), free.form.disabled]).toEqual([false, false]);
});
