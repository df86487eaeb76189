import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, locateOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { ShopListItem } from '@/core/records/shop-list-item';
import { UserService } from '@/core/user/user-service';
import { LocationService } from '@/location/location-service';
import type { MapCamera, MapId, MapMarker, MapPoint } from '@/platform/map-view';
import { ElasticSearchService } from '@/search/elastic-search-service';
import { indexSuggestions } from '@/search/index-suggestions';
import { SearchBox } from '@/search/search-box';
import type { AutocompleteHit } from '@/search/search-complete-service';
import { SearchService } from '@/search/search-service';
import { AppMap } from '@/shared/map/map';
import { signMarker } from '@/shared/map/marker-pictures';
import { isWritten } from '@/shared/once/is-written';
import { Newest } from '@/shared/once/newest';
import { leaving } from '@/shared/once/way-back';

import { BannerEventService } from './service-map-events';
import { ShopsSlide } from './shops-slide';

/**
 * A map of the shops that take orders now, around the delivery address. In the native app, shops close together are
 * joined into a number.
 */
@Component({
  selector: 'app-service-map',
  imports: [
    AppMap,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonProgressBar,
    IonSearchbar,
    IonToolbar,
    SearchBox,
    ShopsSlide,
    TranslatePipe,
  ],
  templateUrl: './service-map-page.html',
  styleUrl: './service-map-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ServiceMapPage implements OnInit {
  private readonly bannerEventService = inject(BannerEventService);
  private readonly elasticSearchService = inject(ElasticSearchService);
  private readonly locationService = inject(LocationService);
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly searchService = inject(SearchService);
  private readonly failures = inject(Failures);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly icons = { closeOutline, locateOutline };

  private readonly query = this.route.snapshot.queryParamMap;
  protected readonly isDevice = this.route.snapshot.data['isDevice'] === true;

  protected readonly searchText = signal(this.query.get('searchText') ?? '');
  private readonly filterCategoryId = this.query.get('filterCategoryId') || '0';
  private filterShopIds = this.query.get('filterShopIds') ?? '';
  private selectedShopId: Id = '';

  /** The point around which shops are searched. */
  private center: MapPoint = { lat: environment.defaultLat, lng: environment.defaultLng };
  protected readonly camera = signal<MapCamera>({ ...this.center, zoom: 14 });
  private readonly deliveryPoint = signal<MapPoint | undefined>(undefined);
  private readonly locale = signal('en');
  protected readonly shops = signal<ShopListItem[]>([]);
  protected readonly opened = signal<MapId | undefined>(undefined);
  protected readonly markers = computed((): MapMarker[] => {
    const point = this.deliveryPoint();
    const shops = this.shops().filter(({ lat, lng }) => lat && lng);
    return [
      ...(point ? [{ ...point, ...signMarker('delivery', this.locale()), id: 'delivery', alone: true }] : []),
      ...shops.map((shop) => ({
        id: shop.id!,
        lat: Number(shop.lat),
        lng: Number(shop.lng),
        picture: shop.thumb_url || 'assets/images/no-image.png',
        width: 40,
        height: 40,
        round: true,
        anchor: 'center' as const,
        info: [shop.name ?? ''],
      })),
    ];
  });

  private readonly isLeft = leaving();
  private readonly request = new Newest();
  protected readonly loading = this.request.loading;
  protected readonly words = indexSuggestions();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.request.cancel());
  }

  async ngOnInit(): Promise<void> {
    this.locale.set(await this.userService.getLocale());
    const home = await this.home();
    if (home) this.lookAround(home);
    else void this.lookAroundMe();
    this.camera.set({ ...this.center, zoom: this.isDevice ? 16 : 14 });
    if (this.filterShopIds) void this.search();
  }

  protected enter(event: Event): void {
    if (!isWritten(event)) return;
    const field = event.target as HTMLInputElement;
    if (!field.value) {
      void this.toastService.warningMiddleToast('검색어를 입력해주세요');
      return;
    }
    field.blur();
    this.searchFor(field.value);
  }

  protected choose({ word, shop_id }: AutocompleteHit['_source']): void {
    this.searchFor(word, shop_id);
  }

  /** The next search looks around this point; the delivery address stays. */
  protected tapMap(point: MapPoint): void {
    if (this.isDevice) return;
    this.request.cancel();
    this.shops.set([]);
    this.selectedShopId = '';
    this.lookAround(point);
    this.camera.set({ ...point, time: 400 });
  }

  protected tapMarker(id: MapId): void {
    const shop = this.shops().find((one) => sameId(one.id, id));
    if (shop) this.turnTo(shop);
  }

  protected goTo({ id, lat, lng }: ShopListItem): void {
    if (!lat || !lng) return;
    this.opened.set(id);
    this.camera.set({ lat: Number(lat), lng: Number(lng), time: 800, ...(this.isDevice && { zoom: 16 }) });
  }

  protected async goHome(): Promise<void> {
    const home = await this.home();
    if (!home) return;
    this.lookAround(home);
    this.camera.set({ ...home, time: 800, ...(this.isDevice && { zoom: 14 }) });
  }

  private searchFor(text: string, shopId: Id = ''): void {
    this.searchText.set(text);
    this.selectedShopId = shopId;
    this.filterShopIds = '';
    this.words.close();
    void this.search();
  }

  private async search(): Promise<void> {
    const asked = { searchText: this.searchText(), filterShopIds: this.filterShopIds };
    await this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { ...asked, filterCategoryId: this.filterCategoryId },
      replaceUrl: true,
    });
    const shops = this.searchService.shops({
      page: '1',
      lat: String(this.center.lat),
      lng: String(this.center.lng),
      is_location: true,
      filter_category_id: this.filterCategoryId,
      filter_shop_ids: asked.filterShopIds,
      search_text: asked.searchText,
    });
    this.request.run(shops).subscribe({
      next: ({ shops: found }) => this.show(found),
      error: (reason: unknown) => this.failures.tell(reason),
    });
  }

  private show(shops: ShopListItem[]): void {
    this.shops.set(shops);
    const target = shops.find(({ id }) => sameId(id, this.selectedShopId)) ?? shops[0];
    if (!target) {
      void this.toastService.warningMiddleToast('검색 결과가 없습니다');
      return;
    }
    this.turnTo(target);
  }

  /** Also moves the map itself: the slider says nothing when the shop's card is already in sight. */
  private turnTo(shop: ShopListItem): void {
    this.bannerEventService.publishShopBannerUpdate(shop);
    this.goTo(shop);
  }

  private async home(): Promise<MapPoint | undefined> {
    const { lat, lng } = (await this.userService.getOrderShip()) ?? {};
    return lat && lng ? { lat: Number(lat), lng: Number(lng) } : undefined;
  }

  /** A browser's question may stay open: whoever has tapped the map or found a shop meanwhile stays there. */
  private async lookAroundMe(): Promise<void> {
    this.askForSetup();
    const here = await firstValueFrom(this.locationService.getPositionAndAddress()).catch(() => undefined);
    if (!here || this.deliveryPoint()) return;
    const { lat, lng } = here;
    this.lookAround({ lat, lng });
    if (this.shops().length) return;
    this.camera.set({ lat, lng });
    // These were asked for around the city's centre, which may be far away. The search would lead back to this page.
    if (this.filterShopIds && !this.isLeft()) void this.search();
  }

  private lookAround(point: MapPoint): void {
    this.center = point;
    this.deliveryPoint.set(point);
    this.askForSetup();
  }

  private askForSetup(): void {
    this.words.setUp(this.elasticSearchService.getAutocompleteShops(this.center));
  }
}
