import { HttpErrorResponse, HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { EnvironmentInjector, inject, runInInjectionContext } from '@angular/core';
import { Router } from '@angular/router';
import { NavController } from '@ionic/angular/nav-controller';
import { catchError, tap, throwError } from 'rxjs';

import { Network } from '@/platform/network';

import { openOverlays } from '../device/back-closes-overlays';
import { LoginEventService } from '../events/login-event-service';
import { AlertService } from '../feedback/alert-service';
import { Failures, notDone } from '../feedback/failures';
import { ToastService } from '../feedback/toast-service';
import { ApiError, noAnswer } from '../records/common';
import { SignedIn } from '../storage/signed-in';
import { Auth } from '../user/auth';
import { OtherAccount } from '../user/other-account';
import { RealtimeSession } from '../user/realtime-session';
import { isBackend, isQuiet, isUnanswered } from './api';

interface Failure {
  status: number;
  /** Empty when the answer says nothing. */
  message: string;
  /** Only the status line speaks, in its own English. */
  isUnsaid?: boolean;
  code?: string;
  url: string;
}

/**
 * Says what went wrong where the user can read it, and hands callers one text: the backend's own message.
 * Of what it can't judge it only takes a note: a list shows its failures itself, an action has them told.
 */
export const errorInterceptor: HttpInterceptorFn = (request, next) => {
  if (!isBackend(request)) return next(request);
  const injector = inject(EnvironmentInjector);
  const sent = request.headers.get('Authorization');
  return next(request).pipe(
    tap((event) => {
      if (event instanceof HttpResponse && isUnanswered(request, event.body)) throw new Error('an empty answer');
    }),
    catchError((error: HttpErrorResponse) => {
      const failure = read(error, request.url);
      // A backend that stumbles has said nothing, and is asked again.
      const hasStumbled = failure.status === 500 || isUndecided(failure.status);
      const isSaid = failure.message && !(isQuiet(request) && hasStumbled);
      const reason: ApiError = isSaid ? failure.message : noAnswer;
      // What answers here needs the HTTP client itself, so it is looked up only now.
      runInInjectionContext(injector, () => {
        const isTold = !(isQuiet(request) && failure.status > 401) && tell(failure, sent);
        inject(Failures).note(reason, isTold ? undefined : isSaid ? untold(failure) : noAnswer);
      });
      return throwError(() => reason);
    }),
  );
};

function read({ status, statusText, error }: HttpErrorResponse, url: string): Failure {
  // The words are the browser's or a gateway's, and below 400 they belong to a page that isn't ours.
  if (!(status >= 400 && status <= 500)) return { status, message: '', url };
  const { message, code } = fields(error);
  if (typeof message === 'string' && message) return { status, message, code, url };
  // Over HTTP/2 there is no status text, only Angular's filler. A refusal is an answer all the same.
  const refusal = status < 500 ? notDone : '';
  const said = statusText === 'Unknown Error' ? refusal : statusText;
  return { status, message: isUndecided(status) ? '' : said, isUnsaid: true, code, url };
}

/** A gateway that is out of time or patience has decided nothing. */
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

/** Answers whether people know now. */
function tell(failure: Failure, sent: string | null): boolean {
  const { status, message, isUnsaid, code } = failure;
  const toasts = inject(ToastService);
  switch (status) {
    case 0:
      inject(Network).doubt();
      return false;
    case 401:
      void signOut(isUnsaid || message === 'Unauthenticated.' ? '' : message, sent);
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

  // Whoever has signed out in another window, or made room for somebody else there, isn't refused but gone.
  if (await inject(OtherAccount).look()) return;
  const { user, token } = await signedIn.read();
  // The sign-in that asked may be over already, and another one have begun.
  if (!user?.id || sent !== (token ? `Bearer ${token}` : null)) return;
  void events.publishLogoutBefore(user);
  // While a user is stored, the realtime sign-in comes back by itself and the guards let people pass.
  await auth.logoutStorage();
  void Promise.allSettled([realtime.firebaseLogout(), auth.logoutFacebook()]);
  void toasts.dangerTopToast(message || '인증이 만료 되었습니다. 다시 로그인 부탁드립니다');
  // Nothing of theirs stays for whoever signs in next, neither over the page nor beneath it.
  for (const overlay of openOverlays()) void overlay.dismiss(undefined, 'backdrop');
  void navigation.navigateRoot('/session/login');
}
