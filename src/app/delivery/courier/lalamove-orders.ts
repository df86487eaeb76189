import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { carOutline, informationCircleOutline, locationOutline } from 'ionicons/icons';
import { Observable, filter, firstValueFrom, lastValueFrom, map, of, skip, startWith, switchMap, tap } from 'rxjs';

import { openPhoneVerify } from '@/account/profile/open-phone-verify';
import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { LocationEventService } from '@/core/events/location-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { internationalNumber } from '@/core/format/telephone';
import { typedAmount } from '@/core/format/typed-amount';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { CourierOrder, CourierOrderForm, CourierQuotationResult, CourierRefusal } from '@/core/records/courier';
import { hasEnded } from '@/core/records/order-status';
import { OrderShip } from '@/core/records/user';
import { StorageService } from '@/core/storage/storage-service';
import { Shell } from '@/platform/shell';
import { Form } from '@/shared/forms/form';
import { busy } from '@/shared/once/busy';
import { Newest } from '@/shared/once/newest';
import { pullToRefresh } from '@/shared/once/pull';
import { tick } from '@/shared/once/tick';
import { PageHeader } from '@/shared/page/page-header';
import { PopoverService } from '@/shared/popovers/popover-service';
import { Datetime } from '@/shared/status/datetime';
import { SafePipe } from '@/shared/text/safe';
import { Transform } from '@/shared/text/transform';

import { DeliveryAssignment } from '../delivery-assignment';
import { LalamoveApiOrderRealtimeService } from './lalamove-api-order-realtime-service';
import { LalamoveApiOrderService } from './lalamove-api-order-service';
import { RidePage } from './ride-page';
import { cancelWindow, rideRights } from './ride-rules';
import { RideView } from './ride-view';

const placeKey = 'tovelo:courier_place';

type RideForm = ReturnType<Form['lalamoveApiOrderNewForm']>;

const reasons = [
  { label: 'DRIVER LATE', value: 'DRIVER_LATE' },
  { label: 'DRIVER ASKED CHANGE', value: 'DRIVER_ASKED_CHANGE' },
  { label: 'DRIVER UNRESPONSIVE', value: 'DRIVER_UNRESPONSIVE' },
  { label: 'DRIVER RUDE', value: 'DRIVER_RUDE' },
];

/** The courier for one order: first its price, then its ride, which the live data moves on. */
@Component({
  selector: 'app-lalamove-orders',
  imports: [
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    MycurrencyPipe,
    PageHeader,
    ReactiveFormsModule,
    RideView,
    SafePipe,
    TranslatePipe,
  ],
  templateUrl: './lalamove-orders.html',
  styleUrl: './lalamove-orders.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LalamoveOrders {
  private readonly failures = inject(Failures);
  private readonly alertService = inject(AlertService);
  private readonly assignment = inject(DeliveryAssignment);
  private readonly datetime = inject(Datetime);
  private readonly forms = inject(Form);
  private readonly lalamoveApiOrderService = inject(LalamoveApiOrderService);
  private readonly loadingService = inject(LoadingService);
  private readonly modals = inject(ModalController);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly router = inject(Router);
  private readonly storage = inject(StorageService);
  private readonly toastService = inject(ToastService);
  private readonly transform = inject(Transform);
  private readonly translate = inject(TranslateService);
  protected readonly popovers = inject(PopoverService);
  protected readonly ridePage = inject(RidePage);
  protected readonly pullingIcon = inject(Shell).isAndroid ? carOutline : undefined;
  protected readonly icons = { informationCircleOutline, locationOutline };

  private readonly route = inject(ActivatedRoute).snapshot.paramMap;
  private readonly orderId = this.route.get('order_id')!;
  private readonly roomId = this.route.get('room_id');
  protected readonly back = this.roomId ? `/chats/${this.roomId}/orders/${this.orderId}` : '/order';

  protected readonly ride = signal<CourierOrder | null>(null);
  protected readonly offer = signal<CourierQuotationResult>({});
  protected readonly form = signal<RideForm | undefined>(undefined);
  protected readonly refusal = signal<CourierRefusal | undefined>(undefined);
  /** The order is over: another destination brings no courier either. */
  protected readonly hasEnded = signal(false);
  /** Where the courier goes: to the customer while undefined, and null stands for the place of the last price. */
  private changeOrderShip?: OrderShip | null;

  private readonly quoting = new Newest();
  protected readonly loading = this.quoting.loading;
  protected readonly submitting = busy({ overlay: true, creates: true });
  protected readonly pull = pullToRefresh((event) => this.getOrderQuotation(undefined, event));

  private readonly now = tick();
  /** Seconds and text until the price no longer holds. */
  protected readonly quoteLeft = computed(() => this.until(this.offer().quotation?.expires_timestamp));
  protected readonly cancelLeft = computed(() => {
    const assigned = this.ride()?.driver_assigned_at_timestamp;
    return this.until(assigned ? assigned + cancelWindow : 0);
  });
  protected readonly can = computed(() => rideRights(this.ride() ?? {}, this.now()));

  /** What the form holds now; a template that reads it is drawn again with each change. */
  protected readonly filled = toSignal(
    toObservable(this.form).pipe(
      switchMap((form) =>
        form
          ? form.valueChanges.pipe(
              startWith(null),
              map(() => ({ isValid: form.valid, value: form.getRawValue() })),
            )
          : of(undefined),
      ),
    ),
  );
  protected readonly placeLabel = computed(() => {
    if (this.loading()) return '견적정보를 가져오는중입니다';
    if (!this.quoteLeft().seconds) return '견적시간이 만료되었습니다';
    if (!this.filled()?.isValid) return '필수 입력 컬럼을 확인하세요';
    return this.submitting() ? '주문 접수중입니다|기사' : '주문하기|기사';
  });

  constructor() {
    // Not `dirty`, as a new destination or special request isn't in the form.
    holdsUnsavedWork(() => !!this.form() && !this.ride()?.id);
    void this.begin();
    // Stays when the phone ends the app, which nobody has closed then.
    inject(DestroyRef).onDestroy(() => void this.storage.remove(placeKey));
    inject(LocationEventService)
      .getAddressLalamoveSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe((place) => this.take(place));

    const live = inject(LalamoveApiOrderRealtimeService);
    // The order may end while its price is looked at.
    live
      .getOrderStatus(this.orderId)
      .pipe(
        map((status) => hasEnded({ status })),
        tap((isOver) => this.hasEnded.set(isOver)),
        skip(1),
        filter((isOver) => isOver),
        takeUntilDestroyed(),
      )
      .subscribe({
        next: () => void this.getOrderQuotation(),
        error: (error: unknown) => console.info('live order', error),
      });

    let isFirst = true;
    live
      .getLalamoveApiOrder(this.orderId)
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: (ride) => {
          // The first value may be empty although the backend has a ride: there may be no live copy.
          if (ride || !isFirst) this.ride.set(ride);
          if (!ride && !isFirst) void this.getOrderQuotation();
          isFirst = false;
        },
        error: (error: unknown) => console.info('live courier', error),
      });
  }

  /** A phone that has ended this page while its shop was in another app still sends the courier where they chose. */
  private async begin(): Promise<void> {
    const stored = this.storage.getRecord<{ orderId: string; place: OrderShip }>(placeKey);
    // A phone that has just woken up may not read.
    const chosen = await stored.catch(() => null);
    if (chosen?.orderId === this.orderId) this.changeOrderShip = chosen.place;
    await this.getOrderQuotation();
  }

  protected async getOrderQuotation(wishes?: string[], event?: Event): Promise<void> {
    const { special_requests = null, service_type = '' } = this.offer().quotation ?? {};
    const cover = this.loadingService.presentCleanLoading().catch(() => undefined);
    const request = this.lalamoveApiOrderService.createOrderQuotation({
      order_id: this.orderId,
      change_order_ship: this.changeOrderShip,
      special_requests: wishes ?? special_requests,
      service_type,
    });
    const answer = await lastValueFrom(this.quoting.run(request), { defaultValue: undefined }).catch(
      (reason: unknown) => void this.failures.tell(reason),
    );
    void cover.then((shown) => shown?.dismiss());
    void (event?.target as HTMLIonRefresherElement | undefined)?.complete();
    if (answer) this.show(answer);
  }

  private show(answer: CourierQuotationResult): void {
    const { error_id, error_message: reason = '', progress_lalamove_api_order: ride, form } = answer;
    this.refusal.set(error_id ? (typeof reason === 'string' ? { message: reason } : reason) : undefined);
    if (error_id) return;
    if (ride) this.ride.set(ride);
    else if (form) {
      this.offer.set(answer);
      this.form.set(this.newForm(form));
    }
    this.changeOrderShip = null;
  }

  /** A new price doesn't undo what was typed under the old one. */
  private newForm(values: CourierOrderForm): RideForm {
    const typed = this.form()?.controls.recipients.controls ?? [];
    const form = this.forms.lalamoveApiOrderNewForm(values);
    form.controls.recipients.controls.forEach((recipient, i) => {
      for (const name of ['name', 'phone', 'remarks'] as const) {
        const before = typed[i]?.controls[name];
        if (!before?.dirty) continue;
        recipient.controls[name].setValue(before.value);
        recipient.controls[name].markAsDirty();
      }
    });
    return form;
  }

  protected changeLocation(): void {
    void this.router.navigate(['/delivery-address/lalamove']);
  }

  private take(place: OrderShip): void {
    const ride = this.ride();
    if (!ride?.id) {
      this.changeOrderShip = place;
      void this.storage.set(placeKey, { orderId: this.orderId, place });
      void this.getOrderQuotation();
      return;
    }
    const stops = this.forms.lalamoveApiOrderStopEditForm(ride.stops ?? []).getRawValue();
    const [, door] = stops;
    const { lat, lng, address, address_detail } = place;
    if (!door || (Number(door.coordinates.lat) === Number(lat) && Number(door.coordinates.lng) === Number(lng))) return;
    void this.alertService.prompt(
      '주소를 변경하시겠습니까?',
      ({ name1 }) => {
        const remarks = name1.trim();
        if (!remarks) return this.refuse('드라이버 요청사항을 입력해주세요');
        const moved = {
          ...door,
          coordinates: { lat: String(lat), lng: String(lng) },
          address: [address_detail, address].filter(Boolean).join(', '),
          remarks,
        };
        const stop_forms = stops.map((stop, i) => (i === 1 ? moved : stop));
        void this.change(() => this.lalamoveApiOrderService.update(ride.id!, { stop_forms }));
        return true;
      },
      '드라이버 요청사항 입력해주세요',
      '목적지변경',
      '드라이버 요청사항',
    );
  }

  protected toggleSpecialRequest(value: string): void {
    void this.alertService.confirm('옵션을 변경하고 견적을 가져오시겠습니까?', () => {
      const wishes = (this.offer().special_request_options ?? [])
        .filter((option) => (option.value === value ? !option.selected : option.selected))
        .map((option) => option.value);
      void this.getOrderQuotation(wishes);
    });
  }

  protected async changePhone(index: number): Promise<void> {
    const { data, role } = await openPhoneVerify(this.modals, {
      isSave: true,
      isVerify: false,
      telephone: '',
      callingCode: '',
    });
    if (role !== 'save' || !data) return;
    const phone = this.form()?.controls.recipients.at(index).controls.phone;
    phone?.markAsDirty();
    phone?.setValue(internationalNumber(data.updatedUser));
  }

  protected placeOrder(): void {
    void this.alertService.confirm('주문하시겠습니까?', () => {
      if (this.refusal()) return;
      const { sender_stop, quotation } = this.offer();
      const store = this.lalamoveApiOrderService.store({
        order_id: this.orderId,
        lalamove_api_order_form: this.form()!.getRawValue() as CourierOrderForm,
        sender_stop,
        special_requests: quotation?.special_requests,
      });
      // Since this page was opened another phone may have taken the order from the courier, or given it to somebody.
      const place = () => firstValueFrom(store);
      void this.change(() => this.assignment.release({ id: this.orderId }, place, 'lalamove'));
    });
  }

  protected cancelOrder(): void {
    const cancel = async () => {
      const destroy = () => this.lalamoveApiOrderService.destroy(this.ride()!.id!);
      const isDone = await this.submitting.run(destroy).then(
        () => true,
        () => false,
      );
      if (!isDone) return;
      this.ride.set(null);
      void this.getOrderQuotation();
    };
    void this.alertService.confirm('주문을 취소하시겠습니까?|기사', cancel, '', '주문취소|기사', '닫기');
  }

  protected addPriorityFee(): void {
    const { id, priority_fee, currency } = this.ride()!;
    const current = priority_fee ?? 0;
    const more = '기존 추가 금액보다 큰 금액을 입력하셔야 합니다';
    void this.alertService.prompt(
      '금액을 추가하시겠습니까?',
      ({ name1 }) => {
        const priorityFee = typedAmount(name1);
        const fee = Number(priorityFee);
        if (!(fee >= 1)) return this.refuse('금액을 입력해주세요');
        if (fee <= current) return this.refuse(more);
        const body = { add_priority_fee_form: { priorityFee } };
        void this.change(() => this.lalamoveApiOrderService.addPriorityFee(id!, body));
        return true;
      },
      more,
      '금액추가',
      this.translate.instant('price 이상', { price: this.mycurrency.transform(current, currency) }) as string,
    );
  }

  protected changeDriver(): void {
    const { id } = this.ride()!;
    void this.alertService.promptRadio<string | undefined>(
      '변경 사유를 선택해주세요',
      (reason) => {
        if (!reason) return this.refuse('변경 사유를 선택해주세요');
        void this.change(() => this.lalamoveApiOrderService.changeDriver(id!, { change_driver_form: { reason } }));
        return true;
      },
      '',
      '확인',
      reasons.map((reason) => ({ ...reason, type: 'radio' })),
    );
  }

  protected readonly readable = (phone: string | null | undefined) =>
    this.transform.formatPhoneE164ToReadable((phone ?? '').replace(/^\+/, ''));

  private async change<T extends { progress_lalamove_api_order: CourierOrder }>(
    action: () => Observable<T> | Promise<T | undefined>,
  ): Promise<void> {
    const answer = await this.submitting.run(action).catch(() => undefined);
    if (answer) this.ride.set(answer.progress_lalamove_api_order);
  }

  /** Says what is missing, and keeps the question open. */
  private refuse(text: string): false {
    void this.toastService.warningMiddleToast(text);
    return false;
  }

  private until(moment = 0) {
    this.now();
    return { seconds: this.datetime.lessTimer(moment), text: this.datetime.formatedLessTimer(moment) };
  }
}
