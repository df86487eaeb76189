import { Injectable, inject } from '@angular/core';
import { Observable, filter, fromEvent, map } from 'rxjs';

import { Shell } from './shell';

const externalLoad = 'external_load';

declare global {
  interface Window {
    handleOpenURL?: (url: string) => void;
  }
}

/** Other schemes bring people back from a provider's sign-in. KakaoTalk has one for both. */
const isLink = (url: string) => /^tovelo:|kakaolink/.test(url);

/** Links that open the app: its own scheme, and addresses of the public web app. */
@Injectable({ providedIn: 'root' })
export class AppLinks {
  private readonly shell = inject(Shell);

  /** The index page keeps the address and tells of it half a second later. */
  readonly schemeOpened: Observable<string> = fromEvent(document, 'myapp-deeplink').pipe(
    map(() => localStorage.getItem(externalLoad) ?? ''),
    filter((link) => !!link),
  );

  forgetScheme(): void {
    localStorage.removeItem(externalLoad);
  }

  readonly webOpened = new Observable<{ url: string; path: string }>((subscriber) => {
    if (!this.shell.isNative) return;
    void import('@capacitor/app').then(({ App }) =>
      App.addListener('appUrlOpen', ({ url }) => {
        if (/^https?:/.test(url)) {
          const { pathname, search } = new URL(url);
          subscriber.next({ url, path: pathname + search });
        } else if (isLink(url)) window.handleOpenURL?.(url);
      }),
    );
  });
}
