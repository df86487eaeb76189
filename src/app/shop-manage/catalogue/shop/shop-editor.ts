import { Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl } from '@angular/forms';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { finalize, from, map, of, switchMap, tap } from 'rxjs';

import { LocationEventService } from '@/core/events/location-event-service';
import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ShopService } from '@/core/market/shop-service';
import { Shop } from '@/core/records/shop';
import { OrderShip } from '@/core/records/user';
import { Auth } from '@/core/user/auth';
import { ServiceAreaService } from '@/location/service-area-service';
import { FormErrorToast } from '@/shared/forms/form-error-toast';
import { Newest } from '@/shared/once/newest';
import { UploadFile, isUploading, shownFiles } from '@/shared/upload/upload-file';

import { refuse, refusedFinder } from '../fields/editor-field';
import { editedRecord } from '../records/edited-record';
import { findSent } from '../records/record-saving';
import { nameIn } from '../translations/in-language';
import { ShopBuildForm, ShopForm, WeekType } from './shop-build-form';
import { Place, Segment, ShopField, places, shopChecks } from './shop-checks';
import { ShopLists } from './shop-lists';

const noBreak = new Date(2020, 0, 1).toISOString();

/** The shop that is being edited: its form, what its choices bring about, and how it is saved. */
@Injectable()
export class ShopEditor {
  private readonly alertService = inject(AlertService);
  private readonly formErrorToast = inject(FormErrorToast);
  private readonly lists = inject(ShopLists);
  private readonly router = inject(Router);
  private readonly serviceAreaService = inject(ServiceAreaService);
  private readonly shopBuildForm = inject(ShopBuildForm);
  private readonly shopEventService = inject(ShopEventService);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);

  private readonly askedManager = inject(Auth).isManager();
  private manages = false;
  readonly page = editedRecord<Shop | Partial<Shop>, ShopForm['value']>(
    // Waits for the role, which decides what can be changed of a stored shop.
    (id) =>
      id === 'new'
        ? of({})
        : from(this.askedManager).pipe(
            tap((manages) => (this.manages = manages)),
            switchMap(() => this.shopService.getById(id)),
            tap((shop) => this.loadLists(shop)),
          ),
    (shop) => this.show(shop),
    () => this.shopForm()!.value,
  );
  readonly id = this.page.id;
  readonly isNew = this.page.isNew;
  readonly isManager = this.page.isManager;

  readonly shop = computed(() => (this.isNew ? undefined : this.page.state.value()));
  private readonly language = inject(TranslateService).getCurrentLang();
  readonly title = computed(() => (this.isNew ? '내상점등록하기' : nameIn(this.language, this.shop())));
  readonly shopForm = signal<ShopForm | undefined>(undefined);
  /** What the form holds now, for whatever follows from it. */
  readonly value = signal<ReturnType<ShopForm['getRawValue']> | undefined>(undefined);
  readonly fileList = signal<UploadFile[]>([]);
  readonly isUploading = isUploading(this.fileList);
  readonly isBreakTime = new FormControl(false, { nonNullable: true });
  private breakBefore: Partial<ShopForm['value']> = {};

  readonly shopSegmentId = signal<Segment>(this.isNew ? 'base' : 'sale');
  readonly saleSegmentId = signal('base');
  /** Segments with a field that kept the shop from being saved. */
  readonly refusedSegments = signal<ReadonlySet<Segment>>(new Set());

  readonly loadingLocation = signal(false);
  /** The operator has taken the shop out of its owner's hands. */
  readonly isLocked = computed(() => !this.isManager() && !!this.shop()?.disabled_modify);

  private readonly showRefused = refusedFinder();
  private isChoosingPlace = false;
  private readonly newestArea = new Newest();

  constructor() {
    inject(LocationEventService)
      .getAddressSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.takePlace(place));
  }

  open(): Promise<void> {
    this.lists.load();
    return this.page.load();
  }

  /** Also brings what the selects lacked. A new shop isn't stored, and keeps what was typed. */
  async refresh(): Promise<void> {
    this.lists.load();
    if (!this.isNew) await this.page.state.refresh();
  }

  private loadLists({ city, industry }: Shop): void {
    this.lists.loadProducts(this.id);
    this.lists.loadCategories(city ?? '');
    this.lists.loadTrxOptions(industry ?? '');
  }

  private show(shop: Partial<Shop>): void {
    this.refusedSegments.set(new Set());
    this.breakBefore = {};
    if (this.isNew) {
      const form = this.shopBuildForm.buildShopNewForm();
      // Shows at once which fields are missing.
      form.markAllAsTouched();
      return this.use(form);
    }
    const form = this.formOf(shop);
    this.isBreakTime.reset(form.value.break_time_start_static !== form.value.break_time_end_static);
    if (!this.manages && shop.disabled_modify) for (const control of [form, this.isBreakTime]) control.disable();
    this.fileList.update((before) => shownFiles(shop.files, before));
    this.use(form);
  }

  private formOf = (shop: Shop) => this.shopBuildForm.buildShopEditForm(shop, this.manages);

  private use(form: ShopForm): void {
    const tell = () => this.value.set(form.getRawValue());
    form.valueChanges.subscribe(tell);
    tell();
    this.shopForm.set(form);
  }

  /** A city brings its country, clock, telephone code and money along, and has categories of its own. */
  changeCity(): void {
    const form = this.shopForm()!;
    const code = form.value.city ?? '';
    const city = this.lists.cities().find((area) => area.code === code);
    if (city) {
      const country = this.lists.countries().find(({ id }) => id === city.parent_id);
      const { timezone, calling_code, currency } = city;
      form.patchValue({ timezone, calling_code, currency, ...(country && { country: country.code }) });
    }
    form.patchValue({ shop_category_id: '', street: '' });
  }

  onIndustry(industry: string): void {
    this.shopForm()!.patchValue({ is_delivery: false, can_reservation: false, can_packing: false });
    this.lists.loadTrxOptions(industry);
  }

  changeLocation(): void {
    this.isChoosingPlace = true;
    void this.router.navigateByUrl('/delivery-address/location');
  }

  /** Ends the choice also when people return without an address. */
  endPlaceChoice(): void {
    this.isChoosingPlace = false;
  }

  /** Addresses that were chosen for other screens don't move the shop. */
  private takePlace({ lat, lng, address, address_detail }: OrderShip): void {
    if (!this.isChoosingPlace) return;
    this.isChoosingPlace = false;
    const form = this.shopForm()!;
    form.patchValue({ lat, lng, address: address_detail ? `${address_detail}, ${address}` : address });
    form.markAsDirty();

    this.loadingLocation.set(true);
    this.newestArea
      .run(this.serviceAreaService.getByLocation(String(lat), String(lng)))
      .pipe(finalize(() => this.loadingLocation.set(false)))
      .subscribe({
        next: ({ timezone, city, country, calling_code, currency }) => {
          // Outside the served areas there is no city.
          if (city) form.patchValue({ timezone, city, country, calling_code, currency });
        },
        error: () => {},
      });
  }

  addSaleTimeWeek(type: WeekType): void {
    const form = this.shopForm()!;
    form.controls[`${type}_time_weeks`].push(this.shopBuildForm.buildShopSaleWeekNewForm(type));
    form.markAsDirty();
  }

  removeSaleTimeWeek(type: WeekType, index: number): void {
    const form = this.shopForm()!;
    form.controls[`${type}_time_weeks`].removeAt(index);
    form.markAsDirty();
  }

  /** Equal start and end mean no break. Switching it on again brings its hours back. */
  changeBreakTime(): void {
    const form = this.shopForm()!;
    if (this.isBreakTime.value) return form.patchValue(this.breakBefore);
    const { break_time_start_static, break_time_end_static } = form.value;
    if (break_time_start_static === break_time_end_static) return;
    this.breakBefore = { break_time_start_static, break_time_end_static };
    form.patchValue({ break_time_start_static: noBreak, break_time_end_static: noBreak });
  }

  saveConfirm(): void {
    void this.alertService.confirm('저장하시겠습니까?', () => void this.save());
  }

  async save(): Promise<void> {
    const form = this.shopForm()!;
    // What was refused last time may have been mended by another field.
    for (const control of Object.values(form.controls) as AbstractControl[]) control.updateValueAndValidity();
    this.refusedSegments.set(new Set());
    if (!this.valid() || !this.isComplete(form)) {
      void this.soundService.playError();
      return;
    }
    await (this.isNew ? this.add(form) : this.update(form));
  }

  /** Checks the rules for the whole shop. */
  valid(): boolean {
    const form = this.shopForm()!;
    // A locked field isn't sent, so it can't be wrong.
    const failed = shopChecks.find(({ field, fails }) => form.controls[field]!.enabled && fails(form));
    if (!failed) return true;
    void this.toastService.warningMiddleToast(failed.text);
    const control = form.controls[failed.field]!;
    // A broken rule has its own message.
    refuse(control, control.valid ? failed.text : '');
    this.lead([failed.field], failed.opens);
    return false;
  }

  /** Checks the rules of each field. */
  private isComplete(form: ShopForm): boolean {
    form.markAllAsTouched();
    form.markAllAsDirty();
    if (!form.invalid) return true;
    this.formErrorToast.toastFirstError(form);
    const wrong = (Object.entries(form.controls) as [ShopField, AbstractControl][])
      .filter(([, control]) => control.invalid)
      .map(([field]) => field);
    this.lead(wrong, places[wrong.find((field) => places[field])!]);
    return false;
  }

  private lead(wrong: ShopField[], place?: Place): void {
    this.refusedSegments.set(new Set(wrong.flatMap((field) => places[field]?.segment ?? [])));
    if (place) {
      this.shopSegmentId.set(place.segment);
      if (place.part) this.saleSegmentId.set(place.part);
    }
    this.showRefused();
  }

  /** Sends a copy, as `transForm` would change the form's lists. */
  private bodyOf = (shop: ShopForm['value']) => this.shopService.transForm(structuredClone(shop));

  private update(form: ShopForm): Promise<void> {
    return this.page.update({
      form,
      theirs: () => this.shopService.getById(this.id).pipe(map((shop) => this.formOf(shop).value)),
      write: (shop) => this.shopService.update({ ...this.bodyOf(shop), id: this.id }),
      done: (shop) => {
        this.page.showStored(shop);
        void this.toastService.successTopToast('수정되었습니다');
        this.shopEventService.publishShopUpdated(shop);
      },
    });
  }

  private add(form: ShopForm): Promise<void> {
    const { name, address, translations } = form.getRawValue();
    const names = [name, nameIn(this.language, { translations })];
    return this.page.send(
      () => this.shopService.add(this.bodyOf(form.value)),
      async (shop) => {
        this.shopEventService.publishShopAdded(shop);
        void this.toastService.successTopToast('업소가 등록되었습니다. 계속해서 나머지 정보를 입력해주세요');
        await this.page.goOn(`/shop-manage/shops/${shop.id}`);
      },
      {
        form,
        update: (id) => this.shopService.update({ ...this.bodyOf(form.value), id }),
        find: () =>
          findSent(
            this.shopService
              .getAll({ search_text: name!, page: '1', sort_key: 'updated_at', sort_direction: 'desc' })
              .pipe(map(({ data }) => data)),
            names,
            this.shopService.getById,
            { name, address },
          ),
      },
    );
  }
}
