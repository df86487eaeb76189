import { TestBed } from '@angular/core/testing';
import { Subject, of, throwError } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { CodeGroupService } from '@/core/market/code-group-service';
import { followClock } from '@/core/server-now';
import { PhoneCodeTicket } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { ServiceAreaService } from '@/location/service-area-service';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { PhoneCode } from './phone-code';
import { RecaptchaService } from './recaptcha-service';

describe('a code on its way to a phone', () => {
  let token: string | undefined;
  let area: Subject<{ calling_code?: string }>;
  const confirm = vi.fn((_header: string, yes: () => void) => yes());
  const request = vi.fn((..._asked: string[]) => of(ticket(90)));
  const ticket = (seconds: number): PhoneCodeTicket => ({ expires: Date.now() / 1000 + seconds, signature: 's' });

  function start(telephone: string, callingCode: string) {
    const phone = TestBed.inject(PhoneCode);
    phone.start(telephone, callingCode, 'findUserId');
    return phone;
  }

  async function send(phone: PhoneCode) {
    phone.productSendConfirm('aws', 'findUserId', request);
    await vi.advanceTimersByTimeAsync(0);
  }

  beforeEach(() => {
    vi.useFakeTimers({ now: 1_700_000_000_000 });
    vi.clearAllMocks();
    token = 'human';
    area = new Subject();
    TestBed.configureTestingModule({
      providers: [
        PhoneCode,
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: AlertService, useValue: { confirm, text: (key: string) => key } },
        { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: vi.fn() }) } },
        { provide: ToastService, useValue: { warningMiddleToast: vi.fn() } },
        { provide: RecaptchaService, useValue: { askFor: async () => token } },
        { provide: UserService, useValue: { getOrderShip: async () => ({ lat: 16, lng: 108 }) } },
        { provide: ServiceAreaService, useValue: { getByLocation: () => area } },
        { provide: CodeGroupService, useValue: { getCodeGroupsById: () => of([]) } },
        { provide: RealtimeDatabase, useValue: { open: async () => undefined } },
      ],
    });
  });

  afterEach(() => vi.useRealTimers());

  it('counts down, and lets another one be sent after 25 seconds or when it is over', async () => {
    const phone = start('0905112201', '84');
    await send(phone);
    const states = [];
    for (const seconds of [1, 23, 1, 64, 1]) {
      await vi.advanceTimersByTimeAsync(seconds * 1000);
      states.push([phone.expiresSecondText(), phone.isLocked()]);
    }
    expect(states).toEqual([
      ['1:29', true],
      ['1:06', true],
      ['1:05', false],
      ['0:01', false],
      ['0:00', false],
    ]);

    request.mockReturnValueOnce(of(ticket(10)));
    await send(phone);
    await vi.advanceTimersByTimeAsync(9000);
    expect(phone.isLocked()).toBe(true);
    await vi.advanceTimersByTimeAsync(1000);
    expect([phone.expiresSecond(), phone.isLocked()]).toEqual([0, false]);
  });

  it.each([
    ['while the clock is right', 0],
    ['while the clock is fast, which the live database tells later', 600_000],
  ])('still counts when the phone has ended the app while it was read, %s', async (_how, ahead) => {
    vi.setSystemTime(Date.now() + ahead);
    const before = start('', '');
    before.telephoneForm()!.setValue({ calling_code: '84', telephone: '0905112201' });
    request.mockReturnValueOnce(of({ expires: (Date.now() - ahead) / 1000 + 90, signature: 's' }));
    await send(before);
    const phone = TestBed.runInInjectionContext(() => new PhoneCode());
    phone.start('', '', 'findUserId');
    await vi.advanceTimersByTimeAsync(0);
    followClock(-ahead);
    await vi.advanceTimersByTimeAsync(1000);
    expect([phone.ticket, phone.expiresSecondText()]).toEqual([before.ticket, '1:29']);
    expect(phone.telephoneForm()!.getRawValue()).toEqual({ calling_code: '84', telephone: '0905112201' });
    await vi.advanceTimersByTimeAsync(24_000);
    expect(phone.isLocked()).toBe(false);
  });

  it.each<[string, Parameters<PhoneCode['start']>, number]>([
    ['another number', ['0905112202', '84', 'findUserId'], 0],
    ['something else', ['0905112201', '84', 'telephone'], 0],
    ['a number that needs no code', ['0905112201', '84'], 0],
    ['the same on the next day, by a clock that is a day slow', ['0905112201', '84', 'findUserId'], 86_400],
  ])('doesn’t come back for %s', async (_what, opened, later) => {
    request.mockReturnValueOnce(of(ticket(90 + later)));
    await send(start('0905112201', '84'));
    vi.setSystemTime(Date.now() + later * 1000);
    const phone = TestBed.runInInjectionContext(() => new PhoneCode());
    phone.start(...opened);
    await vi.advanceTimersByTimeAsync(1000);
    expect([phone.expiresSecond(), phone.telephoneForm()!.getRawValue().telephone]).toEqual([0, opened[0]]);
  });

  it('is asked for the number as typed, which is read back without its zero', async () => {
    await send(start('0905112201', '84'));
    expect(confirm.mock.calls[0][0]).toContain('+84 90 511 2201 ');
    expect(request).toHaveBeenCalledWith('aws', '84', '0905112201', 'human');
  });

  it('is not asked for without a token; a refusal leaves the one before', async () => {
    const phone = start('0905112201', '84');
    token = undefined;
    await send(phone);
    expect(request).not.toHaveBeenCalled();

    token = 'human';
    await send(phone);
    const { ticket } = phone;
    request.mockReturnValueOnce(throwError(() => 'Too many'));
    await send(phone);
    expect(phone.ticket).toEqual(ticket);
  });

  it.each([
    ['', '84'],
    ['82', '82'],
  ])('takes the country of the place where one orders, unless "%s" was chosen meanwhile', async (chosen, expected) => {
    const { calling_code } = start('', '').telephoneForm()!.controls;
    await vi.advanceTimersByTimeAsync(0);
    if (chosen) calling_code.setValue(chosen);
    area.next({ calling_code: '84' });
    await vi.advanceTimersByTimeAsync(0);
    expect(calling_code.value).toBe(expected);
  });
});
