import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap, provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, Observable, Subject, of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { ShopService } from '@/core/market/shop-service';
import { Shop } from '@/core/records/shop';
import { ShopArea } from '@/core/records/shop-area';
import { Auth } from '@/core/user/auth';
// The page loads it by itself, and would call it before it has run.
import '@/platform/map-leaflet';

import { provideShell } from '../../../../testing/fake-shell';
import { AgencyAreaService } from './agency-area-service';
import { EditedArea } from './edited-area';
import { SaleAreasPage } from './sale-areas-page';
import { ShopAreaOptionService } from './shop-area-option-service';
import { ShopAreaService } from './shop-area-service';

const path_array = [{ lat: 1, lng: 2 }];
const shop = (id: number) => ({ id, name: `Shop ${id}`, lat: 16, lng: 108, currency: 'VND' });
const area = (shop_id: number): ShopArea => ({
  ...{ id: shop_id * 10, shop_id, name: `Area of ${shop_id}`, lat: 16, lng: 108, radius: 2 },
  ...{ delivery_type: 'app', path_array, is_approve: true },
});

interface Backend {
  add?: ShopAreaService['add'];
  update?: ShopAreaService['update'];
  mine?: Partial<Shop>[];
  record?: Observable<Partial<Shop>>;
}

async function open({ mine = [shop(1)], record = of(shop(2)), ...asked }: Backend = {}) {
  const answers = new Map<number, Subject<ShopArea[]>>([1, 2].map((id) => [id, new Subject()]));
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      {
        provide: ActivatedRoute,
        useValue: { snapshot: { queryParamMap: convertToParamMap({ selectedShopId: '2' }) } },
      },
      { provide: AlertService, useValue: { confirm: (_: string, confirmed: () => void) => confirmed() } },
      { provide: ToastService, useValue: { successTopToast: () => undefined } },
      { provide: Auth, useValue: { isManager: () => Promise.resolve(true) } },
      { provide: CodeGroupService, useValue: { getDeliveryTypes: () => NEVER } },
      { provide: ShopService, useValue: { getMyshops: () => of(mine), getFieldShop: () => record } },
      { provide: AgencyAreaService, useValue: { getShopAgencyArea: () => NEVER } },
      { provide: ShopAreaOptionService, useValue: { getAll: () => NEVER } },
      { provide: ShopAreaService, useValue: { getShopAreasByShopId: (id: number) => answers.get(id)!, ...asked } },
    ],
  });
  vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const fixture = TestBed.createComponent(SaleAreasPage);
  await fixture.whenStable();
  const screen = fixture.nativeElement as HTMLElement;
  const names = () =>
    [...screen.querySelectorAll<HTMLInputElement>('app-area-card app-text-field input')].map(({ value }) => value);
  const button = (text: string) =>
    [...screen.querySelectorAll('button')].find((one) => one.textContent.trim() === text) as HTMLButtonElement;
  return { fixture, answers, names, button };
}

it("shows the chosen shop's areas, however late those of the one before come", async () => {
  const { fixture, answers, names } = await open();
  // A manager opened another owner's shop, and changes to a second one.
  (fixture.componentInstance as unknown as { changeShop(id: number): void }).changeShop(1);
  answers.get(1)!.next([area(1)]);
  answers.get(2)!.next([area(2)]);
  await fixture.whenStable();
  expect(names()).toEqual(['Area of 1']);
});

it('shows the areas of an own shop also when one request for it fails', async () => {
  const { fixture, answers, names } = await open({ mine: [shop(1), shop(2)], record: throwError(() => 'No') });
  answers.get(2)!.next([area(2)]);
  await fixture.whenStable();
  expect(names()).toEqual(['Area of 2']);
});

it('leads nobody back who has left before the shop was here', async () => {
  const record = new Subject<Partial<Shop>>();
  const { fixture } = await open({ record });
  fixture.destroy();
  record.next(shop(2));
  expect(TestBed.inject(Router).navigate).not.toHaveBeenCalled();
});

it('keeps what was typed, and the way to save it, after a refusal', async () => {
  const update = vi.fn<ShopAreaService['update']>(() => throwError(() => 'No'));
  const { fixture, answers, names, button } = await open({ update });
  answers.get(2)!.next([area(2)]);
  await fixture.whenStable();
  expect(button('저장').disabled).toBe(true);

  const input = (fixture.nativeElement as HTMLElement).querySelector<HTMLInputElement>(
    'app-area-card app-text-field input',
  )!;
  input.value = 'Beach';
  input.dispatchEvent(new Event('input'));
  await fixture.whenStable();
  button('저장').click();
  answers.get(2)!.next([area(2)]);
  await fixture.whenStable();
  expect(update).toHaveBeenCalledWith(20, expect.objectContaining({ name: 'Beach', radius: 2, path_array }));
  expect([names(), button('저장').disabled]).toEqual([['Beach'], false]);
});

it.each<[string, (areas: Subject<ShopArea[]>) => void]>([
  ['can’t be read', (areas) => areas.error('Server Error')],
  ['takes long to be read', () => vi.advanceTimersByTime(5000)],
])('makes a new area once, also when it %s after that, and keeps what is typed meanwhile', async (_, answer) => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  const add = vi.fn<ShopAreaService['add']>(() => of({ id: 30 }));
  const { fixture, answers, button } = await open({ add });
  answers.get(2)!.next([]);
  const page = fixture.componentInstance as unknown as { areas: { rows(): EditedArea[] }; addShopArea(): void };
  page.addShopArea();
  const [{ form }] = page.areas.rows();
  form.patchValue({ path_array });
  await fixture.whenStable();
  button('저장').click();
  form.patchValue({ name: 'Beach' });
  answer(answers.get(2)!);
  await fixture.whenStable();
  expect([form.value.id, form.value.name, button('저장').disabled]).toEqual([30, 'Beach', false]);
  button('저장').click();
  await fixture.whenStable();
  expect(add).toHaveBeenCalledTimes(1);
});
