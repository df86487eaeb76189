import { TestBed } from '@angular/core/testing';
import { ActivatedRoute, convertToParamMap } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Observable, Subject, of, throwError } from 'rxjs';

import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ShopCustomer } from '@/core/records/shop-customer';

import { provideShell } from '../../../../testing/fake-shell';
import { ShopCustomerEvent } from './shop-customer-event';
import { ShopCustomerPage } from './shop-customer-page';

const mina: ShopCustomer = { id: 7, shop_id: 1, user_id: 9, user: { name: 'Mina', is_coupon: false }, memo: 'old' };

async function open(getById: () => Observable<ShopCustomer>) {
  const update = vi.fn((customer: ShopCustomer): Observable<ShopCustomer> => of(customer));
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      provideShell('browser'),
      provideTranslateService(),
      { provide: ActivatedRoute, useValue: { snapshot: { paramMap: convertToParamMap({ id: '7' }) } } },
      { provide: ShopCustomerService, useValue: { getById, update } },
    ],
  });
  const told: ShopCustomer[] = [];
  TestBed.inject(ShopCustomerEvent)
    .getShopCustomerUpdatedObservable()
    .subscribe((customer) => told.push(customer));
  const fixture = TestBed.createComponent(ShopCustomerPage);
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  const write = async (text?: string) => {
    if (!element.querySelector('textarea')) element.querySelector<HTMLElement>('.round-button')!.click();
    await fixture.whenStable();
    const field = element.querySelector('textarea')!;
    if (text !== undefined) field.value = text;
    field.dispatchEvent(new Event('input'));
    field.dispatchEvent(new Event('blur'));
    await fixture.whenStable();
  };
  return { element, update, told, write };
}

describe('the page of a shop’s customer', () => {
  it('offers nothing to change before the customer is here', async () => {
    const answer = new Subject<ShopCustomer>();
    const { element } = await open(() => answer);
    expect(element.querySelector('ion-toggle, .round-button')).toBeNull();
    answer.next(mina);
    await vi.waitFor(() => expect(element.querySelectorAll('ion-toggle, .round-button')).toHaveLength(2));
    expect(element.querySelector<HTMLButtonElement>('.main')!.disabled).toBe(true);
  });

  it('sends a memo when it has changed, and keeps one that could not be stored', async () => {
    const { element, update, told, write } = await open(() => of(mina));
    await write();
    expect(update).not.toHaveBeenCalled();
    expect(element.querySelector('.memo')!.textContent).toBe('old');

    update.mockReturnValueOnce(throwError(() => 'offline'));
    await write('new');
    expect(element.querySelector('textarea')!.value).toBe('new');
    expect(told).toEqual([]);
    await write();
    expect(element.querySelector('.memo')!.textContent).toBe('new');
    expect(told).toEqual([{ ...mina, memo: 'new' }]);
  });
});
