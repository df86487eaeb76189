import { HttpClient, HttpEventType, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { NEVER, firstValueFrom } from 'rxjs';

import { Facebook } from '@/platform/facebook';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { Network } from '@/platform/network';

import { provideTextsIn } from '../../../testing/texts';
import { environment } from '../environment';
import { LoginEventService } from '../events/login-event-service';
import { AlertService } from '../feedback/alert-service';
import { Failures } from '../feedback/failures';
import { ToastService } from '../feedback/toast-service';
import { SignedIn } from '../storage/signed-in';
import { RealtimeSession } from '../user/realtime-session';
import { UserService } from '../user/user-service';
import { answered, api, quietly } from './api';
import { errorInterceptor } from './error-interceptor';
import { headerInterceptor } from './header-interceptor';

const network = '현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다';
const expired = '인증이 만료 되었습니다. 다시 로그인 부탁드립니다';

const settled = () => new Promise((resolve) => setTimeout(resolve));

describe('a failed request', () => {
  const happened: string[] = [];
  const note = (name: string) => (text?: string) => {
    happened.push(text ? `${name}: ${text}` : name);
    return Promise.resolve();
  };
  let confirm: ReturnType<typeof vi.fn<AlertService['confirm']>>;
  let users: UserService;

  beforeEach(() => {
    happened.length = 0;
    confirm = vi.fn<AlertService['confirm']>();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([headerInterceptor, errorInterceptor])),
        provideHttpClientTesting(),
        provideTextsIn('en'),
        { provide: KeyValueStore, useClass: MemoryStore },
        {
          provide: ToastService,
          useValue: { dangerTopToast: note('danger'), warningTopToast: note('warning'), networkToast: note('network') },
        },
        { provide: AlertService, useValue: { confirm } },
        { provide: Router, useValue: { navigateByUrl: note('go'), events: NEVER } },
        { provide: NavController, useValue: { navigateRoot: note('go') } },
        { provide: Network, useValue: { doubt: note('doubt') } },
        { provide: Facebook, useValue: { logout: note('facebook') } },
        {
          provide: RealtimeSession,
          useValue: {
            firebaseLogout: async () =>
              note('realtime')((await users.getCurrentUser()) ? 'while a user is still stored' : undefined),
          },
        },
      ],
    });
    users = TestBed.inject(UserService);
  });

  // Also after a failure, or the next tests would wait for a clock that stands still.
  afterEach(() => void vi.useRealTimers());

  /** The request, once its headers have been read. */
  async function sent(url: string) {
    await settled();
    return TestBed.inject(HttpTestingController).expectOne(url);
  }

  /** The text that the caller gets. */
  async function fail(url: string, status: number, body: object | string | null, statusText = 'Status text') {
    const answer = firstValueFrom(TestBed.inject(HttpClient).get(url)).then(
      () => 'no failure',
      (error: unknown) => error,
    );
    const request = await sent(url);
    if (status) request.flush(body, { status, statusText });
    else request.error(body as ProgressEvent);
    const text = await answer;
    await settled();
    return text;
  }

  const untold = () => {
    happened.length = 0;
    TestBed.inject(Failures).tell(network);
    return happened;
  };

  it.each([
    [0, new TypeError('Failed to fetch')],
    [502, { message: 'Bad Gateway' }],
  ])('without an answer of the backend, with %i, leaves it to the action to tell', async (status, body) => {
    expect(await fail(api`/login`, status, body)).toBe(network);
    expect(untold()).toEqual([`danger: ${network}`]);
    expect(untold()).toEqual([]);
  });

  it.each<[string, object, number]>([
    ['a request', {}, 60_000],
    ['a picture', new FormData(), 600_000],
  ])('is also %s that nobody ever answers', async (_what, body, patience) => {
    vi.useFakeTimers();
    const failed = vi.fn();
    TestBed.inject(HttpClient)
      .post(api`/orders`, body)
      .subscribe({ error: failed });
    await vi.advanceTimersByTimeAsync(patience - 1000);
    expect(failed).not.toHaveBeenCalled();
    await vi.advanceTimersByTimeAsync(2000);
    expect(failed).toHaveBeenCalledExactlyOnceWith(network);
  });

  it('isn’t one whose answer takes a slow line minutes', async () => {
    vi.useFakeTimers();
    const answer = firstValueFrom(TestBed.inject(HttpClient).get(api`/orders`));
    await vi.advanceTimersByTimeAsync(0);
    const arriving = TestBed.inject(HttpTestingController).expectOne(api`/orders`);
    for (let loaded = 1; loaded < 5; loaded++) {
      await vi.advanceTimersByTimeAsync(50_000);
      // Browsers report it only when asked to.
      if (arriving.request.reportProgress) arriving.event({ type: HttpEventType.DownloadProgress, loaded });
    }
    arriving.flush([]);
    expect(await answer).toEqual([]);
  });

  it.each([
    [null, network],
    [{}, network],
    [{ id: 1 }, { id: 1 }],
  ])('is also one without the record that it must be answered by: %j gives %j', async (body, expected) => {
    const answer = firstValueFrom(TestBed.inject(HttpClient).post(api`/orders`, {}, answered())).catch(
      (reason: unknown) => reason,
    );
    (await sent(api`/orders`)).flush(body);
    expect(await answer).toEqual(expected);
    expect(untold()).toEqual(expected === network ? [`danger: ${network}`] : []);
  });

  it.each([
    [500, ['network']],
    [502, ['danger: Sign-out failed']],
  ])('with %i is told once, also where an action has words of its own', async (status, texts) => {
    const reason = await fail(api`/logout`, status, null, '');
    expect(TestBed.inject(Failures).isTold(new Error('Not signed out', { cause: reason }))).toBe(status === 500);
    TestBed.inject(Failures).tell(reason, { words: 'Sign-out failed' });
    expect(happened).toEqual(texts);
  });

  const denied = 'This action is unauthorized.';

  it.each<[number, string, object | string | null, string, string[]]>([
    [422, '/shops/1/likes', { message: 'Shop closed.' }, 'Shop closed.', ['warning: Shop closed.']],
    [
      422,
      '/orders',
      { message: 'The given data was invalid.' },
      'The given data was invalid.',
      ['warning: 잘못된 값을 입력 하였습니다'],
    ],
    [
      422,
      '/login',
      { message: 'The given data was invalid.' },
      'The given data was invalid.',
      ['warning: 아이디 또는 비밀번호를 확인해주세요'],
    ],
    [403, '/orders/1', { message: 'Not yours.' }, 'Not yours.', ['danger: Not yours.']],
    [403, '/orders/1', { message: denied }, denied, ['danger: 권한이 없습니다']],
    [403, '/telephone/verify/1/9', { message: 'x' }, 'x', ['danger: 올바른 인증번호를 입력해주세요']],
    [
      429,
      '/login',
      { message: 'Too Many Attempts.' },
      'Too Many Attempts.',
      ['danger: 너무 많은 요청이 있습니다. 잠시후 다시 시도 해주세요'],
    ],
    [429, '/login', { message: 'Slow down.' }, 'Slow down.', []],
    [500, '/orders', { message: 'Server Error' }, 'Server Error', ['network']],
    [404, '/orders/1', null, 'Status text', []],
    [404, '/orders/1', '{"message":"No such order."}', 'No such order.', []],
    [401, '/me', null, 'Unauthenticated.', []],
    [0, '/me', new TypeError('Failed to fetch'), network, ['doubt']],
  ])('with %i from %s and %j gives "%s" and shows %j', async (status, path, body, text, shown) => {
    expect(await fail(environment.apiUrl + path, status, body)).toBe(text);
    expect(happened).toEqual(shown);
    expect(confirm).not.toHaveBeenCalled();
  });

  it.each([
    [403, '/orders/1', 'danger: 권한이 없습니다'],
    [422, '/orders', 'warning: 잘못된 값을 입력 하였습니다'],
  ])('without a status text, as over HTTP/2, is told and counts as answered: %i', async (status, path, shown) => {
    const reason = await fail(environment.apiUrl + path, status, '<h1>Forbidden</h1>', '');
    TestBed.inject(Failures).tell(reason);
    expect([reason === network, happened]).toEqual([false, [shown]]);
  });

  it.each([429, 500])('in the background leaves the outcome open with %i, whatever the answer says', async (status) => {
    const answer = firstValueFrom(TestBed.inject(HttpClient).get(api`/orders/1`, quietly()));
    (await sent(api`/orders/1`)).flush({ message: 'Too Many Attempts.' }, { status, statusText: '' });
    await expect(answer).rejects.toBe(network);
    TestBed.inject(Failures).tell(network);
    expect(happened).toEqual([`danger: ${network}`]);
  });

  it('for missing biz money leads to the page where shops buy it', async () => {
    expect(await fail(api`/shops/1`, 422, { message: 'No money.', code: 'require_shop_point' })).toBe('No money.');
    expect(happened).toEqual([]);
    expect(confirm.mock.calls[0]).toMatchObject({ 0: '비즈머니가 부족합니다', 3: '이동' });
    void confirm.mock.calls[0][1]();
    expect(happened).toEqual(['go: /shop-manage/request-points/new']);
  });

  it.each([
    [{ message: 'Signed in elsewhere.' }, 'Signed in elsewhere.'],
    [{ message: 'Unauthenticated.' }, expired],
    [null, expired],
  ])('signs out when the sign-in has expired: %j', async (body, toast) => {
    await users.saveSignIn({ id: 7 }, 'abc');
    await users.saveOrderShip({ lat: 1, lng: 2 });
    TestBed.inject(LoginEventService)
      .getLogoutBeforeObservable()
      .subscribe(({ id }) => void note('leaving')(String(id)));
    await fail(api`/orders`, 401, body, 'Unauthorized');
    await vi.waitFor(() =>
      expect([...happened].sort()).toEqual(
        ['leaving: 7', 'realtime', 'facebook', `danger: ${toast}`, 'go: /session/login'].sort(),
      ),
    );
    expect(happened[0]).toBe('leaving: 7');
    expect([await users.getCurrentUser(), await users.getAuthToken()]).toEqual([null, null]);
    expect(await users.getOrderShip()).toEqual({ lat: 1, lng: 2 });
  });

  it.each([
    ['this', 'read at once'],
    ['another', 'read at once'],
    ['this', 'still being read'],
  ])('of an earlier sign-in does not end one that has begun in %s window, its headers %s', async (which, how) => {
    await users.saveSignIn({ id: 7 }, 'of before');
    const store = TestBed.inject(KeyValueStore);
    const read = store.read.bind(store);
    let goOn = () => {};
    const isReady = new Promise<void>((resolve) => (goOn = resolve));
    vi.spyOn(store, 'read').mockImplementationOnce((keys) => isReady.then(() => read(keys)));
    const late = firstValueFrom(TestBed.inject(HttpClient).get(api`/my-unread`)).catch(() => undefined);
    if (how === 'read at once') goOn();
    await settled();
    const here = TestBed.inject(SignedIn);
    if (which === 'this') await here.remove();
    const window = which === 'this' ? here : TestBed.runInInjectionContext(() => new SignedIn());
    await window.begin({ id: 7 }, 'of now');
    goOn();
    (await sent(api`/my-unread`)).flush(null, { status: 401, statusText: 'Unauthorized' });
    await late;
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect([await users.getAuthToken(), happened]).toEqual(['of now', []]);
  });

  it('to another host signs nobody out and keeps its own error', async () => {
    await users.saveCurrentUser({ id: 7 });
    expect(await fail('https://maps.example.com/geocode', 401, null)).toMatchObject({ status: 401 });
    expect(happened).toEqual([]);
    expect(await users.getCurrentUser()).toMatchObject({ id: 7 });
  });
});
