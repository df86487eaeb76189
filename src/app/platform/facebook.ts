import { Injectable, inject } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { Shell } from './shell';

export interface FacebookLogin {
  userID: string;
  accessToken: string;
  expiresIn: number;
}

interface FacebookPlugin {
  login(options: { permissions: string[] }): Promise<FacebookLogin>;
  logout(): Promise<void>;
}

/** Facebook's sign-in of the native shell. A shell without it has none to end. */
@Injectable({ providedIn: 'root' })
export class Facebook {
  private readonly shell = inject(Shell);
  private readonly load = nativePlugin<FacebookPlugin>('FacebookLogin');

  async login(permissions: string[]): Promise<FacebookLogin> {
    return (await this.load()).login({ permissions });
  }

  async logout(): Promise<void> {
    if (this.shell.isNative) await (await this.load()).logout().catch(() => undefined);
  }
}
