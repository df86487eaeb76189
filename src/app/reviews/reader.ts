import { Injectable, inject, signal } from '@angular/core';
import { merge } from 'rxjs';

import { LoginEventService } from '@/core/events/login-event-service';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';

/** Who is reading, for all cards of a list at once. */
@Injectable({ providedIn: 'root' })
export class Reader {
  private readonly current = signal<User | undefined>(undefined);
  readonly user = this.current.asReadonly();

  constructor() {
    const logins = inject(LoginEventService);
    void inject(UserService)
      .getCurrentUser()
      .then((user) => this.current.set(user ?? undefined));
    merge(logins.getLoginAfterObservable(), logins.getCurrentUserChangedObservable()).subscribe((user) =>
      this.current.set(user),
    );
    logins.getLogoutBeforeObservable().subscribe(() => this.current.set(undefined));
  }
}
