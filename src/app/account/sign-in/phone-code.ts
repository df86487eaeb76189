import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { Observable, firstValueFrom, merge } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { nationalNumber } from '@/core/format/telephone';
import { CodeGroupService } from '@/core/market/code-group-service';
import { StorageService } from '@/core/storage/storage-service';
import { PhoneCodeTicket, PhoneCodeType } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ServiceAreaService } from '@/location/service-area-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';
import { busy } from '@/shared/once/busy';
import { record } from '@/shared/once/record';
import { tick } from '@/shared/once/tick';
import { Transform } from '@/shared/text/transform';

import { PhoneBuildForm, TelephoneForm } from './phone-build-form';
import { RecaptchaAction, RecaptchaService } from './recaptcha-service';

/** How long people wait before they can ask for another code. */
const sendAgainAfter = 25_000;
/** Longer than any code counts: then its number isn't brought back either. */
const longestLife = 600_000;

type Request = (
  type: PhoneCodeType,
  callingCode: string,
  telephone: string,
  token: string,
) => Observable<PhoneCodeTicket>;

interface SentCode extends PhoneCodeTicket {
  /** By the phone's own clock: it may be wrong, but tells how long ago that was. */
  at: number;
  purpose: string;
  number: { calling_code: string; telephone: string };
}

const key = 'tovelo:phone_code';

/** Sends a code to a phone and counts down while it holds. Each modal that does so has its own. */
@Injectable()
export class PhoneCode {
  private readonly alertService = inject(AlertService);
  private readonly buildForm = inject(PhoneBuildForm);
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly now = tick();
  private readonly recaptchaService = inject(RecaptchaService);
  private readonly serviceAreaService = inject(ServiceAreaService);
  private readonly storage = inject(StorageService);
  private readonly toastService = inject(ToastService);
  private readonly transform = inject(Transform);
  private readonly userService = inject(UserService);
  private readonly sending = busy({ overlay: true });

  private readonly phone = signal<TelephoneForm | undefined>(undefined);
  private readonly changed = signal<unknown>(undefined);
  /** Read again after every change inside the form, which templates wouldn't notice otherwise. */
  readonly telephoneForm = computed(() => (this.changed(), this.phone()), { equal: () => false });
  readonly telephoneVerifyForm = this.buildForm.buildTelephoneVerifyForm();
  readonly isNumberWrong = computed(() => !this.telephoneForm()?.valid);
  readonly code = computed(() => (this.changed(), this.telephoneVerifyForm.getRawValue().telephone_verify_token));
  /** Why the typed code was refused, until another one is typed. */
  readonly refusal = signal('');
  readonly isCodeWrong = computed(() => (this.changed(), this.telephoneVerifyForm.invalid));
  readonly countries = record(() => this.codeGroupService.getCodeGroupsById('telephone'));

  private purpose = '';
  private readonly sent = signal<SentCode | undefined>(undefined);
  readonly expiresSecond = computed(() => {
    const ticket = this.sent();
    return ticket ? Math.max(0, secondsUntil(ticket.expires, this.now())) : 0;
  });
  readonly expiresSecondText = computed(() => this.transform.getMinuteText(this.expiresSecond()));
  readonly isLocked = computed(() => {
    const ticket = this.sent();
    return !!ticket && this.expiresSecond() > 0 && Date.now() < ticket.at + sendAgainAfter;
  });

  constructor() {
    void this.countries.refresh();
    // It knows the servers' time: on a phone whose clock is ahead, a new code would seem to be over.
    inject(RealtimeDatabase)
      .open()
      .catch((error: unknown) => console.info('no clock for the code', error));
    // Stays when the phone ends the app, which nobody has closed then.
    inject(DestroyRef).onDestroy(() => void this.storage.remove(key));
  }

  get ticket(): SentCode {
    return this.sent()!;
  }

  /** Without an action no code will be sent. */
  start(telephone: string, callingCode: string, action?: RecaptchaAction): void {
    const form = this.buildForm.buildTelephoneForm(callingCode, telephone);
    form.controls.calling_code.valueChanges.subscribe(() => this.telephoneVerifyForm.reset());
    this.telephoneVerifyForm.valueChanges.subscribe(() => this.refusal.set(''));
    merge(form.events, this.telephoneVerifyForm.events).subscribe((event) => this.changed.set(event));
    this.phone.set(form);
    if (!callingCode) void this.presetCallingCode(form);
    this.purpose = [action, callingCode, telephone].join(' ');
    if (action) void this.goOn(form);
  }

  productSendConfirm(type: PhoneCodeType, action: RecaptchaAction, request: Request): void {
    const { calling_code, telephone } = this.phone()!.getRawValue();
    const number = this.transform.formatPhoneE164ToReadable(`${calling_code}${nationalNumber(telephone)}`);
    void this.alertService.confirm(
      `${number} ${this.alertService.text('이 번호로 인증번호를 발송 하시겠습니까?')}`,
      () => void this.send(type, action, request),
      type === 'aws' ? '국가 번호를 다시 한번 확인해주세요' : '카카오톡 사용 휴대폰 번호를 입력 하셔야 합니다',
    );
  }

  private async send(type: PhoneCodeType, action: RecaptchaAction, request: Request): Promise<void> {
    const token = await this.recaptchaService.askFor(action);
    if (!token) return;
    const { calling_code, telephone } = this.phone()!.getRawValue();
    try {
      const ticket = await this.sending.run(
        () => request(type, calling_code, telephone, token),
        '인증 문자를 발송 중입니다. \n잠시만 기다려 주세요',
      );
      if (ticket) this.successSms(ticket);
    } catch {
      // The user has seen the error; an older code still counts.
    }
  }

  private successSms(ticket: PhoneCodeTicket): void {
    void this.toastService.warningMiddleToast('인증번호를 발송 하였습니다');
    const sent = { ...ticket, at: Date.now(), purpose: this.purpose, number: this.phone()!.getRawValue() };
    this.sent.set(sent);
    void this.storage.set(key, sent);
  }

  /** People read their code in another app, and a phone that is short of memory ends this one meanwhile. */
  private async goOn(form: TelephoneForm): Promise<void> {
    const sent = await this.storage.getRecord<SentCode>(key);
    if (sent?.purpose !== this.purpose || Date.now() > sent.at + longestLife) return;
    form.setValue(sent.number);
    this.sent.set(sent);
  }

  /** People order where they are, and most have a phone of that place. */
  private async presetCallingCode({ controls }: TelephoneForm): Promise<void> {
    const place = await this.userService.getOrderShip();
    if (!place?.lat || !place.lng) return;
    try {
      const area = await firstValueFrom(this.serviceAreaService.getByLocation(place.lat, place.lng));
      // A choice made meanwhile stays.
      if (!controls.calling_code.value) controls.calling_code.setValue(area.calling_code ?? '');
    } catch {
      // Not found: it is chosen by hand.
    }
  }
}

const secondsUntil = (expires: number | string, now: number) => Math.trunc(Number(expires) - now / 1000);
