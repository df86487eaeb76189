import { Signal, WritableSignal, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, from, map, of, switchMap } from 'rxjs';

import { LoadingService } from '@/core/feedback/loading-service';
import { ReviewInfo } from '@/core/market/shop-service';
import { Id, Paged } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { SettingStorage } from '@/core/storage/setting-storage';
import { PagedList, pagedList } from '@/shared/once/paged-list';

import { ShopComment, ShopCommentInfo } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

interface ShopReviewsOptions {
  shopId: () => Id;
  /** The first request brings the summary and the pinned review, too. */
  first: (params: Record<string, string>) => Observable<ReviewInfo<ShopComment>>;
  /** The orders of the list above which the pinned review stands. */
  pinOrders: string[];
  sortName?: string;
  isOnlyPhotoReview?: boolean;
}

export interface ShopReviews {
  readonly list: PagedList<ShopComment>;
  readonly info: Signal<ShopCommentInfo | undefined>;
  readonly pinned: Signal<ShopComment | undefined>;
  readonly sortName: WritableSignal<string>;
  readonly isOnlyPhotoReview: WritableSignal<boolean>;
  /** Asks for the list in another order or by another filter; the old one stays until it is there. */
  reload(): Promise<void>;
}

/**
 * The reviews of one shop, which follow what happens to them anywhere in the app. Call it where a component
 * is built, and `list.refresh()` to begin.
 */
export function shopReviews({ shopId, first, pinOrders, ...start }: ShopReviewsOptions): ShopReviews {
  const events = inject(ShopCommentEventService);
  const loadingService = inject(LoadingService);
  const service = inject(ShopCommentService);
  const settings = inject(SettingStorage);

  const info = signal<ShopCommentInfo | undefined>(undefined);
  const pin = signal<ShopComment | undefined>(undefined);
  const sortName = signal(start.sortName ?? '');
  const isOnlyPhotoReview = signal(!!start.isOnlyPhotoReview);
  const asked = () => ({ is_only_photo: String(isOnlyPhotoReview()), sort_name: sortName() });

  const begin = () =>
    (sortName() ? of(false) : from(settings.getIsReviewResent())).pipe(
      switchMap((isResent) => first({ ...asked(), is_review_resent: String(!!isResent) })),
      map(({ rate_info, shop_comments = [], has_next_page, review_total }) => {
        const summary = (rate_info?.shop_comment_info ?? {}) as ShopCommentInfo;
        info.set(summary);
        pin.set(rate_info?.shop_comment_pin ?? undefined);
        const usual = summary.shop_comment_sort_options?.find(({ byDefault }) => byDefault);
        sortName.update((name) => name || (usual?.value ?? ''));
        return pageOf(shop_comments, has_next_page, review_total ?? summary.comments_count);
      }),
    );

  const list = pagedList<ShopComment>((page) =>
    page === 1 && !info()
      ? begin()
      : service
          .getShopReviews(shopId(), { page, query_type: 'simple', shop_id: shopId(), ...asked() })
          .pipe(map(({ data, has_next_page, total }) => pageOf(data, has_next_page, total))),
  );

  const follow = (observable: Observable<ShopComment>, take: (review: ShopComment) => void) =>
    observable.pipe(takeUntilDestroyed()).subscribe((review) => {
      if (sameId(review.shop_id, shopId())) take(review);
    });
  const count = () => service.getShopCommentInfo(shopId()).subscribe({ next: (now) => info.set(now), error: () => {} });

  follow(events.getShopCommentAddedObservable(), (review) => {
    list.rows.update((rows) => withAdded(rows, review));
    pin.update((one) => one && withAnswer(one, review));
    count();
  });
  follow(events.getShopCommentUpdatedObservable(), (review) => {
    list.rows.update((rows) => rows.map((one) => (sameId(one.id, review.id) ? review : withAnswer(one, review))));
    pin.update((one) => one && (sameId(one.id, review.id) ? review : withAnswer(one, review)));
    count();
  });
  follow(events.getShopCommentPinUpdatedObservable(), (review) => {
    const isPinned = !review.is_pin;
    list.rows.update((rows) => rows.map((one) => ({ ...one, is_pin: isPinned && sameId(one.id, review.id) })));
    pin.set(isPinned ? { ...review, is_pin: true } : undefined);
  });

  return {
    list,
    info: info.asReadonly(),
    pinned: computed(() => (!isOnlyPhotoReview() && pinOrders.includes(sortName()) ? pin() : undefined)),
    sortName,
    isOnlyPhotoReview,
    async reload() {
      const cover = loadingService.presentCleanLoading();
      await list.refresh();
      await (await cover).dismiss();
    },
  };
}

/** The backend says whether there is more, or how many there are in all. */
const pageOf = (data: ShopComment[], hasNextPage: boolean | undefined, all = 0): Paged<ShopComment> => ({
  data,
  total: hasNextPage === undefined ? all : hasNextPage ? Infinity : 0,
});

/** An answer belongs under its review, a new review above the others. */
export function withAdded(rows: ShopComment[], added: ShopComment): ShopComment[] {
  if (added.parent_id) return rows.map((row) => withAnswer(row, added));
  const isKnown = rows.some(({ id }) => sameId(id, added.id));
  return isKnown ? rows.map((row) => (sameId(row.id, added.id) ? added : row)) : [added, ...rows];
}

export const withAnswer = (review: ShopComment, answer: ShopComment): ShopComment =>
  sameId(review.id, answer.parent_id) ? { ...review, descendants: [answer] } : review;
