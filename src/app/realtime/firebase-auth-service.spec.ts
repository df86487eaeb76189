import { TestBed } from '@angular/core/testing';
import { EMPTY, Observable, Subject, firstValueFrom, of, throwError } from 'rxjs';

import { UnsavedWork } from '@/core/device/unsaved-work';
import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { noAnswer } from '@/core/records/common';
import { SignedIn } from '@/core/storage/signed-in';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';

import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ClientErrorService } from './client-error-service';
import { ConnectService } from './connect-service';
import { FirebaseAuthService } from './firebase-auth-service';
import { OrderRealtimeService } from './order-realtime-service';
import { RealtimeDatabase } from './realtime-database';

describe('the realtime sign-in', () => {
  let city: LiveCity;
  const confirm = vi.fn();
  const add = vi.fn((_error: object) => of({}));
  const reports = [
    { provide: AlertService, useValue: { confirm } },
    { provide: ClientErrorService, useValue: { add } },
  ];

  beforeAll(async () => {
    city = await openLiveCity();
  });
  afterAll(() => city.close());
  beforeEach(() => vi.clearAllMocks());
  afterEach(() => vi.useRealTimers());

  it('asks for nothing while nobody is signed in to the app', async () => {
    const getFirebaseCustomToken = vi.fn();
    await city.startPhone([{ provide: Auth, useValue: { getFirebaseCustomToken } }]);
    await TestBed.inject(FirebaseAuthService).init();
    expect(getFirebaseCustomToken).not.toHaveBeenCalled();
  });

  it.each<[string, (auth: FirebaseAuthService) => Promise<void>, string[]]>([
    ['it is lost', (auth) => auth.firebaseLogout(), ['before', 'after']],
    [
      'a later one fails',
      async (auth) => {
        await expect(auth.firebaseLogin('of nobody')).rejects.toBeDefined();
        (TestBed.inject(Shell).resume as Subject<void>).next();
      },
      ['before', 'before', 'after'],
    ],
    [
      'somebody can’t sign out for want of a line',
      async (auth) => {
        vi.spyOn(TestBed.inject(Auth), 'getFirebaseCustomToken').mockReturnValueOnce(throwError(() => noAnswer));
        TestBed.inject(LoginEventService).publishLogoutFailed({ id: 1 });
        await auth.tryFirebaseLogin(false);
        (TestBed.inject(Shell).resume as Subject<void>).next();
      },
      ['before', 'after'],
    ],
  ])('comes back by itself when %s', async (_, happens, next) => {
    await city.startPhone(reports);
    TestBed.inject(ConnectService).init();
    await city.signIn('customer');
    const heard: string[] = [];
    const events = TestBed.inject(LoginEventService);
    events.getFirebaseLoginBeforeObservable().subscribe(() => heard.push('before'));
    events.getFirebaseLoginAfterObservable().subscribe(() => heard.push('after'));
    const auth = TestBed.inject(FirebaseAuthService);
    await auth.init();
    expect(heard).toEqual(['before', 'after']);

    await happens(auth);
    await soon(() => expect(heard).toEqual(['before', 'after', ...next]));
    expect(await TestBed.inject(RealtimeDatabase).readValue('connection/ping')).toBeNull();
  });

  it('is left alone once another window has signed in somebody else', async () => {
    const getFirebaseCustomToken = vi.fn();
    const store = await city.startPhone([
      { provide: Auth, useValue: { getFirebaseCustomToken } },
      { provide: UnsavedWork, useValue: { exists: () => false, gone: () => new Promise(() => {}) } },
    ]);
    await TestBed.inject(UserService).saveSignIn({ id: 1 }, 'of the first');
    await store.write('tovelo:current_user', { id: 2 });
    await TestBed.inject(FirebaseAuthService).signInAgain();
    expect(getFirebaseCustomToken).not.toHaveBeenCalled();
  });

  it('lets screens in that opened before it', async () => {
    const store = await city.startPhone();
    await city.signIn('customer');
    await TestBed.inject(FirebaseAuthService).firebaseLogout();
    await city.startPhone(reports, store);
    city.clear();
    city.tree.set('transaction/orders/12', { id: 12, status: 3, user_id: 1, shop_id: 7 });
    const order = firstValueFrom(TestBed.inject(OrderRealtimeService).getOrder(12));
    await TestBed.inject(ConnectService).checkFbStatus();
    await TestBed.inject(FirebaseAuthService).init();
    expect(await order).toMatchObject({ status: 3 });
  });

  it('comes back soon after ten minutes without the backend, and takes its question away', async () => {
    vi.useFakeTimers();
    const dismiss = vi.fn();
    confirm.mockResolvedValueOnce({ dismiss });
    const getFirebaseCustomToken = vi.fn((): Observable<string> => throwError(() => 'Server Error'));
    await city.startPhone([
      ...reports,
      { provide: Auth, useValue: { getFirebaseCustomToken } },
      { provide: RealtimeDatabase, useValue: { open: async () => ({ signIn: async () => ({}) }), opened: EMPTY } },
    ]);
    await TestBed.inject(UserService).saveCurrentUser({ id: 1 });
    await TestBed.inject(FirebaseAuthService).init();
    await vi.advanceTimersByTimeAsync(600_000);
    expect(dismiss).not.toHaveBeenCalled();

    getFirebaseCustomToken.mockReturnValue(of('a token'));
    await vi.advanceTimersByTimeAsync(60_000);
    expect(dismiss).toHaveBeenCalledOnce();
  });

  const disabled = { name: 'FirebaseError', code: 'auth/user-disabled', message: 'Disabled', stack: 'at …' };
  const odd = { name: 'TypeError', message: 'Oops' };
  it.each([
    ['a refusal with a reason', disabled, disabled, '이 계정은 비활성화되어 있습니다. 고객센터로 문의해 주세요'],
    ['something unforeseen', odd, odd, '[NAME] TypeError\n[MESSAGE] Oops'],
    ['a failure of the backend, which is a text', 'Server Error', {}, ''],
  ])('tries twice, then reports and explains %s', async (_, failure, report, text) => {
    vi.useFakeTimers();
    const getFirebaseCustomToken = vi.fn(() => throwError(() => failure));
    await city.startPhone([...reports, { provide: Auth, useValue: { getFirebaseCustomToken } }]);
    await TestBed.inject(UserService).saveCurrentUser({ id: 1 });
    const auth = TestBed.inject(FirebaseAuthService);
    const reload = vi.spyOn(auth, 'reload').mockReturnValue();

    await auth.init();
    expect(confirm).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(getFirebaseCustomToken).toHaveBeenCalledTimes(2);
    expect(add.mock.calls).toEqual([[report]]);
    expect(confirm.mock.calls).toEqual([[expect.any(String), expect.any(Function), text]]);
    confirm.mock.calls[0][1]();
    expect(reload).toHaveBeenCalled();

    TestBed.inject(ConnectService).isConnect.set(false);
    await auth.tryFirebaseLogin(false);
    expect(confirm).toHaveBeenCalledTimes(1);
  });

  it('says nothing to whoever has signed out before the answer', async () => {
    const answer = new Subject<string>();
    await city.startPhone([...reports, { provide: Auth, useValue: { getFirebaseCustomToken: () => answer } }]);
    await TestBed.inject(UserService).saveCurrentUser({ id: 1 });
    await TestBed.inject(UserService).saveAuthToken('of now');
    const attempt = TestBed.inject(FirebaseAuthService).tryFirebaseLogin(false);
    await TestBed.inject(SignedIn).remove();
    answer.error('Unauthenticated.');
    await attempt;
    expect(confirm).not.toHaveBeenCalled();
  });
});
