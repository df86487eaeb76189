import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { ActivatedRoute, ParamMap, Router, RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { informationCircleOutline, optionsOutline, searchOutline, shareOutline } from 'ionicons/icons';
import { EMPTY } from 'rxjs';

import { environment } from '@/core/environment';
import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { HomeService } from '@/core/market/home-service';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { MenuCategoryService } from '@/core/market/menu-category-service';
import { PopoverController } from '@/core/overlays/popover-controller';
import { ShopPromotionItem } from '@/home/front/shop-promotion-item';
import { aroundPlace } from '@/location/around-place';
import { PlaceLink } from '@/location/place-link';
import { ShopEmpty } from '@/location/shop-empty';
import { Shell } from '@/platform/shell';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { MoreRows } from '@/shared/lists/more-rows';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { askedAgain } from '@/shared/once/asked-again';
import { Newest } from '@/shared/once/newest';
import { PagedList, pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PopoverService } from '@/shared/popovers/popover-service';
import { SocialSharingService } from '@/shared/share/social-sharing-service';
import { Markup } from '@/shared/text/markup';
import { ProductItem, productItemHeight } from '@/shop/product/product-item';

import type { AroundList, Here } from './around-lists';
import type { Choice } from './choice-list';
import { noMatch } from './list-filters';
import { openProductFilter } from './open-product-filter';
import { ShopItem, shopRowHeight } from './shop-item';

/** A list of shops or dishes around the delivery address. The route decides which one. */
@Component({
  selector: 'app-around',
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
    Markup,
    MoreRows,
    PlaceLink,
    ProductItem,
    RouterLink,
    ShopEmpty,
    ShopItem,
    ShopPromotionItem,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './around-page.html',
  styleUrl: './around-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AroundPage {
  private readonly homeService = inject(HomeService);
  private readonly menuCategoryService = inject(MenuCategoryService);
  private readonly popovers = inject(PopoverController);
  private readonly popoverService = inject(PopoverService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly router = inject(Router);
  private readonly socialSharingService = inject(SocialSharingService);
  private readonly soundService = inject(SoundService);
  private readonly translate = inject(TranslateService);
  protected readonly isNative = inject(Shell).isNative;
  protected readonly icons = { informationCircleOutline, optionsOutline, searchOutline, shareOutline };

  protected readonly what = this.route.data['list'] as AroundList;
  protected readonly isMenu = this.what.rows === 'products';
  protected readonly skeleton = { shops: 'shop', offers: 'discount-shops', products: 'product' }[this.what.rows];
  protected readonly rowHeight = this.isMenu ? productItemHeight : shopRowHeight();

  protected readonly around = aroundPlace(() => this.show());
  private readonly here = computed<Here | undefined>(() => {
    const { lat, lng } = this.around.place() ?? {};
    return lat && lng ? { lat: Number(lat), lng: Number(lng) } : undefined;
  });
  protected readonly isPlaceless = computed(() => this.around.place() !== undefined && !this.here());

  private readonly choicesRequest = new Newest();
  protected readonly choices = signal<Choice[] | undefined>(undefined);
  protected readonly choice = signal('');
  protected readonly price = signal('');

  protected readonly list: PagedList<Shop | Product> = pagedList(
    (page) => {
      const here = this.here();
      return here ? this.what.load(this.homeService, String(page), here, this.choice(), this.price()) : EMPTY;
    },
    { fillsPage: true },
  );
  protected readonly shops = computed(() => this.list.rows() as Shop[]);
  protected readonly products = computed(() => this.list.rows() as Product[]);
  protected readonly pull = pullToRefresh((event) => this.load(event));
  protected readonly noMatch = noMatch;
  protected readonly isNarrowed = computed(() => !!this.price() || this.choice() !== (this.what.choices?.usual ?? ''));

  constructor() {
    this.read(this.route.queryParamMap);
    askedAgain((query) => {
      this.read(query);
      void this.list.restart();
    });
    effect(() => {
      const id = `choice-${this.choice()}`;
      if (this.choices()?.length) {
        setTimeout(() => document.getElementById(id)?.scrollIntoView({ inline: 'center', block: 'nearest' }));
      }
    });
  }

  protected async choose(value: string): Promise<void> {
    const isSame = value === this.choice();
    if (isSame && this.isMenu) return;
    const queryParams = { [this.what.choices!.param]: value };
    await this.router.navigate([], { queryParams, replaceUrl: true });
    if (!isSame) void this.soundService.playSelection();
    this.choice.set(value);
    void this.list.restart();
  }

  protected async openPriceFilter(event: Event): Promise<void> {
    const price = await openProductFilter(this.popovers, event, this.price());
    if (price === undefined) return;
    this.price.set(price);
    void this.list.restart();
  }

  protected load(event?: Event): Promise<void> {
    if (!this.choices()?.length) this.getChoices();
    return this.list.refresh(event);
  }

  protected async reset(): Promise<void> {
    this.price.set('');
    this.choice.set(this.what.choices?.usual ?? '');
    await this.router.navigate([], { queryParams: {}, replaceUrl: true });
    await this.list.restart();
  }

  protected explain(event: Event): void {
    void this.popoverService.openHintPopover(event, this.what.hint!);
  }

  protected share(): void {
    const names = this.list.rows().map(({ name }) => name);
    const path = this.router.url.split('?')[0];
    const { appName } = environment;
    const title = this.translate.instant(this.what.shareTitle ?? '', { appName }) as string;
    void this.socialSharingService.share(`${names.join(',')}...`, title, undefined, path);
  }

  private read(query: ParamMap): void {
    const { param = '', usual = '' } = this.what.choices ?? {};
    this.choice.set(query.get(param) ?? usual);
    this.price.set(query.get('filterPrice') ?? '');
  }

  private show(): void {
    if (this.here()) void this.list.restart();
    this.getChoices();
  }

  private getChoices(): void {
    const here = this.here();
    const { choices } = this.what;
    // Without an address there are tag words, but no kinds of dishes.
    if (!choices || (!here && this.isMenu)) return;
    this.choicesRequest
      .run(choices.load(this.homeService, this.menuCategoryService, here ?? { lat: 0, lng: 0 }))
      .subscribe({
        next: (known) => this.choices.set(known),
        error: () => this.choices.update((known) => known ?? []),
      });
  }
}
