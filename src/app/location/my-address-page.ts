import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';

import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { OrderShip } from '@/core/records/user';
import { UserAddress } from '@/core/records/user-address';
import { UserService } from '@/core/user/user-service';
import { Form } from '@/shared/forms/form';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { record } from '@/shared/once/record';
import { wayBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';

import { GoogleService } from './google-service';
import { UserAddressEvent } from './user-address-event';
import { UserAddressService } from './user-address-service';

/** Names an address to keep; the place itself comes from the address search. */
@Component({
  selector: 'app-my-address',
  imports: [IonContent, ListState, PageHeader, ReactiveFormsModule, TranslatePipe],
  templateUrl: './my-address-page.html',
  styleUrl: './my-address-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MyAddressPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly forms = inject(Form);
  private readonly googleService = inject(GoogleService);
  private readonly goBack = wayBack('/my-addresses');
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userAddressEvent = inject(UserAddressEvent);
  private readonly userAddressService = inject(UserAddressService);
  private readonly userService = inject(UserService);

  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id') ?? 'new';
  protected readonly form = signal<ReturnType<Form['userAddressNewForm']> | undefined>(undefined);
  protected readonly saved = record(() =>
    this.userAddressService.getById(this.id).pipe(
      tap((address) => {
        this.form.set(this.forms.userAddressEditForm(address));
        this.place.set(address);
      }),
    ),
  );
  protected readonly submitting = busy({ overlay: true, creates: () => this.id === 'new' });
  /** The form's place as a signal, for the template. */
  protected readonly place = signal<Pick<UserAddress, 'lat' | 'lng' | 'address'>>({});
  protected readonly picture = computed(() => {
    const { lat, lng } = this.place();
    return lat && lng ? this.googleService.mapSrc(lat, lng, '400x400') : '';
  });

  constructor() {
    holdsUnsavedWork(() => this.form()?.dirty);
    inject(LocationEventService)
      .getAddressSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.take(place));
  }

  ngOnInit(): void {
    if (this.id === 'new') this.form.set(this.forms.userAddressNewForm());
    else void this.saved.refresh();
  }

  protected gotoLocation(): void {
    void this.router.navigateByUrl('/delivery-address/location/my-address');
  }

  protected submit(): void {
    const form = this.form();
    if (!form) return;
    form.markAllAsTouched();
    const { name, lat, lng, address } = form.getRawValue();
    const complaint = !name?.trim()
      ? '이름을 입력해주세요|항목'
      : !lat || !lng || !address
        ? '위치를 선택해주세요'
        : '';
    if (complaint) void this.toastService.warningMiddleToast(complaint);
    if (complaint || form.invalid) {
      void this.soundService.playError();
      return;
    }
    void this.alertService.confirm('주소를 저장하시겠습니까?', () => void this.save(form.getRawValue() as UserAddress));
  }

  private async save(address: UserAddress): Promise<void> {
    const isNew = this.id === 'new';
    let saved: UserAddress | undefined;
    try {
      saved = await this.submitting.run(() =>
        isNew ? this.userAddressService.add(address) : this.userAddressService.update(this.id, address),
      );
    } catch {
      // The user has seen the error; the form stays as it is.
      return;
    }
    if (!saved) return;
    if (isNew) this.userAddressEvent.publishUserAddressAdded(saved);
    else this.userAddressEvent.publishUserAddressUpdated(saved);
    await this.goBack();
    void this.toastService.successTopToast('등록되었습니다');
  }

  private take(place: OrderShip): void {
    const { lat, lng, address, address_detail } = place;
    this.form()?.patchValue({
      lat,
      lng,
      address,
      address_detail: address_detail ?? '',
      short_address: this.userService.getOrderShipDisplay(place),
    });
    this.form()?.markAsDirty();
    if (this.form()) this.place.set({ lat, lng, address });
  }
}
