import {
  ChangeDetectionStrategy,
  Component,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

import { SoundService } from '@/core/feedback/sound-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ProductService } from '@/core/market/product-service';
import { RecentViewStorageService } from '@/core/market/recent-view-storage-service';
import { ViewService } from '@/core/market/view-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Cart, CartItem } from '@/core/records/cart';
import { Id } from '@/core/records/common';
import { Product, ProductOptionSet } from '@/core/records/product';
import { ProductComments } from '@/reviews/product-comments';
import { AddToCart } from '@/shared/cart/add-to-cart';
import { ButtonQuantityModule } from '@/shared/cart/button-quantity';
import { CartService } from '@/shared/cart/cart-service';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { busy } from '@/shared/once/busy';
import { ModalHeader } from '@/shared/page/page-header';
import { CollapsibleMessage } from '@/shared/photos/collapsible-message';

import { Choice, chosenOptions, firstChoice, lineAmount, orderedSets } from './chosen-options';
import { DiscountFromPipe } from './discount-from';
import { FilmView } from './film-view';
import { ProductLikes } from './product-likes';
import { ProductOptionItem } from './product-option-item';
import { ProductPhotos } from './product-photos';
import { ProductProfile } from './product-profile';

/** Where a dish becomes a line of the cart, with its options and how many. */
@Component({
  selector: 'app-product-modal',
  imports: [
    ButtonQuantityModule,
    CollapsibleMessage,
    DiscountFromPipe,
    FilmView,
    IonContent,
    IonSpinner,
    ListSkeleton,
    ModalHeader,
    MycurrencyPipe,
    ProductOptionItem,
    ProductComments,
    ProductProfile,
    TranslatePipe,
  ],
  templateUrl: './product-modal.html',
  styleUrl: './product-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductModal implements OnInit {
  private readonly cartService = inject(CartService);
  private readonly intoCart = inject(AddToCart);
  private readonly overlay = inject(OwnOverlay);
  private readonly productService = inject(ProductService);
  private readonly recentViews = inject(RecentViewStorageService);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly viewService = inject(ViewService);
  protected readonly photos = inject(ProductPhotos);

  readonly id = input.required<Id>();
  /** What the list knows of it shows until the whole record is here. */
  readonly product = input.required<Product>();

  protected readonly shown = linkedSignal(() => this.product());
  protected readonly isStore = inject(ProductLikes).isLiked(this.id);
  protected readonly urls = signal<string[]>([]);
  protected readonly hasOptionLoading = signal(false);
  protected readonly failed = signal(false);
  protected readonly adding = busy();

  protected readonly choice = linkedSignal<ProductOptionSet[], Choice>({
    source: () => orderedSets(this.shown()),
    computation: (sets, before) => firstChoice(sets, before?.value),
  });
  protected readonly qty = signal(1);
  protected readonly cart = signal<Cart | undefined>(undefined);
  private readonly newCartItem = computed<CartItem>(() => ({
    product: this.shown(),
    product_id: this.shown().id,
    qty: this.qty(),
    options: chosenOptions(this.choice()),
  }));
  protected readonly amount = computed(() => lineAmount(this.newCartItem(), this.cart()));
  protected readonly editor = computed(() => `/shop-manage/shops/${this.shown().shop_id}/products/${this.shown().id}`);

  ngOnInit(): void {
    const { thumb_url } = this.product();
    if (thumb_url) this.urls.set([thumb_url]);
    void this.cartService.getCart().then((cart) => this.cart.set(cart));
    this.getProduct();
  }

  protected getProduct(): void {
    // The record may have hardly more than an id: then it isn't known whether there are options.
    const { option_sets, option_sets_count } = this.product();
    this.hasOptionLoading.set(!option_sets?.length && option_sets_count !== 0);
    this.failed.set(false);
    this.productService.getByIdDisplayV2(this.id()).subscribe({
      next: (product) => this.take(product),
      error: () => this.failed.set(this.hasOptionLoading()),
    });
  }

  protected async addToCart(): Promise<void> {
    void this.soundService.playSelection();
    await this.adding.run(async () => {
      // Until the modal has gone, or the second half of a double tap would add another one.
      if (await this.intoCart.add(this.newCartItem())) await this.overlay.close({ state: 'add' });
    });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }

  protected async gotoProductEdit(): Promise<void> {
    await this.overlay.close({ state: 'close' });
    await this.router.navigateByUrl(this.editor());
  }

  private take(product: Product): void {
    const urls = (product.files ?? []).map(({ url }) => url ?? '');
    const known = this.product().is_file_reset ? [] : this.urls();
    // The first picture is the one that the list has shown.
    if (urls.length) this.urls.set([...known, ...urls.slice(known.length ? 1 : 0)].filter(Boolean));
    this.hasOptionLoading.set(false);
    this.shown.set(product);
    if (product.is_stock) this.qty.update((qty) => Math.max(1, Math.min(qty, product.stock ?? 0)));
    void this.viewService.viewProduct(product);
    void this.recentViews.addProduct(product.shop_id!, product.id!);
  }
}
