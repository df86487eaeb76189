import { Injectable } from '@angular/core';

import { nativePlugin } from './native-plugin';

export interface AppleUser {
  user: string;
  identityToken: string;
  fullName?: { givenName?: string; middleName?: string; familyName?: string };
}

interface ApplePlugin {
  signIn(options: { scopes: ('fullName' | 'email')[] }): Promise<AppleUser>;
}

/** Sign in with Apple; only iOS devices have it. */
@Injectable({ providedIn: 'root' })
export class AppleSignIn {
  private readonly load = nativePlugin<ApplePlugin>('SignInWithApple');

  async signIn(): Promise<AppleUser> {
    return (await this.load()).signIn({ scopes: ['fullName', 'email'] });
  }
}
