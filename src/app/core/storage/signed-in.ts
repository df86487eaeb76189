import { Injectable, inject } from '@angular/core';
import { Observable, defer, filter } from 'rxjs';

import { sameId } from '../records/same-id';
import { User } from '../records/user';
import { inTurn } from './in-turn';
import { StorageService } from './storage-service';

interface Account {
  user: User | null;
  token: string | null;
}

const userKey = 'tovelo:current_user';
const tokenKey = 'tovelo:token';
/** What is removed with the user: also their settings, what they typed and chose on pages, and their last order. */
const personalKeys = [
  userKey,
  'tovelo:settings',
  'tovelo:typed_door',
  'tovelo:cart_typed',
  'tovelo:ended_order',
  'tovelo:phone_code',
  'tovelo:courier_place',
];
const signal = 'tovelo:signed_in_at';

const isSame = (a: Account, b: Account) => sameId(a.user?.id, b.user?.id) || !(a.user?.id || b.user?.id);

/**
 * Who is signed in. The windows of a browser share this storage: after a change in another one, this page finishes its
 * requests as the user that it shows.
 */
@Injectable({ providedIn: 'root' })
export class SignedIn {
  private readonly storage = inject(StorageService);
  private readonly inTurn = inTurn();
  private here?: Account;

  async read(): Promise<Account> {
    const stored = await this.stored();
    if (!this.here || isSame(stored, this.here)) this.here = stored;
    return this.here;
  }

  /** The token of the user with whom the request began, even if they leave while its headers are read. */
  async readToken(): Promise<string | null> {
    const { here } = this;
    const now = await this.read();
    return (here && !isSame(here, now) ? here : now).token;
  }

  /** Counts once both are stored: a request in between would go without a token, and be refused. */
  begin(user: User, token: string): Promise<void> {
    return this.inTurn(async () => {
      await Promise.all([this.storage.set(userKey, user), this.storage.set(tokenKey, token)]);
      this.here = { user, token };
      this.tellOthers();
    });
  }

  saveUser(user: User): Promise<void> {
    return this.inTurn(async () => {
      // A late answer about the user before isn't stored.
      const isLate = sameId(user.id, this.here?.user?.id) && (await this.isOther());
      this.here = { user, token: this.here?.token ?? null };
      if (!isLate) await this.storage.set(userKey, user);
    });
  }

  saveToken(token: string): Promise<void> {
    return this.inTurn(async () => {
      this.here = { user: this.here?.user ?? null, token };
      await this.storage.set(tokenKey, token);
      this.tellOthers();
    });
  }

  removeUser(): Promise<void> {
    return this.inTurn(async () => {
      const isOther = await this.isOther();
      this.here = { user: null, token: this.here?.token ?? null };
      if (!isOther) await this.storage.removeMulti(personalKeys);
    });
  }

  remove(): Promise<void> {
    return this.inTurn(async () => {
      const isOther = await this.isOther();
      this.here = { user: null, token: null };
      if (isOther) return;
      await this.storage.removeMulti([...personalKeys, tokenKey]);
      this.tellOthers();
    });
  }

  /** Returns a function that tells whether the present sign-in has ended since. */
  follow(): () => boolean {
    const { here } = this;
    return () => !!here && here.token !== this.here?.token;
  }

  /** For requests about the user: drops the answer when somebody else has signed in since. */
  readonly personal = <T>(request: Observable<T>): Observable<T> =>
    defer(() => {
      const { here } = this;
      return request.pipe(filter(() => !here || isSame(here, this.here!)));
    });

  /** Whether another window has signed in somebody else, or signed this person out. */
  isReplaced(): Promise<boolean> {
    return this.inTurn(() => this.isOther());
  }

  /** Runs whenever another window has signed somebody in or out. */
  onOtherWindow(run: () => void): void {
    addEventListener('storage', ({ key }) => key === signal && run());
  }

  private async isOther(): Promise<boolean> {
    return !!this.here && !isSame(await this.stored(), this.here);
  }

  private async stored(): Promise<Account> {
    const [user, token] = await Promise.all([this.storage.getRecord<User>(userKey), this.storage.getText(tokenKey)]);
    return { user, token };
  }

  private tellOthers(): void {
    try {
      localStorage.setItem(signal, String(Date.now()));
    } catch {
      // A browser without storage shares nothing with its other windows.
    }
  }
}
