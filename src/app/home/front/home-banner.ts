import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { FirstScreen } from '@/core/device/first-screen';
import { Failures } from '@/core/feedback/failures';
import { ProductService } from '@/core/market/product-service';
import { Id } from '@/core/records/common';
import { HomeBanner as Banner } from '@/core/records/home';
import { Shell } from '@/platform/shell';
import { BrowserService } from '@/shared/lists/browser-service';
import { Carousel } from '@/shared/lists/carousel';
import { InAppBrowserService } from '@/shared/outside/in-app-browser-service';

/** The operator's banners: two beside each other on a tablet, three on a desktop screen. */
@Component({
  selector: 'app-home-banner',
  imports: [Carousel, TranslatePipe],
  template: `
    <app-carousel class="several" [items]="banners()" [every]="4000" [label]="'이벤트' | translate">
      <ng-template let-banner>
        <button type="button" [style.--tall.px]="height" [attr.aria-label]="banner.name" (click)="open(banner)">
          <!-- The next ones come into view after seconds. -->
          @if (banner === banners()[0] || firstScreen.isShown()) {
            <img [src]="banner.url || 'assets/images/no-image.png'" alt="" />
          }
          @if (isTest()) {
            <small class="count-badge">{{ banner.id }}</small>
          }
        </button>
      </ng-template>
    </app-carousel>
  `,
  styleUrl: './home-banner.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeBanner {
  protected readonly firstScreen = inject(FirstScreen);
  private readonly failures = inject(Failures);
  private readonly inAppBrowserService = inject(InAppBrowserService);
  private readonly productService = inject(ProductService);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  protected readonly height = inject(BrowserService).getHeightByRatio(2.8);

  readonly banners = input<Banner[]>([]);
  readonly isTest = input(false);

  protected async open({ type, type_url, product_id, shop_id }: Banner): Promise<void> {
    if (type === 'extra' && type_url) this.openExtra(type_url);
    else if (type === 'direct' && type_url) await this.router.navigateByUrl(type_url);
    else if (type === 'product' && product_id) await this.openProduct(product_id, shop_id);
    else if (type === 'shop' && shop_id) await this.router.navigate(['/shops', shop_id]);
  }

  /** The address of a dish names its shop, which a banner may leave out. */
  private async openProduct(id: Id, shopId?: Id | null): Promise<void> {
    const newest = () => (this.router.currentNavigation() ?? this.router.lastSuccessfulNavigation())?.id ?? 0;
    const before = newest();
    try {
      const shop = shopId || (await firstValueFrom(this.productService.getByIdDisplayV2(id))).shop_id;
      // Who has gone on since doesn't want it any more.
      if (newest() > before) return;
      await this.router.navigate(['/products', id, 'shop', shop]);
    } catch (reason) {
      this.failures.tell(reason);
    }
  }

  private openExtra(url: string): void {
    if (this.shell.isNative) this.inAppBrowserService.blank(url);
    else window.open(url, '_blank', 'noopener');
  }
}
