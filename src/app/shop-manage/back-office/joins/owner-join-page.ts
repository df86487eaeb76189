import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map, switchMap, tap } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ServiceArea } from '@/core/records/service-area';
import { LocationService } from '@/location/location-service';
import { ServiceAreaService } from '@/location/service-area-service';
import { ListState } from '@/shared/lists/list-state';
import { isSame } from '@/shared/once/merge';
import { Newest } from '@/shared/once/newest';
import { OfficeHeader } from '@/shared/page/office-header';
import { ImageUpload } from '@/shared/upload/image-upload';
import { UploadFile, isUploading, shownFiles } from '@/shared/upload/upload-file';
import { Choice } from '@/shop-manage/catalogue/fields/choice';
import { refuse, refusedFinder, showMissing } from '@/shop-manage/catalogue/fields/editor-field';
import { FormSection } from '@/shop-manage/catalogue/fields/form-section';
import { SelectField } from '@/shop-manage/catalogue/fields/select-field';
import { SwitchField } from '@/shop-manage/catalogue/fields/switch-field';
import { TextField } from '@/shop-manage/catalogue/fields/text-field';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { Fact } from '../facts';
import { missingIn, ownerJoinForm } from './owner-join-form';
import { OwnerJoin, OwnerJoinService } from './owner-join-service';
import { PlaceField } from './place-field';

const list = '/shop-manage/owner-joins';

/** An application to open a shop: filed here by anybody, and decided by the operator's people. */
@Component({
  selector: 'app-owner-join',
  imports: [
    Fact,
    FormSection,
    ImageUpload,
    IonContent,
    IonFooter,
    ListState,
    OfficeHeader,
    PlaceField,
    SelectField,
    SwitchField,
    TextField,
    TranslatePipe,
  ],
  templateUrl: './owner-join-page.html',
  styleUrls: ['../record-page.scss', './owner-join-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnerJoinPage {
  private readonly locationService = inject(LocationService);
  private readonly ownerJoinService = inject(OwnerJoinService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  private readonly showRefused = refusedFinder();
  private readonly countries = signal<ServiceArea[]>([]);
  private readonly areas = inject(ServiceAreaService)
    .serviceAreaInfo()
    .pipe(tap(({ countries }) => this.countries.set(countries)));

  protected readonly page = editedRecord(
    // Waits for the countries, without which nobody can enter a telephone number.
    (id) => (id === 'new' ? this.areas.pipe(map(() => new OwnerJoin())) : this.ownerJoinService.getById(id)),
    (join: OwnerJoin) => this.show(join),
    () => this.edited(),
    list,
  );
  /** The stored application. */
  protected readonly ownerJoin = signal(new OwnerJoin());
  protected readonly form = signal(ownerJoinForm(new OwnerJoin()));
  protected readonly fileList = signal<UploadFile[]>([]);
  protected readonly isOpen = computed(() => this.ownerJoin().status === 'reception');
  /** Sending waits for the pictures, or they would be missing. */
  protected readonly isUploading = isUploading(this.fileList);

  protected readonly callingCodes = computed(() =>
    this.countries().map(({ name, calling_code }): Choice => ({
      value: calling_code!,
      text: `${this.translate.instant(name)} +${calling_code}`,
    })),
  );
  protected readonly messengerTypeOptions: Choice[] = [
    { value: 'kakaotalk', label: '카카오톡' },
    { value: 'line', label: '라인' },
    { value: 'zalo', label: '잘로' },
  ];
  protected readonly steps = [
    { status: 'processing', text: '처리중', color: 'tertiary' },
    { status: 'completed', text: '처리완료', color: 'success' },
    { status: 'rejected', text: '반려', color: 'danger' },
  ];

  protected readonly lookup = new Newest();
  private readonly isLost = signal(false);
  protected readonly placeHint = computed(() => {
    const text = (key: string) => this.translate.instant(key) as string;
    if (this.lookup.loading()) return `${text('현재 위치를 찾는 중입니다')}...`;
    return text(this.isLost() ? '주소를 선택해주세요' : '주소 정보가 없습니다. 주소를 선택해 주세요');
  });

  constructor() {
    void this.page.load();
    if (this.page.isNew) this.findPlace();
    else this.areas.subscribe({ error: () => {} });
  }

  protected saveConfirm(): void {
    if (!this.valid()) {
      void this.soundService.playError();
      return;
    }
    if (this.page.isNew) this.page.ask('상점가입요청서를 제출하시겠습니?', () => this.add(this.edited()));
    else this.page.ask('수정하시겠습니까?', () => this.update());
  }

  private edited = (): OwnerJoin => ({ ...this.ownerJoin(), ...this.form().getRawValue() });

  private add(join: OwnerJoin): Promise<void> {
    const sent = { ...this.form().getRawValue(), status: join.status };
    return this.page.send<unknown>(
      () => this.ownerJoinService.add(join),
      () => this.leave('등록되었습니다'),
      {
        form: this.page,
        update: (id) => this.ownerJoinService.update({ ...join, id }),
        find: () =>
          this.ownerJoinService
            .getAllMass({ page: '1', search_text: '' })
            .pipe(map(({ ownerJoins }) => ownerJoins.find((one) => isSame(one, sent)))),
      },
    );
  }

  private update(): Promise<void> {
    const stored = () => this.ownerJoinService.getById(this.page.id);
    return this.page.update({
      form: this.form(),
      theirs: stored,
      write: (join) => this.ownerJoinService.update(join).pipe(switchMap(stored)),
      done: (join) => {
        this.tell('수정되었습니다');
        this.page.showStored(join);
      },
    });
  }

  protected deleteConfirm(): void {
    this.page.ask('삭제하시겠습니까?', () =>
      this.page.send(
        () => this.ownerJoinService.delete(this.page.id),
        () => this.leave('삭제되었습니다'),
      ),
    );
  }

  protected changeStatusConfirm(status: string): void {
    this.page.ask('처리상태를 변경하시겠습니까?', () =>
      this.page.send(
        () => this.ownerJoinService.changeStatus(this.page.id, status),
        () => {
          this.tell('처리상태가 변경되었습니다');
          void this.page.load();
        },
      ),
    );
  }

  /** A new shop is probably where its owner is now, unless another address is chosen before that is known. */
  private findPlace(): void {
    this.lookup.run(this.locationService.getPositionAndAddress(true)).subscribe({
      next: ({ lat, lng, address }) => {
        if (!address) return this.isLost.set(true);
        this.form().patchValue({ lat, lng, address });
        this.page.filled({ lat, lng, address });
      },
      error: () => this.isLost.set(true),
    });
  }

  private valid(): boolean {
    const form = this.form();
    showMissing(form);
    const missing = missingIn(form);
    if (!missing) return true;
    void this.toastService.warningMiddleToast(missing);
    const { address, lat } = form.controls;
    // The address was typed, and isn't a place on the map yet.
    if (address.valid && lat.invalid) refuse(address, '주소를 선택해주세요');
    this.showRefused();
    return false;
  }

  private show(join: OwnerJoin): void {
    if (this.page.isNew) return;
    if (!join.id) {
      void this.toastService.dangerTopToast('데이터가 없습니다');
      void this.page.leave();
      return;
    }
    // A new list, as the picture field changes it in place.
    this.ownerJoin.set({ ...join, files: [...(join.files ?? [])] });
    this.form.set(ownerJoinForm(join));
    this.fileList.update((before) => shownFiles(join.files, before));
  }

  private tell(text: string): void {
    void this.toastService.successTopToast(text);
    this.ownerJoinService.init = true;
    this.ownerJoinService.changed.next();
  }

  private leave(text: string): Promise<void> {
    this.tell(text);
    return this.page.leave();
  }
}
