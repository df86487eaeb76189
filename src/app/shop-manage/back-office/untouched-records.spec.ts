import { ApplicationRef, EnvironmentInjector, Injector, Type, createComponent } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, Router, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import Quill from 'quill';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { PopoverController } from '@/core/overlays/popover-controller';
import { UserService } from '@/core/user/user-service';
import { CommentSaveModal } from '@/reviews/comment-save-modal';
import { SaleAreasPage } from '@/shop-manage/catalogue/areas/sale-areas-page';
import { CategoryEditorPage } from '@/shop-manage/catalogue/menu/category-editor-page';
import { ProductEditorPage } from '@/shop-manage/catalogue/product/product-editor-page';
import { ShopEditorPage } from '@/shop-manage/catalogue/shop/shop-editor-page';

import { dice } from '../../../../sandbox/city/dice';
import { areaTemplates } from '../../../../sandbox/city/sale-areas';
import { type LiveCity, openLiveCity, soon } from '../../../testing/live-city';
import { OwnerJoinPage } from './joins/owner-join-page';
import { TodoPage } from './operator/todo-page';
import { CouponPage } from './vouchers/coupon-page';

let city: LiveCity;
beforeAll(async () => (city = await openLiveCity()));
afterAll(() => city.close());

type Inputs = Record<string, unknown>;

/** An editor, the records that it may be opened for, and what names one of them: in its address, or to a modal. */
interface Editor<T extends { id: number } = never> {
  page: Type<unknown>;
  records: () => T[];
  open: (record: T) => Inputs;
  person?: string;
}

const editor = <T extends { id: number }>(
  page: Type<unknown>,
  records: () => T[],
  open: (record: T) => Inputs = ({ id }) => ({ id }),
  person = 'manager',
) => ({ page, records, open, person }) as unknown as Editor;

const editors: Record<string, Editor> = {
  shop: editor(ShopEditorPage, () => city.city.shops.all()),
  dish: editor(
    ProductEditorPage,
    () => city.city.products.all(),
    ({ id, shop_id }) => ({ product_id: id, shop_id }),
  ),
  category: editor(
    CategoryEditorPage,
    () => city.city.menuCategories.all(),
    (category) => {
      // Gives it hours: without any, the editor stores midnight, which means the same.
      const [sales_time_start_static, sales_time_end_static] = ['2020-01-01 10:00:00', '2020-01-01 14:30:00'];
      city.city.menuCategories.change(category, { sales_time_start_static, sales_time_end_static });
      return { id: category.id, shop_id: category.shop_id };
    },
  ),
  voucher: editor(CouponPage, () => city.city.vouchers.all()),
  'sale area': editor(
    SaleAreasPage,
    () => city.city.shops.all().filter(({ sale_areas }) => sale_areas.length),
    ({ id, sale_areas }) => {
      // As if the area had begun with this template, and its borders had been changed since.
      sale_areas[0].shop_area_option_id = areaTemplates[2].id;
      return { selectedShopId: id };
    },
  ),
  'join application': editor(OwnerJoinPage, () =>
    city.tables.ownerJoins.all().filter(({ status }) => status === 'reception'),
  ),
  'to-do': editor(TodoPage, () => city.tables.todos.all()),
  review: editor(
    CommentSaveModal,
    () =>
      city.city.reviews
        .all()
        .filter(({ user_id, verdicts }) => user_id === 1 && verdicts.some(({ comment }) => comment)),
    ({ id, shop_id }) => ({ shopId: shop_id, shopCommentId: id }),
    'customer',
  ),
};

const settled = () => TestBed.inject(ApplicationRef).whenStable();
let closed = 0;

/** Popovers and modals, in which somebody looks around, chooses what is chosen already, and taps beside them. */
const overlays = {
  create: ({ component, componentProps = {} }: { component: Type<unknown>; componentProps?: Inputs }) => {
    let close = (_: unknown) => {};
    const dismissed = new Promise((resolve) => (close = resolve));
    const own = { close: async (data?: unknown, role?: string) => close({ data, role }) };
    const present = async () => {
      const app = TestBed.inject(ApplicationRef);
      const content = createComponent(component, {
        environmentInjector: TestBed.inject(EnvironmentInjector),
        elementInjector: Injector.create({ providers: [{ provide: OwnOverlay, useValue: own }] }),
      });
      for (const [name, value] of Object.entries(componentProps)) content.setInput(name, value);
      app.attachView(content.hostView);
      await settled();
      const host = content.location.nativeElement as HTMLElement;
      await touch(host);
      host.querySelector<HTMLElement>('[aria-current=true]')?.click();
      close({ role: 'backdrop' });
      content.destroy();
      closed++;
    };
    const element = document.createElement('div');
    return Promise.resolve(Object.assign(element, { onWillDismiss: () => dismissed, present }));
  },
};

const all = <E extends HTMLElement>(place: HTMLElement, selector: string) => [...place.querySelectorAll<E>(selector)];

/** Changes everything there, and changes it back. */
async function touch(place: HTMLElement) {
  for (const toggle of all<HTMLIonToggleElement>(place, 'ion-toggle')) {
    const { checked, disabled } = toggle;
    if (disabled) continue;
    for (const detail of [{ checked: !checked }, { checked }]) {
      toggle.dispatchEvent(new CustomEvent('ionChange', { detail }));
    }
  }
  for (const box of all(place, 'input[type=checkbox]:enabled, .round-button[aria-pressed=true]')) {
    for (let i = 0; i < 2; i++) {
      box.click();
      await settled();
    }
  }
  for (const field of all<HTMLInputElement>(place, 'input:not([type=checkbox]):not([type=file]):enabled, textarea')) {
    const { value } = field;
    for (field.value of [`${value}1`, value]) field.dispatchEvent(new Event('input'));
  }
  for (const box of all(place, '.ql-container')) {
    const editor = Quill.find(box) as Quill;
    editor.insertText(0, 'a', 'user');
    editor.deleteText(0, 1, 'user');
  }
  for (const button of all(place, '.choice:enabled, app-time-field button:enabled, app-date-field button:enabled')) {
    // An empty clock takes the time that it shows.
    if (button.textContent.includes('--:--')) continue;
    const before = closed;
    button.click();
    await soon(() => expect(closed).toBe(before + 1));
  }
  await settled();
}

/** On each of its tabs, and in what is folded there. */
async function touchAll(page: HTMLElement) {
  const each = async (selector: string, act: () => Promise<void>) => {
    const buttons = all(page, selector);
    if (!buttons.length) return act();
    for (const button of buttons) {
      button.click();
      await settled();
      await act();
    }
  };
  await each('[role=tab]:enabled', () =>
    each('.parts button', async () => {
      for (const button of all(page, '[aria-expanded=false]:enabled')) button.click();
      await settled();
      await touch(page);
    }),
  );
}

const saveTexts = ['Save', '저장', '저장하기', 'Change', '수정', '리뷰 작성 완료'];
const cases = Object.keys(editors).flatMap((name): [string, string, number][] => [
  [name, 'fresh', 1],
  [name, 'sparse', 2],
]);
const play = (scene: string) => fetch(`${city.origin}/sandbox/scene/${scene}`, { method: 'POST' });
afterEach(() => play('fresh'));

it.each(cases)('saving a %s without a change leaves it as it was, and came %s', async (name, scene, seed) => {
  const { page, records, open, person } = editors[name];
  const known = records();
  const record: object = known[dice(seed)(known.length)];
  const given = open(record as never);
  const before = structuredClone(record);
  const map = convertToParamMap(given);
  const stored = vi.fn(async () => undefined);
  await city.startPhone([
    provideIonicAngular(),
    { provide: ActivatedRoute, useValue: { snapshot: { paramMap: map, queryParamMap: map } } },
    { provide: AlertService, useValue: { confirm: (_: string, act: () => void) => act() } },
    { provide: ModalController, useValue: overlays },
    { provide: OwnOverlay, useValue: { close: stored } },
    { provide: PopoverController, useValue: overlays },
    { provide: ToastService, useValue: { successTopToast: stored } },
  ]);
  await city.signIn(person!);
  await TestBed.inject(UserService).saveLocale('en');
  vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  await play(scene);

  const fixture = TestBed.createComponent(page);
  if (page === CommentSaveModal)
    for (const [input, value] of Object.entries(given)) fixture.componentRef.setInput(input, value);
  const screen = fixture.nativeElement as HTMLElement;
  const save = () =>
    all<HTMLButtonElement>(screen, 'button').find(({ textContent }) => saveTexts.includes(textContent.trim()));
  // Areas can be saved only once there is something to save.
  const isIdle = page === SaleAreasPage;
  await soon(() => expect(save()?.disabled).toBe(isIdle));
  await touchAll(screen);
  expect(save()!.disabled).toBe(isIdle);
  if (!isIdle) {
    save()!.click();
    await soon(() => expect(stored).toHaveBeenCalled());
    await settled();
  }
  expect({ ...record, updated_at: '' }).toEqual({ ...before, updated_at: '' });
});
