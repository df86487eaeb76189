import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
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
import { chevronDown, searchOutline, shareOutline } from 'ionicons/icons';

import { environment } from '@/core/environment';
import { LocationEventService } from '@/core/events/location-event-service';
import { Icon } from '@/core/icon';
import { OrderShip } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { FirstPlace } from '@/location/first-place';
import { shownAddress } from '@/location/shown-address';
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
    RecommendReviewItem,
    RouterLink,
    TranslatePipe,
  ],
  templateUrl: './recommend-reviews-page.html',
  styles: `
    .address {
      display: inline-flex;
      align-items: center;
      gap: var(--space-1);
      max-width: 100%;
      min-height: var(--target);
      color: inherit;
      font-size: var(--text-l);
      text-decoration: none;
    }

    .address app-icon {
      flex: none;
      color: var(--brand);
    }

    .section-title {
      padding: var(--space-4) var(--edge) var(--space-1);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecommendReviewsPage implements OnInit {
  private readonly locationEventService = inject(LocationEventService);
  private readonly router = inject(Router);
  private readonly service = inject(ShopCommentService);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { chevronDown, searchOutline, shareOutline };

  /** Undefined until the device has told. */
  private readonly orderShip = signal<OrderShip | null | undefined>(undefined);
  protected readonly address = shownAddress(this.orderShip);
  private readonly isPlaceless = computed(() => !this.orderShip()?.lat || !this.orderShip()?.lng);

  protected readonly list = pagedList((page) => this.service.getRecommendShopComment({ page }), { fillsPage: true });
  protected readonly pull = pullToRefresh((event) => this.refresh(event));
  protected readonly waits = computed(() => {
    if (this.orderShip() === undefined) return true;
    return this.isPlaceless() ? this.locationEventService.isLocating() : this.list.waiting();
  });
  protected readonly isEmpty = computed(() => this.isPlaceless() || this.list.empty());

  constructor() {
    inject(FirstPlace).findAtOnce();
    this.locationEventService
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.moveTo(place));
  }

  async ngOnInit(): Promise<void> {
    this.moveTo(await this.userService.getOrderShip());
  }

  protected share(): void {
    const { appName } = environment;
    const title = this.translate.instant('appName의 추천 리뷰 리스트 입니다', { appName }) as string;
    const path = this.router.url.split('?')[0];
    void this.socialSharingService.share(this.list.rows()[0]?.comment ?? '', title, undefined, path);
  }

  private moveTo(place: OrderShip | null): void {
    this.orderShip.set(place);
    if (this.isPlaceless()) this.list.rows.set([]);
    else void this.list.restart();
  }

  /** Without a place there is nothing to ask for. */
  private async refresh(event: Event): Promise<void> {
    if (this.isPlaceless()) await (event.target as HTMLIonRefresherElement).complete();
    else await this.list.refresh(event);
  }
}
