import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnInit,
  computed,
  effect,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { addOutline } from 'ionicons/icons';
import { catchError, from, map, of, switchMap, timeout } from 'rxjs';

import { environment } from '@/core/environment';
import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { quietly } from '@/core/http/api';
import { Icon } from '@/core/icon';
import { CodeGroupService } from '@/core/market/code-group-service';
import { ShopService } from '@/core/market/shop-service';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { AgencyArea, AreaPoint, ShopArea, ShopAreaOption } from '@/core/records/shop-area';
import { Auth } from '@/core/user/auth';
import { MapCamera, MapMarker } from '@/platform/map-view';
import { Shell } from '@/platform/shell';
import { Form } from '@/shared/forms/form';
import { ListState } from '@/shared/lists/list-state';
import { portions } from '@/shared/lists/portions';
import { AppMap } from '@/shared/map/map';
import { isSame, merge } from '@/shared/once/merge';
import { Newest } from '@/shared/once/newest';
import { pagedList } from '@/shared/once/paged-list';
import { leaving } from '@/shared/once/way-back';
import { OfficeHeader } from '@/shared/page/office-header';

import { Choice } from '../fields/choice';
import { SelectField } from '../fields/select-field';
import { recordSaving } from '../records/record-saving';
import { AgencyAreaService } from './agency-area-service';
import { AreaCard } from './area-card';
import { EditedArea, drawn, editedArea, isChosen, stored } from './edited-area';
import { ShopAreaOptionService } from './shop-area-option-service';
import { ShopAreaService } from './shop-area-service';

const fields = 'id,name,radius,lat,lng,is_order,currency';
const zoom = 12;

/** Where a shop delivers: its areas on a map, and what it asks in each. */
@Component({
  selector: 'app-shop-sale-areas',
  imports: [AppMap, AreaCard, Icon, IonContent, IonProgressBar, ListState, OfficeHeader, SelectField, TranslatePipe],
  templateUrl: './sale-areas-page.html',
  styleUrl: './sale-areas-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SaleAreasPage implements OnInit {
  private readonly agencyAreaService = inject(AgencyAreaService);
  private readonly alertService = inject(AlertService);
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly forms = inject(Form);
  private readonly isLeft = leaving();
  private readonly isNative = inject(Shell).isNative;
  private readonly router = inject(Router);
  private readonly shopAreaOptionService = inject(ShopAreaOptionService);
  private readonly shopAreaService = inject(ShopAreaService);
  private readonly shopService = inject(ShopService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = addOutline;
  private readonly mapBox = viewChild.required<ElementRef<HTMLElement>>('mapBox');

  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  protected readonly selectedShopId = new FormControl<Id>(
    inject(ActivatedRoute).snapshot.queryParamMap.get('selectedShopId') ?? '',
    { nonNullable: true },
  );
  private readonly myshops = signal<Partial<Shop>[]>([]);
  /** The shop in the address: for a manager it may be somebody else's. */
  private readonly preselected = signal<Partial<Shop> | undefined>(undefined);
  protected readonly shops = computed(() => {
    const [mine, other] = [this.myshops(), this.preselected()];
    return other && !mine.some(({ id }) => sameId(id, other.id)) ? [...mine, other] : mine;
  });
  protected readonly shopChoices = computed(() =>
    this.shops().map(({ id, name }): Choice => ({ value: id!, text: name })),
  );
  protected readonly selectedShop = signal<Partial<Shop> | undefined>(undefined);

  protected readonly areas = pagedList<EditedArea>(
    () =>
      this.shopAreaService.getShopAreasByShopId(this.selectedShop()!.id!).pipe(
        map((areas) => ({
          data: areas.map((area) => editedArea(this.forms.shopAreaEditForm(area))),
          total: areas.length,
        })),
      ),
    { key: ({ key }) => key },
  );
  /** Each is a whole form: twenty at once would stop a phone. */
  protected readonly cards = portions(() => this.areas.rows(), 4);
  protected readonly shopAreaOptions = signal<ShopAreaOption[]>([]);
  protected readonly agencyAreaOptions = signal<AgencyArea[]>([]);
  protected readonly deliveryTypeOptions = signal<CodeGroupOption[]>([
    { value: 'app', label: '앱' },
    { value: 'etc', label: '채팅협의' },
  ]);
  private readonly templates = new Newest();
  private readonly agencyAreas = new Newest();
  private readonly shopsLoading = new Newest();
  protected readonly loading = computed(() => this.shopsLoading.loading() || this.areas.loading());
  private readonly saving = recordSaving();
  protected readonly submitting = this.saving.submitting;

  protected readonly center = signal<MapCamera>({ lat: environment.defaultLat, lng: environment.defaultLng, zoom });
  protected readonly selectedAreaId = signal<Id | undefined>(undefined);
  protected readonly isChosen = isChosen;
  protected readonly polygons = computed(() =>
    this.areas.rows().flatMap((area) => drawn(area, this.selectedAreaId(), this.isNative)),
  );
  protected readonly markers = computed((): MapMarker[] => {
    const { lat, lng, name, is_order } = this.selectedShop() ?? {};
    if (!lat || !lng) return [];
    const look = this.isNative
      ? { picture: './assets/images/maps/shop-en.png', width: 65, height: 34 }
      : { picture: `assets/images/maps/marker-${is_order ? 'success' : 'master'}.svg` };
    return [{ id: 'shop', lat: Number(lat), lng: Number(lng), info: [{ strong: name ?? '' }], ...look }];
  });

  constructor() {
    holdsUnsavedWork(() => this.areas.rows().some(({ changed }) => changed()));
    // Without waiting for somebody to scroll: a new area comes last, and has to be there at once.
    effect(() => {
      if (this.cards.rows().length < this.areas.rows().length) setTimeout(() => this.cards.next());
    });
  }

  ngOnInit(): void {
    const preselected = this.selectedShopId.value;
    // Either answer may bring the chosen shop, and the other one may fail.
    const show = () => this.changeShop(this.selectedShopId.value);
    this.shopsLoading.run(this.shopService.getMyshops({ fields })).subscribe({
      next: (shops) => {
        this.myshops.set(shops);
        show();
      },
      error: () => {},
    });
    this.codeGroupService
      .getDeliveryTypes({ shop_id: preselected })
      .subscribe({ next: (types) => this.deliveryTypeOptions.set(types), error: () => {} });
    if (!preselected) return;
    this.shopService.getFieldShop(preselected, fields).subscribe({
      next: (shop) => {
        this.preselected.set(shop);
        show();
      },
      error: () => {},
    });
  }

  protected changeShop(id: Id): void {
    const shop = this.shops().find((one) => sameId(one.id, id));
    if (!shop || sameId(id, this.selectedShop()?.id)) return;
    // The shop in the address may arrive after people have gone back.
    if (!this.isLeft()) {
      void this.router.navigate(['/shop-manage/shop-sale-areas'], {
        queryParams: { selectedShopId: id },
        replaceUrl: true,
      });
    }
    this.selectedShop.set(shop);
    this.selectedAreaId.set(undefined);
    this.show(shop);
    // Drops the areas of the shop before.
    void this.areas.restart();
    this.shopAreaOptions.set([]);
    this.agencyAreaOptions.set([]);
    this.templates
      .run(this.shopAreaOptionService.getAll({ shop_id: id }))
      .subscribe({ next: (options) => this.shopAreaOptions.set(options), error: () => {} });
    this.agencyAreas
      .run(this.agencyAreaService.getShopAgencyArea(id))
      .subscribe({ next: ({ agency_areas }) => this.agencyAreaOptions.set(agency_areas), error: () => {} });
  }

  protected show({ lat, lng }: Partial<AreaPoint>): void {
    this.center.set({ lat: Number(lat), lng: Number(lng), zoom });
  }

  protected choose(area: EditedArea): void {
    const { id, path_array } = area.now();
    if (isChosen(area.now(), this.selectedAreaId())) {
      this.selectedAreaId.set(undefined);
      if (this.isNative) this.show(this.selectedShop()!);
      return;
    }
    this.selectedAreaId.set(id ?? '');
    if (path_array?.length) this.show(path_array[0]);
    // On a phone the map lies above the areas.
    this.mapBox().nativeElement.scrollIntoView({ block: 'nearest', behavior: 'smooth' });
  }

  protected addShopArea(): void {
    const { id, lat, lng } = this.selectedShop()!;
    const form = this.forms.shopAreaNewForm();
    form.patchValue({ shop_id: id, lat: Number(lat), lng: Number(lng), name: 'New' });
    this.areas.rows.update((areas) => [...areas, editedArea(form)]);
    this.show(this.selectedShop()!);
  }

  protected save(area: EditedArea): void {
    void this.alertService.confirm(
      '저장하시겠습니까?',
      () => void this.store(area),
      '신규 지역을 추가하거나 채팅 협의로 저장할 시 승인이 필요할 수 있습니다',
    );
  }

  private store({ form, now, stored: before }: EditedArea): Promise<void> {
    const mine = now();
    const { id, shop_id, name } = mine;
    const areas = (how = {}) => this.shopAreaService.getShopAreasByShopId(shop_id!, {}, how);
    const storedAs = (area: ShopArea) =>
      map((all: ShopArea[]) => this.valueOf(all.find((one) => sameId(one.id, area.id))) ?? area);
    // The backend fills in what was left open. Unread, that would later pass for somebody else's change. The area is
    // stored by then: nobody waits long for this, or hears that it failed.
    const filled = (area: ShopArea) =>
      areas(quietly()).pipe(
        timeout(5000),
        storedAs(area),
        catchError(() => of(area)),
      );
    const done = (area: ShopArea) => {
      form.patchValue(merge(mine, now(), area));
      before.set(area);
      void this.toastService.successTopToast('저장되었습니다');
    };
    const update = (area: ShopArea) =>
      this.shopAreaService
        .update(area.id!, stored(area))
        .pipe(switchMap(({ is_approve }) => filled({ ...area, is_approve })));
    const theirs = () => areas().pipe(storedAs(mine));
    if (id) return this.saving.update({ form, before: before(), mine, theirs, write: update, done });
    const isKnown = (area: ShopArea) => this.areas.rows().some((one) => sameId(one.now().id, area.id));
    return this.saving.send(
      () => this.shopAreaService.add(stored(mine)).pipe(switchMap(({ id }) => filled({ ...mine, id }))),
      done,
      {
        form,
        update: (id) => update({ ...mine, id }),
        find: () => areas().pipe(map((all) => all.find((one) => isSame(one, { name }) && !isKnown(one)))),
      },
    );
  }

  private valueOf = (area?: ShopArea) => area && (this.forms.shopAreaEditForm(area).getRawValue() as ShopArea);

  protected delete(area: EditedArea): void {
    void this.alertService.confirm('삭제하시겠습니까?', () => {
      const { id } = area.now();
      const remove = () => this.areas.remove((one) => one === area);
      if (!id) return remove();
      void this.saving.send(
        () => this.shopAreaService.delete(id),
        () => {
          remove();
          void this.toastService.successTopToast('삭제되었습니다');
        },
      );
    });
  }

  /** Closes the keyboard when the map is tapped. */
  protected hideKeyboard(): void {
    if (this.isNative) (document.activeElement as HTMLElement | null)?.blur();
  }
}
