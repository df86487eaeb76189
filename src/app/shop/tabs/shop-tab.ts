import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { searchOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { Empty } from '@/shared/lists/empty';
import { ProductGrid } from '@/shop/menu/product-grid';
import { openShopCoupons } from '@/shop/page/open-shop-coupons';
import { openShopEvents } from '@/shop/page/open-shop-events';
import { ShopPageIndex } from '@/shop/page/shop-page-service';

import { ShopTabBanner as Banner } from './records';
import { ShopTabBanner } from './shop-tab-banner';
import { ShopTabGridCategories } from './shop-tab-grid-categories';
import { ShopTabGroup } from './shop-tab-group';
import { ShopTabSkeleton } from './shop-tab-skeleton';
import { ShopTabs } from './shop-tabs';

/** The chosen tab of a shop: banners, groups of goods and a grid of the rest. Only the first tab shows `ng-content`. */
@Component({
  selector: 'app-shop-tab',
  imports: [
    Empty,
    Icon,
    ProductGrid,
    RouterLink,
    ShopTabBanner,
    ShopTabGridCategories,
    ShopTabGroup,
    ShopTabSkeleton,
    TranslatePipe,
  ],
  templateUrl: './shop-tab.html',
  styleUrl: './shop-tab.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopTab {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  protected readonly tabs = inject(ShopTabs);
  protected readonly icon = searchOutline;

  readonly index = input.required<ShopPageIndex | undefined>();

  /** What is known of the shop before `index` has come. */
  readonly shop = input<Shop>();

  protected readonly isFirst = computed(() => !this.tabs.selected());
  protected readonly videos = computed(() => (this.isFirst() ? (this.index()?.shop.videos ?? []) : []));

  protected async changeProductCategory(at: number): Promise<void> {
    const view = this.tabs.current()!;
    view.category.set(at);
    await view.products.restart();
    const bar = this.host.querySelector('nav');
    // People may have been far down in the part before.
    bar?.nextElementSibling?.scrollIntoView({ block: 'start' });
  }

  protected clickShopTabBanner({ link_type, link_path }: Banner): void {
    const { shop, shop_coupons } = this.index()!;
    if (link_type === 'coupon' && shop_coupons.length) void openShopCoupons(this.modals, shop.id!);
    if (link_type === 'event' && shop.promotions?.length) void openShopEvents(this.modals, shop.id!, shop.promotions);
    // The path may also say where people came from.
    if (link_type === 'promotion' && link_path) void this.router.navigateByUrl(`/promotions/${link_path}`);
  }
}
