import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, of, throwError } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { LoadingService } from '@/core/feedback/loading-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { AppleSignIn } from '@/platform/apple-sign-in';
import { Facebook } from '@/platform/facebook';
import { FirebaseAuthService } from '@/realtime/firebase-auth-service';
import { KakaoService } from '@/shared/share/kakao-service';

import { provideShell } from '../../../testing/fake-shell';
import { LoginPage } from './login-page';

describe('signing in through another service', () => {
  const facebook = vi.fn();
  const apple = vi.fn();
  const getProviderUser = vi.fn();
  const toasts = { warningMiddleToast: vi.fn(), dangerTopToast: vi.fn() };
  const navigateBack = vi.fn();
  const saveSignIn = vi.fn();
  let fixture: ComponentFixture<LoginPage>;
  let page: HTMLElement;

  async function show(where: 'ios' | 'android' | 'browser') {
    vi.clearAllMocks();
    getProviderUser.mockReturnValue(of({ user: { id: 7 }, token: 't', firebase_token: 'f' }));
    TestBed.configureTestingModule({
      providers: [
        provideIonicAngular(),
        provideRouter([{ path: '**', children: [] }]),
        provideTranslateService(),
        provideShell(where),
        { provide: Facebook, useValue: { login: facebook } },
        { provide: AppleSignIn, useValue: { signIn: apple } },
        { provide: KakaoService, useValue: { getProviderUser, init: vi.fn() } },
        { provide: Auth, useValue: {} },
        { provide: ToastService, useValue: toasts },
        { provide: LoadingService, useValue: { presentLoading: async () => ({ dismiss: vi.fn() }) } },
        { provide: ModalController, useValue: {} },
        { provide: NavController, useValue: { navigateBack } },
        {
          provide: UserService,
          useValue: { getCurrentUser: vi.fn(), saveSignIn },
        },
        { provide: FirebaseAuthService, useValue: { firebaseLogin: vi.fn() } },
        {
          provide: LoginEventService,
          useValue: {
            publishLoginAfter: vi.fn(),
            getFirebaseLoginAfterObservable: () => EMPTY,
            getLogoutBeforeObservable: () => EMPTY,
          },
        },
      ],
    });
    fixture = TestBed.createComponent(LoginPage);
    await fixture.whenStable();
    page = fixture.nativeElement as HTMLElement;
  }

  const ways = () => [...page.querySelectorAll<HTMLButtonElement>('.ways button')];
  async function tap(text: string) {
    ways()
      .find(({ textContent }) => textContent.includes(text))!
      .click();
    await new Promise((resolve) => setTimeout(resolve));
  }

  it.each([
    ['browser', 2],
    ['android', 3],
    ['ios', 4],
  ] as const)('offers what works in %s', async (where, count) => {
    await show(where);
    expect(ways()).toHaveLength(count);
  });

  it('sends what Facebook tells', async () => {
    facebook.mockResolvedValue({ userID: 'f7', accessToken: 'a', expiresIn: 60 });
    await show('android');
    await tap('페이스북');
    const person = { id: 'f7', access_token: 'a', expires_in: 60, status: 'success', nickname: 'facebook user' };
    expect(getProviderUser).toHaveBeenCalledWith('facebook', 'f7', person);
    expect(navigateBack).toHaveBeenCalledWith('/myinfo', { replaceUrl: true });
  });

  it.each([
    ['leads nobody away who has left the page before Facebook has answered', ['/shops/1'], 0],
    ['leads on who has come back to the page by then', ['/shops/1', '/'], 1],
  ])('%s', async (_what, way, times) => {
    let answer = (_: object) => {};
    facebook.mockReturnValue(new Promise((resolve) => (answer = resolve)));
    await show('android');
    await tap('페이스북');
    fixture.destroy();
    for (const url of way) await TestBed.inject(Router).navigateByUrl(url);
    answer({ userID: 'f7' });
    await vi.waitFor(() => expect(saveSignIn).toHaveBeenCalled());
    await new Promise((resolve) => setTimeout(resolve));
    expect(navigateBack).toHaveBeenCalledTimes(times);
  });

  it.each([
    [{ familyName: 'Kim', givenName: 'Mina' }, 'Kim Mina'],
    [{ familyName: 'Lee', givenName: 'Ann', middleName: 'B' }, 'B Lee Ann'],
    [{ givenName: 'Mina' }, 'apple user'],
    [undefined, 'apple user'],
  ])('makes a name out of what Apple says: %j', async (fullName, nickname) => {
    apple.mockResolvedValue({ user: 'a7', identityToken: 'i', fullName });
    await show('ios');
    await tap('Apple');
    const person = { id: 'a7', access_token: 'i', expires_in: 3000, status: 'success', nickname };
    expect(getProviderUser).toHaveBeenCalledWith('apple', 'a7', person);
  });

  it('tells why Apple failed, and never asks Apple’s users for an e-mail address', async () => {
    await show('ios');
    apple.mockRejectedValue({ localizedDescription: 'Cancelled' });
    await tap('Apple');
    apple.mockResolvedValue({ user: 'a7', identityToken: 'i' });
    getProviderUser.mockReturnValue(throwError(() => 'require_email'));
    await tap('Apple');
    expect(toasts.dangerTopToast.mock.calls).toEqual([
      ['애플 로그인에 실패하였습니다 [Cancelled]'],
      ['애플 로그인에 실패하였습니다'],
    ]);
  });
});
