import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { of, throwError } from 'rxjs';

import { AppEventService } from '@/core/market/app-event-service';
import { Auth } from '@/core/user/auth';

import { provideShell } from '../../../../testing/fake-shell';
import { AppEventPage } from './app-event-page';
import { AppLikesPage } from './app-likes-page';
import { ProductLikeService, ShopLikeService } from './like-services';

const member = { shop_id: 4, user_id: 9, user_name: 'Mina', user_is_coupon: true };
const rows = [
  { id: 1, category: 'call_purchase', ...member },
  { id: 2, category: 'order_purchase', ...member, user_name: 'X', user_is_coupon: false },
  { id: 3, category: 'grab_purchase', shop_id: 4, device_token: 'abcdefgh' },
  { id: 4, category: 'grab_purchase', shop_id: 4 },
];

async function open(page: Type<unknown>, address: string, isManager = false) {
  const answer = () => vi.fn((_: Record<string, string>) => of({ data: rows, total: 4 }));
  const [events, shops, products] = [answer(), answer(), answer()];
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideShell('browser'),
      provideTranslateService(),
      provideRouter([
        { path: 'list', component: page },
        { path: 'list/:category', component: page },
      ]),
      { provide: Auth, useValue: { isManager: () => Promise.resolve(isManager) } },
      { provide: AppEventService, useValue: { getAll: events } },
      { provide: ShopLikeService, useValue: { getAllMass: shops } },
      { provide: ProductLikeService, useValue: { getAllMass: products } },
    ],
  });
  const { fixture } = await RouterTestingHarness.create(address);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const texts = (selector: string) =>
    [...element.querySelectorAll(selector)].map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  const tap = async (place: number) => {
    element.querySelectorAll<HTMLElement>('.chip')[place].click();
    await fixture.whenStable();
  };
  return { element, texts, tap, events, shops, products };
}

describe('the list of a shop’s visitors', () => {
  it('shows owners only how a name begins, and offers vouchers for those who accept them', async () => {
    const { element, texts } = await open(AppEventPage, '/list');
    expect(texts('.who strong')).toEqual(['Mi***', 'X***', '비회원 abcde', '비회원']);
    expect(texts('.who small')).toEqual(['전화 ·', '', '그랩 ·', '그랩 ·']);
    expect(texts('app-visitor-row .button')).toEqual(['바우처 발송', '받기안함']);
    const links = [...element.querySelectorAll('app-visitor-row a')].map((link) => link.getAttribute('href'));
    expect(links).toEqual(['/shop-manage/send-coupon/shops/4/users/9']);
  });

  it('shows managers whole names, and one person’s visits without vouchers', async () => {
    const { texts, events } = await open(AppEventPage, '/list/call_purchase?filterUserId=9', true);
    expect(texts('.who strong').slice(0, 2)).toEqual(['Mina', 'X']);
    expect(texts('.chip[aria-selected="true"]')).toEqual(['전화']);
    expect(texts('app-visitor-row .button')).toEqual([]);
    const asked = { page: '1', search_text: '', filter_category: 'call_purchase', filter_user_id: '9' };
    expect(events.mock.calls).toEqual([[asked]]);
  });

  it('asks once for the likes of shops and of dishes, and again for those that failed', async () => {
    const { tap, shops, products } = await open(AppLikesPage, '/list');
    products.mockReturnValueOnce(throwError(() => 'offline'));
    for (const place of [1, 0, 1, 0, 1]) await tap(place);
    expect(shops).toHaveBeenCalledTimes(1);
    expect(products).toHaveBeenCalledTimes(2);
  });

  it('begins with the dishes when its address says so', async () => {
    const { shops, products } = await open(AppLikesPage, '/list?segId=product');
    expect([shops.mock.calls.length, products.mock.calls.length]).toEqual([0, 1]);
  });
});
