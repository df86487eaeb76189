import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  OnInit,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { checkmarkOutline, closeOutline, copyOutline, locateOutline, pencilOutline } from 'ionicons/icons';
import { EMPTY, Observable, catchError, switchMap, throwError, timeout, timer } from 'rxjs';

import { environment } from '@/core/environment';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService, longestCover } from '@/core/feedback/loading-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { noAnswer } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';
import type { MapCamera, MapMarker, MapPoint } from '@/platform/map-view';
import { Shell } from '@/platform/shell';
import { AppMap } from '@/shared/map/map';
import { fileMarker, meMarker } from '@/shared/map/marker-pictures';
import { busy } from '@/shared/once/busy';
import { keep, kept } from '@/shared/once/kept';
import { Newest } from '@/shared/once/newest';
import { leaving } from '@/shared/once/way-back';
import { CopyService } from '@/shared/outside/copy-service';
import { PageHeader } from '@/shared/page/page-header';

import { ChosenPlace } from './chosen-place';
import { GeocodeService } from './geocode-service';
import { LocationService, PositionAddress } from './location-service';
import { pointOf } from './place-address';

/** Farther than this, in metres, a typed address is doubted. */
const farOff = 1000;

interface Picked {
  /** Missing while the map is dragged to another place. */
  point?: MapPoint;
  address: string;
  shortAddress: string;
}

/**
 * Fixes a position on a map and names it. In a browser a click chooses; on the device the map is dragged
 * under a pin. With the type "view" it only shows.
 */
@Component({
  selector: 'app-delivery-location',
  imports: [AppMap, Icon, IonContent, IonFooter, IonProgressBar, IonSpinner, PageHeader, TranslatePipe],
  templateUrl: './map-picker.html',
  styleUrl: './map-picker.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MapPicker implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly chosenPlace = inject(ChosenPlace);
  private readonly copyService = inject(CopyService);
  private readonly failures = inject(Failures);
  private readonly geocodeService = inject(GeocodeService);
  private readonly loadingService = inject(LoadingService);
  private readonly locationService = inject(LocationService);
  private readonly navigation = inject(NavController);
  private readonly outlet = inject(IonRouterOutlet);
  private readonly page = inject(DestroyRef);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly userService = inject(UserService);
  protected readonly icons = { checkmarkOutline, closeOutline, copyOutline, locateOutline, pencilOutline };

  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly query = this.route.queryParamMap;
  protected readonly type = this.route.paramMap.get('type') ?? 'delivery';
  protected readonly isView = this.type === 'view';
  protected readonly isDragged = this.route.data['isDragged'] === true;
  private readonly windowName = this.query.get('windowName') || '여기';

  protected readonly picked = signal(
    kept<Picked>('picked') ?? {
      point: pointOf({ lat: this.query.get('selectedLat'), lng: this.query.get('selectedLng') }),
      address: this.query.get('selectedAddress') ?? '',
      shortAddress: this.query.get('selectedShortAddress') ?? '',
    },
  );
  private readonly start = this.picked().point;
  protected readonly addressDetail = signal('');
  protected readonly isSelected = signal(false);
  protected readonly isAddressEdit = signal(false);
  protected readonly addressModel = signal('');

  private readonly lookup = new Newest();
  /** What the newest lookup is for: where the person is, or the address of a chosen point. */
  private readonly isForMe = signal(false);
  private readonly isMoving = signal(false);
  protected readonly locationLoading = computed(() => this.lookup.loading() && this.isForMe());
  protected readonly loading = computed(() => this.isMoving() || (this.lookup.loading() && !this.isForMe()));
  /** Stands where no address is. */
  protected readonly stage = computed(() => {
    if (this.isMoving()) return '위치 이동중';
    return this.lookup.loading() ? '주소 찾는중' : '위치를 선택해주세요';
  });
  protected readonly checking = busy();
  private readonly leaving = busy();

  protected readonly camera = signal<MapCamera>({
    ...(this.start ?? { lat: environment.defaultLat, lng: environment.defaultLng }),
    zoom: 14,
  });
  /** Where the marker stays while the map moves under the pin. */
  private readonly marked = signal(this.start);
  private readonly me = signal<MapPoint | undefined>(undefined);
  /** A place that is only shown can't be dragged out of sight until the user's own position is on the map, too. */
  protected readonly canDrag = computed(() => !this.isDragged || !this.isView || !this.start || !!this.me());
  protected readonly opened = signal<string | number | undefined>(
    this.query.get('isOpen') === 'true' && this.type !== 'location' ? 'place' : undefined,
  );
  protected readonly markers = computed((): MapMarker[] => {
    const [marked, me] = [this.marked(), this.me()];
    const info = [this.translate.instant(this.windowName) as string];
    return [
      ...(me ? [{ ...me, ...meMarker, id: 'me', info: [this.translate.instant('여기') as string] }] : []),
      ...(marked
        ? [{ ...marked, ...fileMarker(this.query.get('iconFileName') || 'here.png'), id: 'place', info }]
        : []),
    ];
  });

  private readonly detailField = viewChild<ElementRef<HTMLInputElement>>('detail');

  constructor() {
    const isLeft = leaving();
    // The browser's question for the position may stay open: whoever has left hears no more of it.
    this.page.onDestroy(() => this.lookup.cancel());
    // People look up the flat's number in another app.
    effect(() => {
      const picked = this.picked();
      if (picked.address && !this.isView && !isLeft()) keep('picked', picked);
    });
  }

  async ngOnInit(): Promise<void> {
    if (this.query.get('isAddressDetailFocus') === 'true' && !this.isView) this.openDetail(300);
    if (this.start) return;
    this.findMe(true);
    const home = await this.userService.getOrderShip();
    // Shows the delivery address until the position is found.
    if (home?.lat && home.lng && !this.marked()) {
      this.camera.set({ lat: Number(home.lat), lng: Number(home.lng), zoom: 14 });
    }
  }

  protected choose(point: MapPoint): void {
    if (this.isView || this.isDragged) return;
    this.find(point, '현재 위치를 찾을 수 없습니다. 주소를 검색하거나 지도에서 바로 클릭해주세요');
  }

  protected drag(): void {
    if (!this.isDragged || this.isView) return;
    this.lookup.cancel();
    this.isMoving.set(true);
    this.picked.set({ point: undefined, address: '', shortAddress: '' });
  }

  protected drop(center: MapPoint): void {
    if (!this.isMoving()) return;
    this.isMoving.set(false);
    this.find(center, '주소를 찾을수 없습니다. 주소를 검색하거나 다른 위치로 이동 해주세요');
  }

  protected findMe(isStart = false): void {
    this.isForMe.set(!isStart || !this.isDragged);
    // The map is drawn first: asking for the position holds some phones up.
    const found = timer(500).pipe(
      switchMap(() => this.locationService.getPositionAndAddress(true)),
      timeout(longestCover),
    );
    this.lookup.run(found).subscribe({
      next: (place) => {
        // When a place is only shown, it stays, and the user's position shows beside it.
        const isKept = this.isView && !!this.marked();
        if (isKept || (this.isDragged && !isStart)) this.me.set({ lat: place.lat, lng: place.lng });
        if (!isKept) this.take(place);
        if (this.isDragged) this.closeFields();
        this.camera.set({ lat: place.lat, lng: place.lng, time: isStart ? undefined : 500 });
        if (!isKept && !place.address) this.explainMissingPosition(isStart);
      },
      error: (reason: unknown) => this.explainMissingPosition(isStart, reason),
    });
  }

  protected openDetail(wait = this.isDragged ? 300 : 150): void {
    this.isSelected.set(true);
    setTimeout(() => this.detailField()?.nativeElement.focus(), wait);
  }

  protected editAddress(): void {
    this.addressModel.set(this.picked().address);
    this.isAddressEdit.set(true);
  }

  /** A typed address stands for the chosen point as long as it isn't somewhere else. */
  protected async saveAddress(): Promise<void> {
    const typed = this.addressModel();
    const { point, address } = this.picked();
    if (typed === address || !point) {
      this.isAddressEdit.set(false);
      return;
    }
    const search = this.geocodeService.geocodeAddress(typed).pipe(
      takeUntilDestroyed(this.page),
      catchError((reason: unknown) => {
        if (reason === noAnswer || this.failures.isTold(reason)) return throwError(() => reason);
        void this.toastService.warningTopToast('입력하신 주소의 위치를 찾을 수 없습니다. 주소를 다시 확인해 주세요');
        return EMPTY;
      }),
    );
    const found = await this.checking.run(() => search).catch(() => undefined);
    // Another point was chosen meanwhile, the editor closed, or the page left.
    if (!found || this.checking.isLeft() || this.picked().point !== point || !this.isAddressEdit()) return;
    const keep = () => {
      this.picked.update((picked) => ({ ...picked, address: typed }));
      this.isAddressEdit.set(false);
    };
    if (this.locationService.distanceFromLatLng(point, found, 'M') <= farOff) return keep();
    await this.alertService.confirm(
      '수정하신 주소대로 주문하시겠습니까?',
      keep,
      '알고 계신 주소와 실제 지도상의 거리가 너무 멉니다. 위치가 정확하지 않을 경우 배달이 힘들어 질수 있습니다',
      '확인',
      '취소|단추',
      () => this.addressModel.set(address),
    );
  }

  protected copy(): void {
    const detail = this.addressDetail();
    void this.copyService.copyText(`${detail && `${detail}, `}${this.picked().address}`, '주소가');
  }

  protected confirm(): Promise<void> {
    const { point, address, shortAddress } = this.picked();
    if (!point || !address) {
      void this.toastService.dangerTopToast('배달 위치를 설정 해주세요');
      void this.soundService.playError();
      return Promise.resolve();
    }
    const place = { ...point, address, short_address: shortAddress, address_detail: this.addressDetail() };
    return this.leaving.run(async () => {
      await this.chosenPlace.publish(this.type, place, this.type === 'delivery');
      if (this.leaving.isLeft()) return;
      void this.loadingService.presentCleanLoading(1000);
      // Two pages back: the address search lies below this page, and below that the one that needs the address.
      if (!this.chosenPlace.leaveSearch() && !(await this.outlet.pop(2))) await this.navigation.navigateBack('/');
    });
  }

  private find(point: MapPoint, complaint: string): void {
    this.isForMe.set(false);
    const named: Observable<PositionAddress> = this.geocodeService
      .geocodeLatLng(point)
      .pipe(switchMap(({ address, short_address }) => [{ ...point, address, short_address }]));
    this.lookup.run(named).subscribe({
      next: (place) => {
        this.take(place);
        this.closeFields();
      },
      error: (reason: unknown) => {
        if (!this.failures.isTold(reason)) void this.toastService.dangerTopToast(complaint);
      },
    });
  }

  private take({ lat, lng, address, short_address }: PositionAddress): void {
    this.picked.set({ point: { lat, lng }, address, shortAddress: short_address });
    this.marked.set({ lat, lng });
  }

  /** Empties the fields, which belong to the place before. */
  private closeFields(): void {
    this.isSelected.set(false);
    this.addressDetail.set('');
    this.isAddressEdit.set(false);
  }

  private explainMissingPosition(isStart: boolean, reason?: unknown): void {
    if (isStart && this.isDragged && this.shell.isNative && this.shell.isIos) {
      void this.locationService.locationSettingConfirm();
      return;
    }
    if (this.failures.isTold(reason)) return;
    void this.toastService.warningTopToast('현재 위치를 찾을 수 없습니다. 주소를 검색하거나 다른 위치로 이동해주세요');
  }
}
