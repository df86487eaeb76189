import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { Auth } from '@/core/user/auth';

import { provideShell } from '../../../../testing/fake-shell';
import { ManageShopItem, ManagedShop } from './manage-shop-item';
import { ShopManageMenuItems } from './shop-manage-menu-items';

const provide = (isManager = false) =>
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideRouter([]),
      provideShell('browser'),
      provideTranslateService(),
      { provide: Auth, useValue: { isManager: () => Promise.resolve(isManager) } },
    ],
  });

it.each([
  ['owners', false, 14],
  ['managers', true, 16],
])('the menu holds for %s what they may open', async (_, isManager, count) => {
  provide(isManager);
  const fixture = TestBed.createComponent(ShopManageMenuItems);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).querySelectorAll('.row')).toHaveLength(count);
});

const running: ManagedShop = {
  id: 7,
  is_order_label: '주문가능',
  is_approve: true,
  is_display: true,
  closed_delivery: false,
  on_sale_time: true,
  on_delivery: true,
  on_break: false,
  is_holiday: false,
  is_weekly_holiday: false,
  holiday: false,
  disabled_delivery: false,
};

it.each([
  [{}, []],
  [{ holiday: true }, ['영업스위치']],
  [{ disabled_delivery: true, on_break: true }, ['브레이크타임', '배달영업스위치']],
  [{ is_approve: false, closed_delivery: true }, ['승인상태', '채팅주문']],
])('a shop with %o tells what keeps orders away', async (difference, stopped) => {
  provide();
  const fixture = TestBed.createComponent(ManageShopItem);
  const shop = { ...running, ...difference };
  fixture.componentRef.setInput('shop', shop);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const states = () => [...element.querySelectorAll('li')];
  expect(states()).toEqual([]);
  element.querySelector('button')!.click();
  await fixture.whenStable();
  expect(states()).toHaveLength(10);
  expect(states().flatMap((state) => (state.classList.contains('success') ? [] : state.textContent))).toEqual(stopped);
  element.querySelector('button')!.click();
  await fixture.whenStable();
  expect(states()).toEqual([]);
});
