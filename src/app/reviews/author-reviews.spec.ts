import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of, throwError } from 'rxjs';

import { ToastService } from '@/core/feedback/toast-service';
import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { noAnswer } from '@/core/records/common';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { pagedList } from '@/shared/once/paged-list';

import { AuthorReviews } from './author-reviews';
import { Reader } from './reader';
import { ShopComment } from './records';
import { ReviewPhotos } from './review-photos';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

const review: ShopComment = { id: 4, shop_id: 1, shop_owner_id: 7, user_id: 2, user_name: 'Mina', comment: 'Crisp' };
const answer: ShopComment = { id: 5, shop_id: 1, shop_owner_id: 7, user_id: 7, parent_id: 4, comment: 'Thanks' };

/** The list as the shop's owner sees it. */
async function open(row: ShopComment, stored = of(row.ancestors?.[0] ?? row)) {
  const updatePin = vi.fn(() => of({}));
  const getShopCustomer = vi.fn(() => EMPTY);
  const create = vi.fn(() => new Promise(() => {}));
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      { provide: ModalController, useValue: { create } },
      { provide: ProductModalOpener, useValue: {} },
      { provide: Reader, useValue: { user: () => ({ id: 7 }) } },
      { provide: ReviewPhotos, useValue: {} },
      { provide: ShopCommentService, useValue: { updatePin, getByIdDisplay: () => stored } },
      { provide: ShopCustomerService, useValue: { getShopCustomer } },
      { provide: ToastService, useValue: {} },
    ],
  });
  const list = TestBed.runInInjectionContext(() => pagedList(() => of({ data: [row], total: 1 })));
  await list.refresh();
  const fixture = TestBed.createComponent(AuthorReviews);
  fixture.componentRef.setInput('list', list);
  fixture.componentRef.setInput('empty', '');
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const button = (name: string) =>
    [...page.querySelectorAll<HTMLElement>('.actions button')].find(({ textContent }) => textContent.includes(name))!;
  return { fixture, page, button, updatePin, getShopCustomer, create };
}

it('under its own answer, a shop pins, reports and looks up the customer', async () => {
  const { fixture, button, updatePin, getShopCustomer, create } = await open({ ...answer, ancestors: [review] });
  button('상단고정').click();
  await vi.waitFor(() => expect(updatePin).toHaveBeenCalledWith(review));
  await fixture.whenStable();
  expect(button('상단고정').ariaPressed).toBe('true');
  button('고객관리').click();
  expect(getShopCustomer).toHaveBeenCalledWith(1, 2);
  button('신고').click();
  const complaint = { complaint_user_id: 2, comment_id: 4, shop_id: 1 };
  await vi.waitFor(() =>
    expect(create).toHaveBeenCalledWith(expect.objectContaining({ componentProps: { complaint } })),
  );
});

it('an answer shows at once, or the shop would write another one', async () => {
  const { fixture, page } = await open(review);
  TestBed.inject(ShopCommentEventService).publishShopCommentAdded(answer);
  await fixture.whenStable();
  expect(page.querySelector('.answer')?.textContent).toContain('Thanks');
});

it.each([
  ['says so', of({ ...review, is_pin: true }), 'true'],
  ['stays as it is while the line is bad', throwError(() => noAnswer), 'false'],
])('a review that is pinned already, as an answer was lost, %s after another try', async (_, stored, isPressed) => {
  const { fixture, button, updatePin } = await open(review, stored);
  button('상단고정').click();
  await new Promise((resolve) => setTimeout(resolve));
  await fixture.whenStable();
  expect(updatePin).not.toHaveBeenCalled();
  expect(button('상단고정').ariaPressed).toBe(isPressed);
});

it('a pin that a colleague has set since the list was loaded is off here, too, once it is taken off', async () => {
  const { fixture, button } = await open(review);
  TestBed.inject(ShopCommentEventService).publishShopCommentPinUpdated({ ...review, is_pin: true });
  await fixture.whenStable();
  expect(button('상단고정').ariaPressed).toBe('false');
});
