import { Injectable, inject } from '@angular/core';

import { UserService } from '@/core/user/user-service';

/** Where a layout depends on the language. */
@Injectable({ providedIn: 'root' })
export class ThemeService {
  private readonly users = inject(UserService);

  /** Whether the user's language has words that need more room than Korean's. */
  async isLongText(): Promise<boolean> {
    return ['vi', 'en', 'th'].includes(await this.users.getLocale());
  }

  hideSlide(): boolean {
    return false;
  }
}
