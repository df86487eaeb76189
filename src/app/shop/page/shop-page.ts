import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { menuOutline, searchOutline, shareOutline } from 'ionicons/icons';
import { Subscription, tap } from 'rxjs';

import { BackbuttonEventService } from '@/core/events/backbutton-event-service';
import { ShopEventService } from '@/core/events/shop-event-service';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { TrackingViewService } from '@/core/market/tracking-view-service';
import { ViewEventService } from '@/core/market/view-event-service';
import { ViewService } from '@/core/market/view-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { SettingStorage } from '@/core/storage/setting-storage';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';
import { HeaderCart } from '@/shared/cart/header-cart';
import { BrowserService } from '@/shared/lists/browser-service';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { record } from '@/shared/once/record';
import { leaving, wayBack } from '@/shared/once/way-back';
import { whenScrolled } from '@/shared/once/when-scrolled';
import { BackToTop } from '@/shared/page/back-to-top';
import { openSelectLocale } from '@/shared/page/open-select-locale';
import { AnimatedLike } from '@/shared/popovers/animated-like';
import { KakaoService } from '@/shared/share/kakao-service';
import { MenuList } from '@/shop/menu/menu-list';
import { ShopTab } from '@/shop/tabs/shop-tab';
import { ShopTabs } from '@/shop/tabs/shop-tabs';

import { afterOffice } from './after-office';
import { CourierFee } from './courier-fee';
import { openShopCoupons } from './open-shop-coupons';
import { openShopEvents } from './open-shop-events';
import { ShopAbout } from './shop-about';
import { ShopBanner } from './shop-banner';
import { ShopFooter } from './shop-footer';
import { ShopMeta } from './shop-meta';
import { ShopNotice } from './shop-notice';
import { ShopPageIndex, ShopPageService, withSales } from './shop-page-service';
import { ShopReviews } from './shop-reviews';
import { ShopShare } from './shop-share';

/** A shop as its customers see it: what it is like, what it gives, and its menu. */
@Component({
  selector: 'app-shop',
  imports: [
    AnimatedLike,
    BackToTop,
    DecimalPipe,
    HeaderCart,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    ListSkeleton,
    ListState,
    MenuList,
    RouterLink,
    ShopAbout,
    ShopBanner,
    ShopFooter,
    ShopNotice,
    ShopReviews,
    ShopTab,
    TranslatePipe,
  ],
  providers: [CourierFee, ShopTabs],
  templateUrl: './shop-page.html',
  styleUrl: './shop-page.scss',
  host: { '[class.by-tabs]': 'isShopTabView()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopPage implements OnInit {
  private readonly backbuttonEventService = inject(BackbuttonEventService);
  private readonly kakaoService = inject(KakaoService);
  private readonly meta = inject(ShopMeta);
  private readonly modals = inject(ModalController);
  private readonly settingStorage = inject(SettingStorage);
  private readonly shell = inject(Shell);
  private readonly shopPageService = inject(ShopPageService);
  private readonly shopService = inject(ShopService);
  private readonly shopShare = inject(ShopShare);
  private readonly soundService = inject(SoundService);
  private readonly trackingViewService = inject(TrackingViewService);
  private readonly userService = inject(UserService);
  private readonly viewService = inject(ViewService);
  protected readonly icons = { menuOutline, searchOutline, shareOutline };
  private readonly sharing = busy();
  private readonly liking = busy({ rest: true });
  private readonly goBack = wayBack('/');
  private readonly isLeft = leaving();
  private readonly params = inject(ActivatedRoute).snapshot.paramMap;
  protected readonly courier = inject(CourierFee);
  protected readonly tabs = inject(ShopTabs);
  protected readonly locale = inject(TranslateService).getCurrentLang() ?? 'ko';
  protected readonly isNative = this.shell.isNative;

  protected readonly id = this.params.get('id')!;
  private act = this.params.get('act');
  protected readonly bannerHeight = inject(BrowserService).getHeightByRatio(2);
  private readonly bar = viewChild.required(IonHeader, { read: ElementRef });
  /** The menu's bar of parts stops under the header. */
  protected readonly barHeight = signal(56);

  protected readonly page = record(() =>
    this.shopPageService
      .getIndex(this.id, { width: String(this.shell.width) })
      .pipe(tap((index) => this.whenLoaded(index))),
  );
  protected readonly index = this.page.value;
  /** What the list knew, until the page's own answer is here. */
  private readonly preview = signal<Shop | undefined>(undefined);
  protected readonly shop = computed(() => {
    const index = this.index();
    return index ? withSales(index, this.preview()) : this.preview();
  });
  protected readonly menu = computed(() => this.index()?.product_categories_data);
  protected readonly isShopTabView = computed(
    () => this.index()?.is_shop_tab_view ?? this.preview()?.view_type === 'shop-tabs',
  );
  protected readonly picture = computed(() => this.shop()?.files?.[0]?.url || this.shop()?.thumb_url);
  protected readonly isStore = signal(false);
  protected readonly isTest = signal(false);

  protected readonly segments = [
    { id: 'menu', text: '메뉴' },
    { id: 'review', text: '리뷰' },
  ] as const;
  protected readonly segment = signal<'menu' | 'review'>('menu');
  /** The reviews load when somebody first asks for them, and stay. */
  protected readonly hasReviews = signal(false);

  protected readonly isSolid = signal(false);
  private readonly content = viewChild.required(IonContent);
  /** How far down the first tab was left. */
  private homeTop = 0;
  private back?: Subscription;

  constructor() {
    const destroyed = inject(DestroyRef);
    whenScrolled(({ scrollTop }) => this.isSolid.set(scrollTop > this.bannerHeight - this.barHeight()));
    afterNextRender(() => {
      const bar = this.bar().nativeElement as HTMLElement;
      const sizes = new ResizeObserver(() => this.barHeight.set(bar.offsetHeight || this.barHeight()));
      sizes.observe(bar);
      destroyed.onDestroy(() => sizes.disconnect());
    });
    afterOffice(() => {
      // What the list said may be out of date, and what the link asked for was done.
      this.preview.set(undefined);
      this.act = null;
      void this.page.refresh();
    });
    const shopEvents = inject(ShopEventService);
    shopEvents
      .getShopReloadObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.page.refresh());
    shopEvents
      .getShopSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((shop) => {
        // Pages further down in the stack hear of other shops, too.
        if (sameId(shop.id, this.id)) this.preview.set(shop);
      });
    inject(ViewEventService)
      .getStoreShopsObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((shops) => this.followLikes(shops));
  }

  async ngOnInit(): Promise<void> {
    void this.page.refresh();
    if (this.act === 'coupon_pop') void this.presentShopCouponModal();
    this.followLikes(await this.viewService.getStoreShops());
    this.isTest.set(await this.settingStorage.getIsTest());
  }

  ionViewDidEnter(): void {
    // Sets the title again on return, as another page has changed it meanwhile.
    const shop = this.index()?.shop;
    if (shop) void this.meta.set(shop);
    if (!this.shell.isAndroid) return;
    this.back = this.backbuttonEventService.getShopPagePopObservable().subscribe(() => {
      if (this.isShopTabView() && this.tabs.selected()) void this.changeShopTab(0);
      else void this.goBack();
    });
  }

  ionViewWillLeave(): void {
    this.back?.unsubscribe();
  }

  protected async changeShopTab(index: number): Promise<void> {
    const scroller = await this.content().getScrollElement();
    if (!this.tabs.selected()) this.homeTop = scroller.scrollTop;
    void this.tabs.choose(index);
    requestAnimationFrame(() => setTimeout(() => scroller.scrollTo({ top: index ? 0 : this.homeTop })));
  }

  protected clickSegment(segment: 'menu' | 'review'): void {
    if (segment === this.segment()) return;
    void this.soundService.playSelection();
    this.segment.set(segment);
    if (segment === 'review') this.hasReviews.set(true);
  }

  protected readonly toggleStore = () => this.liking.run(() => this.changeStore());

  private async changeStore(): Promise<void> {
    const shop = this.shop();
    if (!shop?.id) return;
    void this.soundService.playSelection();
    if (this.isStore()) {
      await this.viewService.removeStoreShop(shop);
      return;
    }
    await this.viewService.storeShop(shop);
    const user = await this.userService.getCurrentUser();
    this.shopService.addLike(shop.id, user?.id).subscribe({ error: () => {} });
  }

  protected presentShopCouponModal(): Promise<void> {
    void this.soundService.playSelection();
    return openShopCoupons(this.modals, this.id);
  }

  protected presentShopEventModal(shop = this.shop()): Promise<void> {
    void this.soundService.playSelection();
    return openShopEvents(this.modals, this.id, shop?.promotions);
  }

  protected presentSocialSharePopover(event: Event): void {
    const shop = this.shop();
    if (shop?.id) void this.sharing.run(() => this.shopShare.open(event, shop)).catch(() => undefined);
  }

  protected readonly kakaoShare = async (): Promise<void> => {
    const { view_products: products = [], view_product_title: title } = this.menu() ?? {};
    const shop = await this.sharing.run(() => this.shopService.getByIdBase(this.id)).catch(() => undefined);
    if (!shop || this.sharing.isLeft()) return;
    await this.kakaoService.shareShopProductList(products, shop, `${shop.name}의 ${title}`, `/shops/${this.id}`);
  };

  protected async selectLocaleModal(): Promise<void> {
    void this.soundService.playSelection();
    const { data } = await openSelectLocale(this.modals);
    if (data?.state === 'changed') setTimeout(() => location.reload(), 2000);
  }

  private whenLoaded(index: ShopPageIndex): void {
    const { shop } = index;
    // Thrown here, it shows like any other failure to load.
    if (!shop) throw new Error(`The page of shop ${this.id} came without the shop.`);
    if (index.is_shop_tab_view) this.tabs.take(this.id, index.shop_tab_views ?? []);
    this.countVisit(shop);
    if (index.is_third_part_delivery) void this.courier.ask(shop);
    // The title and the events are for those who are still here.
    if (this.isLeft()) return;
    void this.meta.set(shop);
    if (this.act === 'event_pop') void this.presentShopEventModal(shop);
  }

  /** Among the shops that the customer has seen, and in the shop's figures. */
  private countVisit(shop: Shop): void {
    void this.viewService.viewShop(shop);
    const visit = { shop_id: this.id, shop_city: shop.city };
    this.trackingViewService.storeView('shop', visit).subscribe({ error: () => {} });
  }

  private followLikes(shops: Shop[]): void {
    this.isStore.set(shops.some(({ id }) => sameId(id, this.id)));
  }
}
