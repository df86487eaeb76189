import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { shareOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { Shell } from '@/platform/shell';
import { CartButton } from '@/shared/cart/cart-button';
import { CartOpen } from '@/shared/cart/cart-open';
import { HeaderCart } from '@/shared/cart/header-cart';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { askedAgain } from '@/shared/once/asked-again';
import { pageTop } from '@/shared/once/page-top';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { SocialSharingService } from '@/shared/share/social-sharing-service';

import { ShopComment } from './records';
import { ReviewHeader } from './review-header';
import { ReviewPinItem } from './review-pin-item';
import { ReviewUserItem } from './review-user-item';
import { shopReviews } from './shop-reviews';

/** All reviews of a shop. */
@Component({
  selector: 'app-reviews',
  imports: [
    CartButton,
    CartOpen,
    HeaderCart,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    ListSkeleton,
    ListState,
    MoreRows,
    PageHeader,
    ReviewHeader,
    ReviewPinItem,
    ReviewUserItem,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './reviews-page.html',
  styleUrl: './reviews-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewsPage implements OnInit {
  private readonly router = inject(Router);
  private readonly shopService = inject(ShopService);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly translate = inject(TranslateService);
  private readonly route = inject(ActivatedRoute).snapshot;
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icon = shareOutline;

  protected readonly id = this.route.paramMap.get('id')!;
  protected readonly reviews = shopReviews({
    shopId: () => this.id,
    first: (params) =>
      this.shopService.getByIdNameReviewInfo<ShopComment>(this.id, {
        ...params,
        page: 1,
        shop_id: this.id,
        query_type: 'simple',
      }),
    pinOrders: ['resent', 'recommend'],
    sortName: this.route.queryParamMap.get('sort_name') ?? '',
    isOnlyPhotoReview: this.route.queryParamMap.get('is_only_photo_review') === 'true',
  });
  protected readonly list = this.reviews.list;
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  private readonly toTop = pageTop();

  constructor() {
    askedAgain((query) => {
      const { sortName, isOnlyPhotoReview } = this.reviews;
      sortName.update((name) => query.get('sort_name') || name);
      isOnlyPhotoReview.set(query.get('is_only_photo_review') === 'true');
      void this.toTop();
      void this.list.restart();
    });
  }

  ngOnInit(): void {
    void this.list.refresh();
  }

  protected async isOnlyPhotoReviewChange(isOnlyPhoto: boolean): Promise<void> {
    await this.rename(isOnlyPhoto, this.reviews.sortName());
    this.reviews.isOnlyPhotoReview.set(isOnlyPhoto);
    await this.reviews.reload();
  }

  protected async clickSort(sortName: string): Promise<void> {
    await this.rename(this.reviews.isOnlyPhotoReview(), sortName);
    this.reviews.sortName.set(sortName);
    await this.reviews.reload();
  }

  protected share(): void {
    const shopName = this.reviews.info()?.shop_name ?? '';
    const title = this.translate.instant('shopName 이용 고객님의 리뷰 리스트 입니다', { shopName }) as string;
    void this.socialSharingService.share(`${this.list.rows()[0]?.comment ?? ''}...`, title, undefined, this.router.url);
  }

  /** Keeps filter and order in the address, for links and for the way back. */
  private rename(is_only_photo_review: boolean, sort_name: string): Promise<boolean> {
    return this.router.navigate([], { queryParams: { is_only_photo_review, sort_name }, replaceUrl: true });
  }
}
