import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { searchOutline, shareOutline } from 'ionicons/icons';

import { environment } from '@/core/environment';
import { Icon } from '@/core/icon';
import { aroundPlace } from '@/location/around-place';
import { PlaceLink } from '@/location/place-link';
import { Shell } from '@/platform/shell';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { MoreRows } from '@/shared/lists/more-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { SocialSharingService } from '@/shared/share/social-sharing-service';

import { RecommendReviewItem } from './recommend-review-item';
import { ShopCommentService } from './shop-comment-service';

/** Reviews of shops around the delivery address that are worth reading. */
@Component({
  selector: 'app-recommend-reviews',
  imports: [
    Empty,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonTitle,
    IonToolbar,
    ListSkeleton,
    MoreRows,
    PlaceLink,
    RecommendReviewItem,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './recommend-reviews-page.html',
  styles: `
    .section-title {
      padding: var(--space-4) var(--edge) var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecommendReviewsPage {
  private readonly router = inject(Router);
  private readonly service = inject(ShopCommentService);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly translate = inject(TranslateService);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { searchOutline, shareOutline };

  protected readonly around = aroundPlace(() => this.show());
  protected readonly list = pagedList((page) => this.service.getRecommendShopComment({ page }), { fillsPage: true });
  protected readonly pull = pullToRefresh((event) => this.refresh(event));

  protected share(): void {
    const { appName } = environment;
    const title = this.translate.instant('appName의 추천 리뷰 리스트 입니다', { appName }) as string;
    const path = this.router.url.split('?')[0];
    void this.socialSharingService.share(this.list.rows()[0]?.comment ?? '', title, undefined, path);
  }

  private show(): void {
    if (this.around.hasPlace()) void this.list.restart();
    else this.list.rows.set([]);
  }

  /** Without a place there is nothing to ask for. */
  private async refresh(event: Event): Promise<void> {
    if (this.around.hasPlace()) await this.list.refresh(event);
    else await (event.target as HTMLIonRefresherElement).complete();
  }
}
