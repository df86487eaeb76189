import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import {
  EMPTY,
  Observable,
  Subject,
  Subscription,
  distinctUntilChanged,
  filter,
  mergeMap,
  race,
  repeat,
  retry,
  switchMap,
  throwError,
  timer,
} from 'rxjs';

import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { Id, noAnswer } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';
import { Network } from '@/platform/network';
import { Shell } from '@/platform/shell';

import type { Client } from './client';
import { ConnectionStatus } from './records';
import { RealtimeDatabase, isRefusal } from './realtime-database';
import { serverTime } from './updates';

const longestPause = 60_000;

/** Conversations and the order tab show a lost connection themselves. */
const showsItself = (url: string) => url.includes('/chats/') || /^\/order($|[/?])/.test(url);

/** Tells whether a realtime write would arrive now, and keeps the signed-in user's presence. */
@Injectable({ providedIn: 'root' })
export class ConnectService {
  private readonly database = inject(RealtimeDatabase);
  private readonly destroyed = inject(DestroyRef);
  private readonly network = inject(Network);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  private readonly connectRefHome = environment.production ? '/connection' : '/test/connection';
  private readonly disconnects = new Subject<boolean>();
  private readonly returns = new Subject<void>();
  private ownPresence = new Subscription();
  private currentUrl = '';
  private client?: Client;
  private isOpen = false;
  /** How many this page has had. */
  private connections = 0;

  /** Tells that the database, the network or the app itself has come back: what failed may succeed now. */
  readonly back: Observable<void> = this.returns.asObservable();
  readonly isConnect = signal(true);
  readonly firebaseDisconnect = signal(false);
  readonly hasNotFirebaseAuth = signal(false);
  /** Raises the banner, which stays until the page is loaded again. */
  readonly networkDisconnect = signal(false);

  init(): void {
    this.currentUrl = this.router.url;
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(({ urlAfterRedirects }) => {
      this.currentUrl = urlAfterRedirects;
    });
    this.network.status.pipe(takeUntilDestroyed(this.destroyed)).subscribe((connected) => {
      this.isConnect.set(connected);
      if (connected) this.comeBack();
      else if (!showsItself(this.currentUrl)) this.networkDisconnect.set(true);
    });
    this.shell.resume.pipe(takeUntilDestroyed(this.destroyed)).subscribe(() => this.comeBack());
    this.disconnects
      .pipe(
        switchMap((isCut) => (isCut ? this.answers() : EMPTY)),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(() => this.client?.reconnect());
    // Starts with the first use of the database.
    this.database.opened.subscribe((client) => {
      this.client = client;
      client.onSignIn(
        (signedIn) => {
          this.hasNotFirebaseAuth.set(!signedIn);
          void this.appear();
        },
        (error) => console.warn('realtime sign-in state', error),
      );
      client.onConnection((isOpen) => {
        this.isOpen = isOpen;
        if (isOpen) this.connections++;
        this.firebaseDisconnect.set(!isOpen);
        this.disconnects.next(!isOpen);
        void this.appear();
        if (isOpen) this.returns.next();
      });
    });
  }

  async setOnline(userId: Id): Promise<void> {
    this.stayOnline(userId);
    await this.database.set(this.presence(userId), status('online'));
  }

  async setOffline(userId: Id): Promise<void> {
    this.ownPresence.unsubscribe();
    await this.database.set(this.presence(userId), status('offline'));
  }

  /** The server writes "offline" when this connection ends, however it ends. */
  async addOfflineStatus(userId: Id): Promise<void> {
    const client = await this.database.open();
    await client.whenGone(this.presence(userId), status('offline'));
    await this.setOnline(userId);
  }

  /**
   * Repeats a request until it is answered: less and less often, but at once when the line or the app is back.
   *
   *   this.shopService.getMyshopIds().pipe(this.connectService.untilAnswered())
   *
   * With `orRefused`, a refusal of the backend ends this, too.
   */
  untilAnswered<T>({ orRefused = false } = {}) {
    return retry<T>({
      delay: (reason, failures) =>
        orRefused && reason !== noAnswer
          ? throwError(() => reason as unknown)
          : race(timer(Math.min(1000 * 2 ** failures, longestPause)), this.returns),
    });
  }

  disconnectRealtime(): boolean {
    return this.firebaseDisconnect() || this.hasNotFirebaseAuth() || !this.isConnect();
  }

  getUserConnectionStatusObservable(userId: Id): Observable<ConnectionStatus | null> {
    return this.database.value(this.presence(userId));
  }

  async checkFbStatus(timeout = 3000, attempt = 1, attempts = 3): Promise<boolean> {
    const { connections } = this;
    const answered = this.database
      .open()
      .then((client) => client.read(`${this.connectRefHome}/ping`))
      .catch((error: unknown) => {
        // A refusal is an answer, too.
        if (!isRefusal(error)) throw error;
      })
      .then(() => {
        this.firebaseDisconnect.set(false);
        return true;
      });
    const late = patience(timeout).then(() => false);
    if (await Promise.race([answered, late]).catch(() => false)) return true;
    answered.catch(() => {});
    // A connection that has opened since is an answer, too: on a slow line it loads people's lists before anything else.
    // Broken off, or after another sign-in, it would begin again with them.
    if (this.isOpen && connections < this.connections) return true;
    if (attempt < attempts) {
      // The first connection of a slow phone is still being made; breaking it off would only take longer.
      if (connections) await this.firebaseReset();
      return this.checkFbStatus(timeout, attempt + 1, attempts);
    }
    this.firebaseDisconnect.set(true);
    void this.toastService.warningLongMiddleToast('인터넷 연결이 불안정합니다');
    return false;
  }

  async firebaseReset(): Promise<void> {
    try {
      (await this.database.open()).reconnect();
    } catch (error) {
      console.warn('realtime connection', error);
    }
  }

  getFirebaseDisconnectObservable(): Observable<boolean> {
    return this.disconnects.asObservable();
  }

  /**
   * Emits when the database answers a plain request, though there is no connection. The client would wait half a minute
   * for one that was begun in a lift, or for a socket in an office that lets none through. When it begins anew, it does so
   * without a socket, and goes over to one if that opens. Only once for each return of the line: a slow one takes its time.
   */
  private answers(): Observable<boolean> {
    return timer(3000).pipe(
      mergeMap(() => this.client!.answers().catch(() => false)),
      repeat({ delay: (times) => timer(Math.min(1000 * times, longestPause)) }),
      distinctUntilChanged(),
      filter(Boolean),
    );
  }

  private comeBack(): void {
    // By itself the client may wait minutes before it tries again.
    if (!this.isOpen) this.client?.reconnect();
    this.returns.next();
  }

  /** Presence needs both, in whichever order they come: a connection, and somebody signed in on it. */
  private async appear(): Promise<void> {
    if (!this.isOpen || !this.client?.isSignedIn()) return;
    const user = await this.userService.getCurrentUser();
    if (user?.id) await this.addOfflineStatus(user.id).catch((error: unknown) => console.warn('presence', error));
  }

  /** Writes "online" again when another device of the same person has gone offline. */
  private stayOnline(userId: Id): void {
    this.ownPresence.unsubscribe();
    this.ownPresence = this.getUserConnectionStatusObservable(userId)
      .pipe(
        filter((now) => now?.state === 'offline' && this.isOpen),
        mergeMap(() =>
          this.database.set(this.presence(userId), status('online')).catch((error: unknown) => {
            // Refused: another window has signed in somebody else. Going on would never end.
            if (isRefusal(error)) throw error;
            console.warn('presence', error);
          }),
        ),
      )
      .subscribe({ error: (error: unknown) => console.warn('presence', error) });
  }

  private presence = (userId: Id) => `${this.connectRefHome}/status/${userId}`;
}

/** Waits in four parts, so that time in which the app is too busy to hear an answer hardly counts. */
async function patience(time: number): Promise<void> {
  for (let part = 0; part < 4; part++) await new Promise((resolve) => setTimeout(resolve, time / 4));
}

const status = (state: ConnectionStatus['state']): ConnectionStatus => ({ state, last_changed: serverTime });
