import { HttpErrorResponse, HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { catchError, tap, throwError, timeout } from 'rxjs';

import { Network } from '@/platform/network';

import { openOverlays } from '../device/back-closes-overlays';
import { LoginEventService } from '../events/login-event-service';
import { AlertService } from '../feedback/alert-service';
import { Failures, notDone } from '../feedback/failures';
import { ToastService } from '../feedback/toast-service';
import { ApiError, noAnswer, notSignedIn } from '../records/common';
import { SignedIn } from '../storage/signed-in';
import { Auth } from '../user/auth';
import { OtherAccount } from '../user/other-account';
import { RealtimeSession } from '../user/realtime-session';
import { isBackend, isQuiet, isUnanswered } from './api';

/** A request that hears nothing for so long counts as unanswered, or whoever waits for it would never ask again. */
const patience = 60_000;
/** The end of a picture may lie on the device for long, without a sign, before a slow line has taken it. */
const patienceWithFiles = 600_000;

interface Failure {
  status: number;
  /** Empty when the answer says nothing. */
  message: string;
  /** The backend gave no words of its own: the message is the status text, or stands in for it. */
  isUnsaid?: boolean;
  code?: string;
  url: string;
}

/**
 * Shows common errors to the user, and rejects with one text: the backend's own message. Other errors are only noted in
 * `Failures`: lists and actions show them themselves.
 */
export const errorInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isBackend(request)) return next(request);
  const injector = inject(EnvironmentInjector);
  const sent = request.headers.get('Authorization');
  // Without reports, an answer that takes a slow line longer than that would be cut off each time.
  return next(request.clone({ reportProgress: true })).pipe(
    timeout({
      each: request.body instanceof FormData ? patienceWithFiles : patience,
      with: () => throwError(() => new HttpErrorResponse({ url: request.url })),
    }),
    tap((event) => {
      if (event instanceof HttpResponse && isUnanswered(request, event.body)) throw new Error('an empty answer');
    }),
    catchError((error: HttpErrorResponse) => {
      const failure = read(error, request.url);
      // These leave the outcome open: what runs in the background asks again.
      const hasStumbled = failure.status === 500 || isUndecided(failure.status);
      const isSaid = failure.message && !(isQuiet(request) && hasStumbled);
      const reason: ApiError = isSaid ? failure.message : noAnswer;
      // These services need the HTTP client, so they can't be injected earlier.
      runInInjectionContext(injector, () => {
        const isTold = !(isQuiet(request) && failure.status > 401) && tell(failure, sent);
        inject(Failures).note(reason, isTold ? undefined : isSaid ? untold(failure) : noAnswer);
      });
      return throwError(() => reason);
    }),
  );
};

function read({ status, statusText, error }: HttpErrorResponse, url: string): Failure {
  // Any other status comes without the backend's words: from the browser, a gateway or a foreign page.
  if (!(status >= 400 && status <= 500)) return { status, message: '', url };
  const { message, code } = fields(error);
  if (typeof message === 'string' && message) return { status, message, code, url };
  // Over HTTP/2 there is no status text, only Angular's filler. Below 500 it is still a refusal.
  const refusal = status < 500 ? notDone : '';
  const said = status === 401 ? notSignedIn : statusText === 'Unknown Error' ? refusal : statusText;
  return { status, message: isUndecided(status) ? '' : said, isUnsaid: true, code, url };
}

/** A timeout or "too many requests": the backend has decided nothing. */
const isUndecided = (status: number) => status === 408 || status === 429;

/** A request that expects a text gets its failure as text too. */
function fields(body: unknown): { message?: unknown; code?: string } {
  if (typeof body !== 'string') return body ?? {};
  try {
    return (JSON.parse(body) as object | null) ?? {};
  } catch {
    return {};
  }
}

function untold(failure: Failure): string {
  const { status, message, isUnsaid } = failure;
  if (status === 404) return '더 이상 존재하지 않습니다';
  if (status === 422) return invalidText(failure);
  if (status === 403) return refusedText(failure);
  return isUnsaid ? notDone : message;
}

/** Returns whether the user has seen the error now. */
function tell(failure: Failure, sent: string | null): boolean {
  const { status, message, code } = failure;
  const toasts = inject(ToastService);
  switch (status) {
    case 0:
      inject(Network).doubt();
      return false;
    case 401:
      void signOut(message === notSignedIn ? '' : message, sent);
      return true;
    case 500:
      void toasts.networkToast();
      return true;
    case 422:
      if (code === 'require_shop_point') offerCharge();
      else void toasts.warningTopToast(invalidText(failure));
      return true;
    case 403:
      void toasts.dangerTopToast(refusedText(failure));
      return true;
    case 429:
      if (!message.includes('Too Many Attempts')) return false;
      void toasts.dangerTopToast('너무 많은 요청이 있습니다. 잠시후 다시 시도 해주세요');
      return true;
    default:
      return false;
  }
}

function invalidText({ message, isUnsaid, url }: Failure): string {
  if (!isUnsaid && message !== 'The given data was invalid.') return message;
  return url.includes('/login') ? '아이디 또는 비밀번호를 확인해주세요' : '잘못된 값을 입력 하였습니다';
}

function refusedText({ message, isUnsaid, url }: Failure): string {
  if (url.includes('/telephone/verify')) return '올바른 인증번호를 입력해주세요';
  return isUnsaid || message === 'This action is unauthorized.' ? '권한이 없습니다' : message;
}

function offerCharge(): void {
  const router = inject(Router);
  void inject(AlertService).confirm(
    '비즈머니가 부족합니다',
    () => void router.navigateByUrl('/shop-manage/request-points/new'),
    '비즈머니 충전 페이지로 이동하시겠습니까?',
    '이동',
  );
}

async function signOut(message: string, sent: string | null): Promise<void> {
  const signedIn = inject(SignedIn);
  const auth = inject(Auth);
  const events = inject(LoginEventService);
  const realtime = inject(RealtimeSession);
  const navigation = inject(NavController);
  const toasts = inject(ToastService);

  // Another window has changed the sign-in: `OtherAccount` loads this page anew.
  if (await inject(OtherAccount).look()) return;
  const { user, token } = await signedIn.read();
  // The refused request may belong to an earlier sign-in.
  if (!user?.id || sent !== (token ? `Bearer ${token}` : null)) return;
  void events.publishLogoutBefore(user);
  // First, or the realtime sign-in would come back, and the guards would let the user pass.
  await auth.logoutStorage();
  void Promise.allSettled([realtime.firebaseLogout(), auth.logoutFacebook()]);
  void toasts.dangerTopToast(message || '인증이 만료 되었습니다. 다시 로그인 부탁드립니다');
  // Closes the old user's overlays and pages before somebody else signs in.
  for (const overlay of openOverlays()) void overlay.dismiss(undefined, 'backdrop');
  void navigation.navigateRoot('/session/login');
}
