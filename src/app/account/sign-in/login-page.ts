import {
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  Injector,
  inject,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { NavigationEnd, Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { NavController } from '@ionic/angular/nav-controller';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { callOutline, chatbubble, logoApple, logoFacebook } from 'ionicons/icons';
import { filter, firstValueFrom } from 'rxjs';

import { closeOverlays } from '@/core/device/back-closes-overlays';
import { environment } from '@/core/environment';
import { LoginEventService } from '@/core/events/login-event-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { LazyLoadScriptService } from '@/core/language/lazy-load-script-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Auth } from '@/core/user/auth';
import { AppleSignIn, AppleUser } from '@/platform/apple-sign-in';
import { Facebook } from '@/platform/facebook';
import { Shell } from '@/platform/shell';
import { busy } from '@/shared/once/busy';
import { pageOf, stepsBack } from '@/shared/once/way-back';
import { PageHeader } from '@/shared/page/page-header';
import { KakaoService, ProviderAuth } from '@/shared/share/kakao-service';

import { authLogin } from './auth-login';
import { openForgotPassword, openPhoneLogin, openProviderEmail } from './open-session-modals';
import { PasswordInput } from './password-input';
import { RecaptchaService } from './recaptcha-service';
import { SessionEventService } from './session-event-service';

/** Sign-in providers, by their names in the backend. */
type Provider = 'kakao' | 'facebook' | 'apple';

const checking = '인증 정보 확인 중입니다.\n잠시만 기다려주세요';
/** What the backend says when the provider gave no e-mail address. */
const needsEmail = 'require_email';

/** The sign-in page: e-mail, phone, KakaoTalk, Facebook or Apple. */
@Component({
  selector: 'app-login',
  imports: [Icon, IonContent, PageHeader, PasswordInput, ReactiveFormsModule, RouterLink, TranslatePipe],
  templateUrl: './login-page.html',
  styleUrl: './login-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoginPage {
  private readonly appleSignIn = inject(AppleSignIn);
  private readonly auth = inject(Auth);
  private readonly changes = inject(ChangeDetectorRef);
  private readonly facebook = inject(Facebook);
  private readonly kakaoService = inject(KakaoService);
  private readonly modals = inject(ModalController);
  private readonly navigation = inject(NavController);
  private readonly recaptchaService = inject(RecaptchaService);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  protected readonly shell = inject(Shell);
  protected readonly icons = { callOutline, chatbubble, logoApple, logoFacebook };

  protected readonly appName = environment.appName;
  protected readonly loginForm = inject(FormBuilder).nonNullable.group({
    email: ['', [Validators.required, Validators.email]],
    password: ['', Validators.required],
  });
  /** Said beside the field until something else is typed; the toast is soon gone. */
  protected readonly isRefused = signal(false);
  protected readonly loading = busy({ overlay: true });
  private readonly here = pageOf(this.router);
  /** The page to return to after signing in, also by way of signing up. */
  private origin = '/myinfo';
  private stepBack = () => false;
  /** Another user was signed out meanwhile: only a reload removes their pages under this one. */
  private isReplacing = false;
  protected readonly authLogin = authLogin(() => this.leave());

  constructor() {
    const injector = inject(Injector);
    this.loginForm.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.isRefused.set(false));
    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd && event.urlAfterRedirects.includes('/session/login')),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.fill('');
        const { previousNavigation, extras } = this.router.lastSuccessfulNavigation()!;
        const before = previousNavigation?.finalUrl?.toString();
        // A link from outside, such as one to an order in a chat, has no page before it.
        if (!before) this.origin = (extras.state?.['wanted'] as string | undefined) ?? this.origin;
        if (!before || before.startsWith('/session')) return;
        this.origin = before;
        // Without the Navigation API, a step back might only remove an overlay's entry.
        if ('navigation' in window) this.stepBack = runInInjectionContext(injector, stepsBack);
      });
    inject(LoginEventService)
      .getLogoutBeforeObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(() => (this.isReplacing = true));
    inject(SessionEventService)
      .getRegisteredObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(({ email }) => this.fill(email));
    if (!this.shell.isNative) {
      inject(LazyLoadScriptService)
        .loadScript(environment.kakaoScript)
        .subscribe({ next: () => this.kakaoService.init(), error: () => {} });
    }
  }

  protected async onSubmit(): Promise<void> {
    const token = await this.recaptchaService.askFor('login');
    if (token) await this.login(token);
  }

  protected async login(token: string): Promise<void> {
    if (this.loginForm.invalid) return;
    const { email, password } = this.loginForm.getRawValue();
    const failure = await this.signIn(
      () => this.auth.login(email, password, token),
      '로그인 중입니다. \n잠시만 기다려주세요',
    );
    this.isRefused.set(failure === 'The given data was invalid.');
  }

  protected async providerLogin(provider: Provider): Promise<void> {
    if (this.loading() || provider !== 'kakao') return;
    let person: ProviderAuth;
    try {
      person = await this.kakaoService.login();
    } catch {
      void this.toastService.warningMiddleToast('카카오톡 로그인에 실패 하였습니다');
      return;
    }
    await this.signInWith(provider, person);
  }

  protected async facebookLogin(): Promise<void> {
    if (this.loading()) return;
    let person: ProviderAuth;
    try {
      const { userID, accessToken, expiresIn } = await this.facebook.login(['public_profile', 'email']);
      person = {
        id: userID,
        access_token: accessToken,
        expires_in: expiresIn,
        status: 'success',
        nickname: 'facebook user',
      };
    } catch {
      void this.toastService.warningMiddleToast('페이스북 로그인에 실패하였습니다');
      return;
    }
    await this.signInWith('facebook', person);
  }

  protected async appleLogin(): Promise<void> {
    if (this.loading()) return;
    let apple: AppleUser;
    try {
      apple = await this.appleSignIn.signIn();
    } catch (error) {
      const { localizedDescription, message } = error as { localizedDescription?: string; message?: string };
      void this.toastService.dangerTopToast(
        `${this.translate.instant('애플 로그인에 실패하였습니다')} [${localizedDescription ?? message ?? ''}]`,
      );
      return;
    }
    const person: ProviderAuth = {
      id: apple.user,
      access_token: apple.identityToken,
      expires_in: 3000,
      status: 'success',
      nickname: appleName(apple),
    };
    const failure = await this.signIn(() => this.kakaoService.getProviderUser('apple', person.id, person), checking);
    if (failure === needsEmail) void this.toastService.dangerTopToast('애플 로그인에 실패하였습니다');
  }

  protected async presentForgotPasswordModal(): Promise<void> {
    const { data } = await openForgotPassword(this.modals);
    if (data?.state !== 'send') return;
    this.loginForm.controls.email.setValue(data.email);
    this.changes.markForCheck();
  }

  protected async presentPhoneLoginModal(): Promise<void> {
    const { role } = await openPhoneLogin(this.modals);
    if (role === 'login') await this.leave();
  }

  private async signInWith(provider: Provider, person: ProviderAuth): Promise<void> {
    const ask = () => this.kakaoService.getProviderUser(provider, person.id, person);
    if ((await this.signIn(ask, checking)) === needsEmail) await this.presentProviderEmailModal(provider, person);
  }

  private async presentProviderEmailModal(provider: Provider, providerAuth: ProviderAuth): Promise<void> {
    const { data } = await openProviderEmail(this.modals, providerAuth);
    if (data?.state !== 'save') return;
    const person = data.providerAuth;
    await this.signIn(() => this.kakaoService.getProviderUser(provider, person.id, person), checking);
  }

  /** Resolves to the backend's error text, if it refused. */
  private async signIn(request: () => ReturnType<Auth['login']>, text: string): Promise<string | undefined> {
    const attempt = async () => {
      try {
        await this.authLogin(await firstValueFrom(request()));
        return undefined;
      } catch (failure) {
        // Not an error yet: the user is asked for the address next.
        if (failure === needsEmail) return needsEmail;
        throw failure;
      }
    };
    return this.loading.run(attempt, text).catch(String);
  }

  /** Returns to the previous page, and takes the form out of the history. */
  private async leave(): Promise<void> {
    // Who has left and come back sees a new form, and is led on, too.
    if (pageOf(this.router) !== this.here) return;
    await closeOverlays();
    if (this.isReplacing) location.replace(this.origin);
    else if (!this.stepBack()) await this.navigation.navigateBack(this.origin, { replaceUrl: true });
  }

  private fill(email: string): void {
    this.loginForm.reset({ email, password: '' });
    this.changes.markForCheck();
  }
}

function appleName({ fullName }: AppleUser): string {
  if (!fullName?.familyName) return 'apple user';
  return [fullName.middleName, fullName.familyName, fullName.givenName].filter(Boolean).join(' ');
}
