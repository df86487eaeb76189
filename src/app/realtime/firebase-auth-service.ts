import { Injectable, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SignedIn } from '@/core/storage/signed-in';
import { Auth } from '@/core/user/auth';
import { OtherAccount } from '@/core/user/other-account';
import { UserService } from '@/core/user/user-service';

import { ClientError, ClientErrorService } from './client-error-service';
import { ConnectService } from './connect-service';
import { RealtimeDatabase } from './realtime-database';

/** Never the same: after an outage, thousands of phones would ask at the same moment. */
const pause = () => 20_000 + 20_000 * Math.random();

const explanations: Record<string, string> = {
  'auth/network-request-failed': '네트워크 연결에 실패했습니다. 인터넷 상태를 확인해 주세요',
  'auth/invalid-custom-token': '잘못된 인증 토큰입니다',
  'auth/user-disabled': '이 계정은 비활성화되어 있습니다. 고객센터로 문의해 주세요',
};

/** Signs the app in to the realtime database whenever somebody is signed in to the app. */
@Injectable({ providedIn: 'root' })
export class FirebaseAuthService {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly clientErrorService = inject(ClientErrorService);
  private readonly connectService = inject(ConnectService);
  private readonly database = inject(RealtimeDatabase);
  private readonly loginEventService = inject(LoginEventService);
  private readonly otherAccount = inject(OtherAccount);
  private readonly signedIn = inject(SignedIn);
  private readonly userService = inject(UserService);

  private underWay = 0;
  private isIn = false;
  private isExplained = false;
  private question?: ReturnType<AlertService['confirm']>;
  private next?: ReturnType<typeof setTimeout>;

  async init(): Promise<void> {
    this.connectService.back.subscribe(() => void (this.isIn || this.signInAgain()));
    // The live lists have ended, and begin again with the next sign-in, however long the line is away.
    this.loginEventService.getLogoutFailedObservable().subscribe(() => (this.isIn = false));
    if ((await this.userService.getCurrentUser())?.id) await this.tryFirebaseLogin();
    this.database.opened.subscribe((client) => {
      client.onSignIn(
        (signedIn) => {
          if (signedIn) return;
          this.isIn = false;
          void this.signInAgain();
        },
        (error) => console.warn('realtime sign-in state', error),
      );
    });
  }

  /** Never rejects: a failure is tried once more, then reported and explained, and tried again from time to time. */
  async tryFirebaseLogin(retry = true): Promise<void> {
    this.underWay++;
    const hasEnded = this.signedIn.follow();
    try {
      // Opened early, so that the connection is watched even when the backend can't be reached.
      this.database.open().catch((error: unknown) => console.warn('realtime client', error));
      await this.firebaseLogin(await firstValueFrom(this.auth.getFirebaseCustomToken()));
    } catch (error) {
      // After a sign-out there is no error to show, and a new user gets a try of their own.
      if (retry || hasEnded()) this.tryLater();
      else {
        this.explain(error);
        clearTimeout(this.next);
        this.next = setTimeout(() => void (this.isIn || this.signInAgain(false)), pause());
      }
    } finally {
      this.underWay--;
    }
  }

  async firebaseLogin(token: string, announce = true) {
    this.underWay++;
    this.isIn = false;
    try {
      if (announce) this.loginEventService.publishFirebaseLoginBefore();
      const result = await (await this.database.open()).signIn(token);
      this.isIn = true;
      this.isExplained = false;
      void this.question?.then((alert) => alert.dismiss());
      this.question = undefined;
      if (announce) this.loginEventService.publishFirebaseLoginAfter();
      return result;
    } finally {
      this.underWay--;
    }
  }

  async firebaseLogout(): Promise<void> {
    await (await this.database.open()).signOut();
  }

  reload(): void {
    location.reload();
  }

  /** Not during a sign-in: the first report of the state comes before that has ended. */
  async signInAgain(retry = true): Promise<void> {
    // The windows of a browser share this sign-in: only the latest user may renew it.
    if (this.underWay || (await this.otherAccount.look())) return;
    if ((await this.userService.getCurrentUser())?.id) await this.tryFirebaseLogin(retry);
  }

  private tryLater(): void {
    this.underWay++;
    setTimeout(() => {
      this.underWay--;
      // Does nothing for somebody who has signed out meanwhile.
      void this.signInAgain(false);
    }, 1000);
  }

  private explain(error: unknown): void {
    if (!this.connectService.isConnect() || this.isExplained) return;
    this.isExplained = true;
    const { message, name, code, stack } = (error ?? {}) as ClientError;
    this.clientErrorService.add({ message, name, code, stack }).subscribe({
      error: (failure: unknown) => console.warn('error report', failure),
    });
    this.question = this.alertService.confirm(
      '실시간 데이터 베이스 접속에 실패하였습니다. 새로고침 하시겠습니까?',
      () => this.reload(),
      explanations[code ?? ''] ?? known({ CODE: code, NAME: name, MESSAGE: message }),
    );
  }
}

/** The error's details, for which support asks; empty when there are none. */
const known = (facts: Record<string, string | undefined>): string =>
  Object.entries(facts)
    .flatMap(([name, fact]) => (fact ? [`[${name}] ${fact}`] : []))
    .join('\n');
