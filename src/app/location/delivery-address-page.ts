import { ChangeDetectionStrategy, Component, DestroyRef, OnInit, computed, inject, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import {
  bookmarkOutline,
  chevronForward,
  closeOutline,
  locateOutline,
  locationOutline,
  timeOutline,
} from 'ionicons/icons';
import { finalize } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Params } from '@/core/http/api';
import { Icon } from '@/core/icon';
import { HomeService } from '@/core/market/home-service';
import { noAnswer } from '@/core/records/common';
import { ServiceArea, placeOf } from '@/core/records/service-area';
import { OrderShip } from '@/core/records/user';
import { UserAddress } from '@/core/records/user-address';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';
import { markerLanguage } from '@/shared/map/marker-pictures';
import { isWritten } from '@/shared/once/is-written';
import { justMoved } from '@/shared/once/just-moved';
import { Newest } from '@/shared/once/newest';
import { pagedList } from '@/shared/once/paged-list';
import { stepsBack, wayBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { ChosenPlace } from './chosen-place';
import { GooglePlaceService, PlaceAddress } from './google-place-service';
import { followSavedAddresses } from './user-address-event';
import { UserAddressService } from './user-address-service';

/** The one place where an address is chosen: for a delivery, for a form, or for a courier under way. */
@Component({
  selector: 'app-delivery-address',
  imports: [Icon, IonContent, IonSearchbar, IonSpinner, IonToolbar, PageHeader, TranslatePipe],
  templateUrl: './delivery-address-page.html',
  styleUrl: './delivery-address-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryAddressPage implements OnInit {
  private readonly chosenPlace = inject(ChosenPlace);
  private readonly googlePlaceService = inject(GooglePlaceService);
  private readonly loadingService = inject(LoadingService);
  private readonly locationEventService = inject(LocationEventService);
  protected readonly icons = {
    bookmarkOutline,
    chevronForward,
    closeOutline,
    locateOutline,
    locationOutline,
    timeOutline,
  };
  private readonly back = wayBack('/');
  private readonly stepBack = stepsBack();
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly userAddressService = inject(UserAddressService);
  private readonly userService = inject(UserService);

  private readonly route = inject(ActivatedRoute).snapshot.paramMap;
  protected readonly type = this.route.get('type') ?? 'delivery';
  /** False for the editor of saved addresses, which needn't offer them. */
  protected readonly hasSaved = this.route.get('from') !== 'my-address';
  private readonly mapPath = `/delivery-location${inject(Shell).isNative ? '-native' : ''}/${this.type}`;

  private locale = 'en';
  private orderShip: OrderShip = {};

  protected readonly searchText = signal('');
  protected readonly cachedSearchText = signal('');
  protected readonly placeAddresses = signal<PlaceAddress[]>([]);
  private readonly search = new Newest();
  private asked = '';

  protected readonly latestAddresses = signal<OrderShip[]>([]);
  protected readonly userAddresses = pagedList((page) =>
    this.userAddressService.getAll({ page: String(page), page_size: '5', type: 'all' }),
  );
  /**
   * What stands below the saved addresses waits for them, or it would move away under a finger; but not for long on a
   * bad line.
   */
  private readonly isPatient = signal(this.hasSaved);
  protected readonly waitsForSaved = computed(() => this.isPatient() && this.userAddresses.waiting());
  private readonly groups = inject(HomeService).serviceAreas;
  protected readonly areas = computed(() =>
    this.type === 'delivery' ? this.groups().flatMap(({ children = [] }) => children) : [],
  );
  protected readonly isMoving = justMoved(() => {
    const places = [...this.userAddresses.rows(), ...this.latestAddresses(), ...this.areas()];
    return this.waitsForSaved() ? [] : places.map(({ id }) => id);
  });

  constructor() {
    followSavedAddresses(this.userAddresses);
    inject(DestroyRef).onDestroy(() => this.search.cancel());
    setTimeout(() => this.isPatient.set(false), 1000);
  }

  async ngOnInit(): Promise<void> {
    this.latestAddresses.set(await this.userService.getLatestAddresses());
    this.orderShip = (await this.userService.getOrderShip()) ?? {};
    this.locale = await this.userService.getLocale();
  }

  /** Also on the way back from the sign-in. */
  async ionViewWillEnter(): Promise<void> {
    if (!this.hasSaved || !this.userAddresses.waiting()) return;
    if ((await this.userService.getCurrentUser())?.id) void this.userAddresses.refresh();
    // Visitors have none to wait for.
    else this.isPatient.set(false);
  }

  protected enter(event: Event): void {
    if (!isWritten(event)) return;
    (event.target as HTMLElement).blur();
    this.getPlaceAddresses();
  }

  protected getPlaceAddresses(): void {
    const text = this.searchText();
    if (!text || text === this.asked) return;
    this.asked = text;
    const { lat, lng } = this.orderShip;
    const near: Params = lat && lng ? { lat: String(lat), lng: String(lng) } : {};
    const overlay = this.loadingService.presentCleanLoading();
    this.search
      .run(this.googlePlaceService.getPlaceAddresses({ search_text: text, ...near }))
      .pipe(finalize(() => void overlay.then((shown) => shown.dismiss())))
      .subscribe({
        next: (places) => {
          this.placeAddresses.set(places);
          this.cachedSearchText.set(text);
        },
        error: (reason) => {
          this.asked = this.cachedSearchText();
          void this.toastService.warningMiddleToast(reason === noAnswer ? noAnswer : '관련 주소를 찾을 수 없습니다');
        },
      });
  }

  protected choosePlace({ lat, lng, description, main_text }: PlaceAddress): void {
    this.gotoMap({ lat, lng, address: description, short_address: main_text });
  }

  protected chooseSaved({ lat, lng, address, short_address, address_detail }: UserAddress): void {
    void this.finish({ lat: Number(lat), lng: Number(lng), address, short_address, address_detail });
  }

  protected chooseLatest(place: OrderShip): void {
    if (place.address_detail) void this.finish(place);
    else this.gotoMap(place);
  }

  protected async chooseArea(area: ServiceArea): Promise<void> {
    await this.locationEventService.publishAddressSelected(placeOf(area), true, false);
    await this.back();
  }

  /** Without a place the map starts at the phone's position. */
  protected gotoMap(place?: OrderShip): void {
    this.chosenPlace.leaveSearch = this.stepBack;
    const kind = this.type === 'location' ? 'here' : 'delivery';
    void this.router.navigate([this.mapPath], {
      queryParams: {
        ...(place && {
          selectedLat: place.lat,
          selectedLng: place.lng,
          selectedAddress: place.address,
          selectedShortAddress: place.short_address,
          isAddressDetailFocus: true,
        }),
        iconFileName: `${kind}-${markerLanguage(this.locale)}.png`,
      },
    });
  }

  protected async removeLatest(place: OrderShip): Promise<void> {
    await this.userService.deleteLatestAddress(place);
    this.latestAddresses.set(await this.userService.getLatestAddresses());
  }

  /** The page sends visitors to the sign-in first. */
  protected gotoMyAddresses(): void {
    void this.router.navigateByUrl('/my-addresses');
  }

  private async finish(place: OrderShip): Promise<void> {
    await this.chosenPlace.publish(this.type, place, true);
    await this.back();
  }
}
