import { Injectable, inject, signal } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Observable, Subject, filter } from 'rxjs';

import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { Id } from '@/core/records/common';
import { UserService } from '@/core/user/user-service';
import { Network } from '@/platform/network';

import { ConnectionStatus } from './records';
import { RealtimeDatabase } from './realtime-database';
import { serverTime } from './updates';

/** Conversations and the order tab show a lost connection themselves. */
const showsItself = (url: string) => url.includes('/chats/') || /^\/order($|[/?])/.test(url);

/** Tells whether a realtime write would arrive now, and keeps the signed-in user's presence. */
@Injectable({ providedIn: 'root' })
export class ConnectService {
  private readonly database = inject(RealtimeDatabase);
  private readonly network = inject(Network);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  private readonly connectRefHome = environment.production ? '/connection' : '/test/connection';
  private readonly disconnects = new Subject<boolean>();
  private currentUrl = '';
  private isOpen = false;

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
    this.network.status.subscribe((connected) => {
      this.isConnect.set(connected);
      if (!connected && !showsItself(this.currentUrl)) this.networkDisconnect.set(true);
    });
    // Nothing to watch before somebody needs the database.
    this.database.opened.subscribe((client) => {
      client.onSignIn(
        (signedIn) => {
          this.hasNotFirebaseAuth.set(!signedIn);
          void this.appear();
        },
        (error) => console.warn('realtime sign-in state', error),
      );
      client.onConnection((isOpen) => {
        this.isOpen = isOpen;
        this.firebaseDisconnect.set(!isOpen);
        this.disconnects.next(!isOpen);
        void this.appear();
      });
    });
  }

  async setOnline(userId: Id): Promise<void> {
    await this.database.set(this.presence(userId), status('online'));
  }

  async setOffline(userId: Id): Promise<void> {
    await this.database.set(this.presence(userId), status('offline'));
  }

  /** The server writes "offline" when this connection ends, however it ends. */
  async addOfflineStatus(userId: Id): Promise<void> {
    const client = await this.database.open();
    await client.whenGone(this.presence(userId), status('offline'));
    await this.setOnline(userId);
  }

  disconnectRealtime(): boolean {
    return this.firebaseDisconnect() || this.hasNotFirebaseAuth() || !this.isConnect();
  }

  getUserConnectionStatusObservable(userId: Id): Observable<ConnectionStatus | null> {
    return this.database.value(this.presence(userId));
  }

  async checkFbStatus(timeout = 3000, attempt = 1, attempts = 3): Promise<boolean> {
    const answered = this.database
      .open()
      .then((client) => client.read(`${this.connectRefHome}/ping`))
      .catch((error: Error) => {
        // A refusal is an answer too: the database is there, but nobody is signed in to it.
        if (!/permission/i.test(error.message)) throw error;
      })
      .then(() => {
        this.firebaseDisconnect.set(false);
        return true;
      });
    const late = new Promise<false>((resolve) => setTimeout(() => resolve(false), timeout));
    if (await Promise.race([answered, late]).catch(() => false)) return true;
    answered.catch(() => {});
    if (attempt < attempts) {
      await this.firebaseReset();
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

  /** Presence needs both, in whichever order they come: a connection, and somebody signed in on it. */
  private async appear(): Promise<void> {
    if (!this.isOpen || this.hasNotFirebaseAuth()) return;
    const user = await this.userService.getCurrentUser();
    if (user?.id) await this.addOfflineStatus(user.id).catch((error: unknown) => console.warn('presence', error));
  }

  private presence = (userId: Id) => `${this.connectRefHome}/status/${userId}`;
}

const status = (state: ConnectionStatus['state']): ConnectionStatus => ({ state, last_changed: serverTime });
