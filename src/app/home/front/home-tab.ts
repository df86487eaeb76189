import { ChangeDetectionStrategy, Component, OnInit, computed, effect, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, ParamMap, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';

import { FirstScreen } from '@/core/device/first-screen';
import { LocationEventService } from '@/core/events/location-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { HomeService } from '@/core/market/home-service';
import { ShopCategoryStorage } from '@/core/market/shop-category-storage';
import { TrackingViewService } from '@/core/market/tracking-view-service';
import { HomeBanner as Banner, HomeIndex, HomeShopsProducts, ShopCategory } from '@/core/records/home';
import { OrderShip } from '@/core/records/user';
import { DatetimeStorage } from '@/core/storage/datetime-storage';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { ShopCardItem } from '@/home/lists/shop-card-item';
import { ShopEmpty } from '@/location/shop-empty';
import { HeaderCart } from '@/shared/cart/header-cart';
import { BrowserService } from '@/shared/lists/browser-service';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { askedAgain } from '@/shared/once/asked-again';
import { Newest } from '@/shared/once/newest';
import { pullToRefresh } from '@/shared/once/pull';
import { chevronDown, refreshOutline, searchOutline } from '@/shared/page/first-icons';

import { BannerStorage } from './banner-storage';
import { FirstShopsStorage } from './first-shops-storage';
import { HomeBanner } from './home-banner';
import { HomeRows } from './home-rows';
import { MartList } from './mart-list';
import { ShopGridCategories } from './shop-grid-categories';
import { ShopScrollCategories } from './shop-scroll-categories';
import { TagBanner } from './tag-banner';

const hint = 'order_ship_hint';
const hintDays = 3;

const failure: EmptyState = {
  title: '현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다',
  button_text: '다시 시도',
  button_event: 'add_comment',
};

/** The home tab: what can be ordered around the delivery address. */
@Component({
  selector: 'app-home-tab',
  imports: [
    Empty,
    HeaderCart,
    HomeBanner,
    HomeRows,
    Icon,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    MartList,
    RouterLink,
    ShopCardItem,
    ShopEmpty,
    ShopGridCategories,
    ShopScrollCategories,
    TagBanner,
    TranslatePipe,
  ],
  templateUrl: './home-tab.html',
  styleUrl: './home-tab.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeTab implements OnInit {
  private readonly bannerStorage = inject(BannerStorage);
  private readonly datetimeStorage = inject(DatetimeStorage);
  private readonly firstShopsStorage = inject(FirstShopsStorage);
  protected readonly firstScreen = inject(FirstScreen);
  private readonly homeService = inject(HomeService);
  private readonly locationEventService = inject(LocationEventService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shopCategoryStorage = inject(ShopCategoryStorage);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly trackingViewService = inject(TrackingViewService);
  private readonly userService = inject(UserService);
  protected readonly bannerHeight = inject(BrowserService).getHeightByRatio(2.8);
  protected readonly icons = { chevronDown, refreshOutline, searchOutline };

  private readonly indexRequest = new Newest();
  private readonly rowsRequest = new Newest();

  protected readonly place = signal<OrderShip | null>(null);
  protected readonly isLocating = this.locationEventService.isLocating;
  protected readonly address = computed(() => this.userService.getOrderShipDisplay(this.place()));
  protected readonly index = signal<HomeIndex | undefined>(undefined);
  protected readonly rows = signal<HomeShopsProducts>({});
  protected readonly categories = signal<ShopCategory[]>([]);
  protected readonly banners = signal<Banner[]>([]);
  protected readonly failed = signal(false);
  protected readonly isTest = signal(false);
  protected readonly isHintShown = signal(false);

  protected readonly failure = failure;
  protected readonly loading = this.indexRequest.loading;
  private readonly remembered = signal<HomeIndex | undefined>(undefined);
  protected readonly known = computed(() => this.index() ?? this.remembered());
  protected readonly shops = computed(() => this.known()?.shop_page?.data ?? []);
  /** False at first, so that only the cards on screen are drawn. */
  private readonly hasRoom = signal(false);
  protected readonly shownShops = computed(() => (this.hasRoom() ? this.shops() : this.shops().slice(0, 2)));
  protected readonly foodCategories = computed(() => this.categories().filter(({ type }) => type === '1_food'));
  protected readonly otherCategories = computed(() => this.categories().filter(({ type }) => type === '2_other'));
  protected readonly waitsForCategories = computed(() => !this.index() && !this.categories().length && !this.failed());

  protected readonly pull = pullToRefresh(async (event) => {
    this.getHomeIndex();
    this.getHomeShopsProducts();
    // The pull control leaves after a second, with or without the answers.
    await new Promise((resolve) => setTimeout(resolve, 1000));
    await (event.target as HTMLIonRefresherElement).complete();
  });

  constructor() {
    // Once the link's own way here has ended, or "back" would find it again.
    askedAgain((query) => setTimeout(() => void this.followRedirect(query)));
    this.locationEventService
      .getAddressChangedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.moveTo(place));
    effect((onCleanup) => {
      if (!this.isHintShown()) return;
      const timer = setTimeout(() => this.isHintShown.set(false), 3000);
      onCleanup(() => clearTimeout(timer));
    });
  }

  async ngOnInit(): Promise<void> {
    const remembered = this.showRemembered();
    const place = await this.userService.getOrderShip();
    this.place.set(place);
    this.getHomeIndex();
    if (place?.lat && place.lng) this.getHomeShopsProducts();
    await remembered;
    this.isTest.set(await this.settingStorage.getIsTest());
    await this.showHint();
    await this.followRedirect(this.route.snapshot.queryParamMap);
  }

  protected getHomeIndex(): void {
    this.failed.set(false);
    this.indexRequest
      .run(this.homeService.homeIndex())
      // Within the request, so that an answer that can't be read counts as a failure.
      .pipe(tap((index) => this.takeIndex(index)))
      .subscribe({ error: () => this.failed.set(true) });
  }

  protected getHomeShopsProducts(): void {
    this.rowsRequest.run(this.homeService.getHomeShopsProductsV2()).subscribe({
      next: (rows) => this.rows.set(rows ?? {}),
      error: () => {},
    });
  }

  protected async showHint(): Promise<void> {
    const place = this.place();
    if (!(await this.datetimeStorage.getIsAgo(hint, hintDays)) || !place?.lat || !place.lng) return;
    this.isHintShown.set(true);
    void this.soundService.playSelection();
  }

  protected hideHint(): void {
    this.isHintShown.set(false);
    void this.datetimeStorage.setAgo(hint, hintDays);
  }

  protected reload(): void {
    location.reload();
  }

  protected gotoDeliveryAddress(): void {
    void this.router.navigateByUrl('/delivery-address/delivery');
  }

  private takeIndex(index: HomeIndex): void {
    this.index.set(index);
    setTimeout(() => this.hasRoom.set(true), 50);
    this.categories.set(index.shop_categories ?? []);
    this.banners.set(this.bannerStorage.filterHomeBanners(index.home_banners, 'home'));
    void this.shopCategoryStorage.setShopCategories(index.shop_categories ?? []);
    void this.bannerStorage.setHomeBanners(index.home_banners ?? []);
    void this.firstShopsStorage.remember(index, this.place());
    this.trackingViewService.storeView('home', {}).subscribe({ error: () => {} });
  }

  /** What the last visit left shows until today's answer is here. */
  private async showRemembered(): Promise<void> {
    const [categories, banners, index] = await Promise.all([
      this.shopCategoryStorage.getShopCategories(),
      this.bannerStorage.getHomeTopBanners(),
      this.firstShopsStorage.recall(),
    ]);
    if (this.index()) return;
    this.categories.set(categories ?? []);
    this.banners.set(banners);
    this.remembered.set(index);
  }

  private moveTo(place: OrderShip): void {
    // The first address is no change: the app may have found it by itself.
    const isChange = !!this.place()?.lat;
    this.place.set(place);
    this.remembered.set(undefined);
    if (isChange) {
      // Removed at once: if the request fails, no shops are better than those of another place.
      this.index.set(undefined);
      this.rows.set({});
      void this.soundService.playSelection();
      void this.toastService.warningTopToast('변경된 주소로 배달 됩니다');
    }
    this.getHomeIndex();
    this.getHomeShopsProducts();
  }

  /** A link with `?redirect=` opens the home page first, so that "back" leads there. */
  private async followRedirect(query: ParamMap): Promise<void> {
    const target = query.get('redirect');
    if (!target) return;
    await this.router.navigateByUrl('/', { replaceUrl: true });
    await this.router.navigateByUrl(`/${target.replace(/^\/+/, '')}`);
  }
}
