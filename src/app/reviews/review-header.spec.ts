import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { UserService } from '@/core/user/user-service';
import { OrderSyncService } from '@/realtime/order-sync-service';
import { PopoverService } from '@/shared/popovers/popover-service';

import { provideTextsIn } from '../../testing/texts';
import { ReviewHeader } from './review-header';

const daysAgo = (days: number) => Date.now() - days * 24 * 60 * 60_000;

const order = (id: number, days: number, more = {}) => ({
  id,
  shop_id: 1,
  timestamp: daysAgo(days),
  shop: { name: '분짜 꼬바', user_id: 7 },
  shop_name_locale_messages: { en: 'Ba’s Noodles' },
  ...more,
});

it.each<[string, object | null, object[], unknown]>([
  ['a visitor to the sign-in', null, [order(5, 1)], '/session/login'],
  ['nobody who only ordered elsewhere', {}, [order(5, 1, { shop_id: 2 })], '주문 후 리뷰작성이 가능합니다'],
  [
    'nobody after three days, whatever was before',
    {},
    [order(5, 3), order(4, 1)],
    '주문 종료 후 3일 이내에 작성하셔야 합니다',
  ],
  [
    'others to a review of the last order without one, with the shop’s name in their language',
    {},
    [order(6, 1, { saved_point: true }), order(5, 2)],
    { shopCommentId: 'new', orderId: 5, shopId: 1, shopName: 'Ba’s Noodles', ownerId: 7 },
  ],
])('leads %s', async (_, user, orders, end) => {
  const ends: unknown[] = [];
  const note = (what: unknown) => Promise.resolve(void ends.push(what));
  const modal = { onWillDismiss: () => Promise.resolve({}), present: () => Promise.resolve(), addEventListener() {} };
  TestBed.configureTestingModule({
    providers: [
      provideTextsIn('en'),
      {
        provide: ModalController,
        useValue: {
          create: async ({ componentProps }: { componentProps: object }) => (await note(componentProps), modal),
        },
      },
      { provide: OrderSyncService, useValue: { completedOrders: () => orders } },
      { provide: PopoverService, useValue: {} },
      { provide: Router, useValue: { navigateByUrl: note } },
      { provide: SoundService, useValue: {} },
      { provide: ToastService, useValue: { warningMiddleToast: note } },
      { provide: UserService, useValue: { getCurrentUser: () => Promise.resolve(user) } },
    ],
  });
  const fixture = TestBed.createComponent(ReviewHeader);
  fixture.componentRef.setInput('shopId', '1');
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.counts button')!.click();
  await vi.waitFor(() => expect(ends).toEqual([end]));
});
