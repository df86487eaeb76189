import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { ReviewInfo } from '@/core/market/shop-service';
import { SettingStorage } from '@/core/storage/setting-storage';

import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';
import { shopReviews } from './shop-reviews';

const row = (id: number, more: Partial<ShopComment> = {}): ShopComment => ({ id, shop_id: 1, ...more });
const info = {
  comments_count: 3,
  shop_comment_sort_options: [
    { value: 'resent', label: '' },
    { value: 'recommend', label: '', byDefault: true },
  ],
};

function open(start: { sortName?: string } = {}) {
  const pin = row(9, { is_pin: true });
  const first = vi.fn(() =>
    of<ReviewInfo<ShopComment>>({
      rate_info: { shop_comment_pin: pin, shop_comment_info: info },
      shop_comments: [row(1), row(2)],
      has_next_page: true,
    }),
  );
  const getShopReviews = vi.fn(() => of({ data: [row(3)], total: 3, has_next_page: false }));
  TestBed.configureTestingModule({
    providers: [
      { provide: LoadingService, useValue: { presentCleanLoading: () => Promise.resolve({ dismiss: () => {} }) } },
      { provide: SettingStorage, useValue: { getIsReviewResent: () => Promise.resolve(true) } },
      { provide: ShopCommentService, useValue: { getShopReviews, getShopCommentInfo: () => of(info) } },
    ],
  });
  const options = { shopId: () => '1', first, pinOrders: ['recommend'], ...start };
  const reviews = TestBed.runInInjectionContext(() => shopReviews(options));
  return { reviews, first, getShopReviews, events: TestBed.inject(ShopCommentEventService) };
}

const ids = (rows: ShopComment[]) => rows.map(({ id }) => id);

it('asks for the newest first only while the address names no order, and goes on in the usual one', async () => {
  const { reviews, first, getShopReviews } = open();
  await reviews.list.refresh();
  expect(first).toHaveBeenCalledWith({ is_only_photo: 'false', sort_name: '', is_review_resent: 'true' });
  await reviews.list.next();
  expect(getShopReviews).toHaveBeenCalledWith('1', expect.objectContaining({ page: 2, sort_name: 'recommend' }));
  expect(ids(reviews.list.rows())).toEqual([1, 2, 3]);
  expect(reviews.list.ended()).toBe(true);
  TestBed.resetTestingModule();
  const named = open({ sortName: 'resent' });
  await named.reviews.list.refresh();
  expect(named.first).toHaveBeenCalledWith(expect.objectContaining({ is_review_resent: 'false' }));
});

it('after a failed start a pull brings the summary, too', async () => {
  const { reviews, first } = open();
  first.mockReturnValueOnce(throwError(() => ''));
  await reviews.list.refresh();
  expect(reviews.info()).toBeUndefined();
  await reviews.list.refresh();
  expect(reviews.info()).toBe(info);
});

it('opens for a shop that nobody has reviewed yet', async () => {
  const { reviews, first } = open();
  first.mockReturnValueOnce(of({ rate_info: null, shop_comments: [], has_next_page: false }));
  await reviews.list.refresh();
  expect(reviews.list.failed()).toBe(false);
});

it('follows what is written, and nothing of other shops', async () => {
  const { reviews, events } = open();
  await reviews.list.refresh();
  events.publishShopCommentAdded(row(5));
  events.publishShopCommentAdded({ id: 6, shop_id: 2 });
  events.publishShopCommentAdded(row(7, { parent_id: 2, comment: 'Thanks' }));
  events.publishShopCommentUpdated(row(1, { comment: 'Better' }));
  events.publishShopCommentUpdated(row(7, { parent_id: 2, comment: 'Thank you' }));
  expect(reviews.list.rows()).toMatchObject([
    { id: 5 },
    { id: 1, comment: 'Better' },
    { id: 2, descendants: [{ comment: 'Thank you' }] },
  ]);
});

it('one review is pinned at a time, also when it is none of those loaded', async () => {
  const { reviews, events } = open();
  await reviews.list.refresh();
  const toggle = (id: number) =>
    events.publishShopCommentPinUpdated(reviews.list.rows().find((one) => one.id === id) ?? reviews.pinned()!);
  const pinned = () => [reviews.pinned()?.id, ...ids(reviews.list.rows().filter(({ is_pin }) => is_pin))];
  toggle(9);
  expect(pinned()).toEqual([undefined]);
  toggle(1);
  expect(pinned()).toEqual([1, 1]);
  toggle(2);
  expect(pinned()).toEqual([2, 2]);
  toggle(2);
  expect(pinned()).toEqual([undefined]);
});

it('a pin that was taken off beside a newer list is off here, too', async () => {
  const { reviews, events } = open();
  await reviews.list.refresh();
  events.publishShopCommentPinUpdated(row(1, { is_pin: true }));
  expect(reviews.pinned()).toBeUndefined();
  expect(reviews.list.rows().some(({ is_pin }) => is_pin)).toBe(false);
});
