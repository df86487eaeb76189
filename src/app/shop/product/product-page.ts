import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import {
  chevronForward,
  createOutline,
  homeOutline,
  imageOutline,
  searchOutline,
  shareOutline,
  storefrontOutline,
} from 'ionicons/icons';
import { tap } from 'rxjs';

import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ProductService } from '@/core/market/product-service';
import { RecentViewStorageService } from '@/core/market/recent-view-storage-service';
import { ViewService } from '@/core/market/view-service';
import { PopoverController } from '@/core/overlays/popover-controller';
import { CartItem } from '@/core/records/cart';
import { Product } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';
import { ProductComments } from '@/reviews/product-comments';
import { AddToCart } from '@/shared/cart/add-to-cart';
import { CartButton } from '@/shared/cart/cart-button';
import { HeaderCart } from '@/shared/cart/header-cart';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { BrowserService } from '@/shared/lists/browser-service';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { record } from '@/shared/once/record';
import { BackToTop } from '@/shared/page/back-to-top';
import { PageHeader } from '@/shared/page/page-header';
import { CollapsibleMessage } from '@/shared/photos/collapsible-message';
import { AnimatedLike } from '@/shared/popovers/animated-like';
import { KakaoService } from '@/shared/share/kakao-service';
import { openSocialSharing } from '@/shared/share/open-social-sharing';
import { ReplaceSpecialCharPipe } from '@/shared/text/plain-text';
import { MenuList } from '@/shop/menu/menu-list';
import { afterOffice } from '@/shop/page/after-office';
import { ShopNotice } from '@/shop/page/shop-notice';

import { chosenOptions, firstChoice, orderedSets } from './chosen-options';
import { ProductBanner } from './product-banner';
import { ProductEventService } from './product-event-service';
import { ProductLikes } from './product-likes';
import { ProductPageService } from './product-page-service';
import { ProductProfile } from './product-profile';

/** One dish with a page of its own, which links lead to, and its shop's menu below. */
@Component({
  selector: 'app-product',
  imports: [
    AnimatedLike,
    BackToTop,
    CartButton,
    CollapsibleMessage,
    HeaderCart,
    Icon,
    IonContent,
    IonSpinner,
    ListSkeleton,
    ListState,
    MenuList,
    PageHeader,
    ProductBanner,
    ProductComments,
    ProductProfile,
    ReplaceSpecialCharPipe,
    RouterLink,
    ShopNotice,
    TranslatePipe,
  ],
  templateUrl: './product-page.html',
  styleUrl: './product-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly intoCart = inject(AddToCart);
  private readonly kakaoService = inject(KakaoService);
  private readonly modal = inject(ProductModalOpener);
  private readonly popovers = inject(PopoverController);
  private readonly productPageService = inject(ProductPageService);
  private readonly productService = inject(ProductService);
  private readonly recentViews = inject(RecentViewStorageService);
  private readonly router = inject(Router);
  private readonly shopEventService = inject(ShopEventService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly viewService = inject(ViewService);
  private readonly params = inject(ActivatedRoute).snapshot.paramMap;
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = {
    chevronForward,
    createOutline,
    homeOutline,
    imageOutline,
    searchOutline,
    shareOutline,
    storefrontOutline,
  };

  protected readonly shopId = this.params.get('shop_id')!;
  private readonly productId = this.params.get('id')!;
  protected readonly bannerHeight = inject(BrowserService).getHeightByRatio(1.7);

  protected readonly page = record(() =>
    this.productPageService.getIndex(this.shopId, this.productId).pipe(
      tap(({ product }) => {
        void this.viewService.viewProduct(product);
        void this.recentViews.addProduct(product.shop_id!, product.id!);
      }),
    ),
  );
  protected readonly index = this.page.value;
  private readonly preview = signal<Product | undefined>(undefined);
  protected readonly product = computed(() => this.index()?.product ?? this.preview());
  protected readonly menu = computed(() => this.index()?.product_categories_data);
  protected readonly editor = computed(() => `/shop-manage/shops/${this.shopId}/products/${this.productId}`);
  protected readonly isManager = signal(false);
  private readonly likes = inject(ProductLikes);
  protected readonly isStore = this.likes.isLiked(() => this.productId);
  protected readonly adding = busy({ rest: true });
  private readonly making = busy({ overlay: true });

  constructor() {
    afterOffice(async () => {
      // People keep their place in the menu, unless the dish can't be read any more: it may be hidden now.
      await this.page.refresh();
      if (this.page.failed()) this.page.rows.set([]);
    });
    inject(ProductEventService)
      .getProductSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((product) => {
        // Pages further down in the stack hear of other products, too, and a film may know no more than an id.
        if (product.name && sameId(product.id, this.productId)) this.preview.set(product);
      });
  }

  async ngOnInit(): Promise<void> {
    void this.page.refresh();
    this.isManager.set(await this.auth.isManager());
  }

  protected toggleStore(): void {
    const product = this.product();
    if (product) void this.likes.toggle(product);
  }

  protected async addToCart(): Promise<void> {
    const product = this.index()?.product;
    if (!product) return;
    void this.soundService.playSelection();
    if (product.option_sets_count) {
      await this.modal.open(product);
      return;
    }
    const options = chosenOptions(firstChoice(orderedSets(product)));
    const item: CartItem = { product, product_id: product.id, qty: 1, options };
    await this.adding.run(() => this.intoCart.add(item, this.shopId));
  }

  protected async gotoShop(): Promise<void> {
    const shop = this.index()?.shop;
    await this.router.navigate(['/shops', this.shopId]);
    if (shop) this.shopEventService.publishShopSelected(shop);
  }

  protected presentSocialSharePopover(event: Event): void {
    const product = this.product();
    if (!product) return;
    void this.soundService.playSelection();
    void openSocialSharing(this.popovers, event, {
      title: product.name,
      desc: product.description,
      kakaoFeedTemplate: this.kakaoService.getProductKakaoFeedTemplate(product),
      routerUrl: this.router.url,
    });
  }

  protected makeThumb(): void {
    void this.alertService.confirm('이미지를 생성하시겠습니까?', () => {
      void this.making
        .run(() => this.productService.makeThumb(this.productId))
        .then(() => this.toastService.successTopToast('처리가 완료되었습니다'))
        .catch(() => undefined);
    });
  }
}
