import { provideHttpClient } from '@angular/common/http';
import { Type, inputBinding } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { OrderService } from '@/core/transactions/order-service';
import { ShopPageService } from '@/shop/page/shop-page-service';

import { Checkout } from './checkout';
import { CheckoutSavings } from './checkout-savings';

describe('what an order of 200,000 costs', () => {
  let checkout: Checkout;
  let savings: ComponentFixture<CheckoutSavings>;
  let sheet: ComponentFixture<unknown> | undefined;
  let answer: object;

  /** The shop would bring it for 15,000, a courier for 40,000. */
  const ask = ({ fits = true, shop_delivery_type = 'app', limit_free_price = 0 } = {}) => {
    answer = {
      order: { shop_delivery_type, sub_total: 200_000, ship_price: 15_000 },
      shop_info: { limit_free_price },
      user_info: { user_coupons: [{ id: 7, name: 'Welcome', price: 30_000, disabled: !fits || undefined }] },
      payment_info: null,
    };
    return checkout.getCheckoutInfo();
  };

  /** In the sheet of vouchers. */
  const tap = async (text: string) => {
    sheet = undefined;
    (savings.nativeElement as HTMLElement).querySelector<HTMLElement>('li:last-child button')!.click();
    await vi.waitFor(() => expect(sheet).toBeDefined());
    const buttons = [...(sheet!.nativeElement as HTMLElement).querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.includes(text))!.click();
    await new Promise((resolve) => setTimeout(resolve));
  };

  beforeEach(async () => {
    const create = async ({ component, componentProps }: { component: Type<unknown>; componentProps: object }) => {
      const bindings = Object.entries(componentProps).map(([name, value]) =>
        inputBinding(name, () => value as unknown),
      );
      const modal = TestBed.createComponent(component, { bindings });
      await modal.whenStable();
      const closed = new Promise((resolve) => {
        const dismiss = (data: unknown) => Promise.resolve(resolve({ data }));
        Object.assign(TestBed.inject(OwnOverlay), { element: { dismiss } });
      });
      const present = async () => void (sheet = modal);
      return Object.assign(modal.nativeElement as HTMLElement, { present, onWillDismiss: () => closed });
    };
    const quotation = { status: 'success', shop_id: 1, delivery_price: 40_000, currency: 'VND' };
    TestBed.configureTestingModule({
      providers: [
        Checkout,
        OwnOverlay,
        provideHttpClient(),
        provideIonicAngular(),
        provideRouter([]),
        provideTranslateService(),
        { provide: LoadingService, useValue: { presentCleanLoading: async () => ({ dismiss: () => {} }) } },
        { provide: ModalController, useValue: { create } },
        { provide: OrderService, useValue: { checkoutInfo: () => of(answer) } },
        { provide: ShopPageService, useValue: { getLalamoveQuotation: () => of(quotation) } },
        { provide: ToastService, useValue: { warningMiddleToast: () => {} } },
      ],
    });
    checkout = TestBed.inject(Checkout);
    savings = TestBed.createComponent(CheckoutSavings);
    await ask();
    await savings.whenStable();
  });

  it.each<[string, number, () => Promise<void>]>([
    ['with a voucher', 185_000, () => tap('Welcome')],
    [
      'with one that was taken off again',
      215_000,
      async () => {
        await tap('Welcome');
        await tap('다음에 사용하기');
      },
    ],
    [
      "with one that doesn't fit it",
      215_000,
      async () => {
        await ask({ fits: false });
        await tap('Welcome');
      },
    ],
    [
      'with one that fits it no more',
      215_000,
      async () => {
        await tap('Welcome');
        await ask({ fits: false });
      },
    ],
    ['by courier', 240_000, () => ask({ shop_delivery_type: 'lalamove' })],
    [
      'by a courier who is free from this amount on',
      200_000,
      () => ask({ shop_delivery_type: 'lalamove', limit_free_price: 200_000 }),
    ],
    [
      'by the shop, while a courier still thinks about the cart before',
      215_000,
      async () => {
        vi.spyOn(TestBed.inject(ShopPageService), 'getLalamoveQuotation').mockReturnValueOnce(NEVER);
        await ask({ shop_delivery_type: 'lalamove' });
        await ask();
      },
    ],
  ])('%s: %d', async (_, total, happens) => {
    await happens();
    expect(checkout.sums()?.grand_total).toBe(total);
    expect(checkout.card().user_payment_id).toBe('');
  });
});
