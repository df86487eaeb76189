import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { ToastService } from '@/core/feedback/toast-service';
import { BrowserHandle, BrowserWindow, WindowOptions } from '@/platform/browser-window';

const common = { zoom: 'no', location: 'no', footer: 'yes', transitionstyle: 'coververtical', usewkwebview: 'yes' };

const plain: Partial<WindowOptions> = {
  ...common,
  hidenavigationbuttons: 'yes',
  lefttoright: 'yes',
  hardwareback: 'yes',
  toolbarposition: 'bottom',
  toolbartranslucent: 'yes',
};

/** A payment must not be left by accident, nor remembered. */
const guarded: Partial<WindowOptions> = {
  ...common,
  hidenavigationbuttons: 'yes',
  hardwareback: 'no',
  clearcache: 'yes',
  clearsessioncache: 'yes',
  disallowoverscroll: 'yes',
  enableViewportScale: 'no',
};

const fixedViewport = `(() => {
  const meta = document.querySelector('meta[name="viewport"]');
  if (meta) meta.content = 'viewport-fit=cover, width=device-width, initial-scale=1.0, minimum-scale=1.0, maximum-scale=1.0, user-scalable=no';
})();`;

const backCloses = `(() => {
  const back = document.getElementById('back');
  if (back) back.addEventListener('click', () =>
    window.webkit?.messageHandlers?.cordova_iab?.postMessage(JSON.stringify({ action: 'close' })));
})();`;

/** Web pages over the app, on the device. In the browser screens open a window of their own. */
@Injectable({ providedIn: 'root' })
export class InAppBrowserService {
  private readonly browser = inject(BrowserWindow);
  private readonly toasts = inject(ToastService);
  private readonly translate = inject(TranslateService);

  blank(url: string, close = '닫기'): void {
    const page = this.open(url, close, plain);
    page.loadStop.subscribe(() => void page.executeScript(fixedViewport));
  }

  system(url: string | Promise<string>): void {
    void this.browser.openOutside(url);
  }

  payment = (url: string, close = '결제취소') => this.follow(url, close);
  content = (url: string, close = '닫기') => this.follow(url, close);

  private follow(url: string, close: string): BrowserHandle {
    const page = this.open(url, close, guarded);
    page.loadStop.subscribe(() => void page.executeScript(fixedViewport + backCloses));
    page.loadError.subscribe((error) => console.warn('page in the app', error));
    page.message.subscribe(({ data }) => {
      if (data?.action === 'close') void page.close();
    });
    return page;
  }

  private open(url: string, close: string, look: Partial<WindowOptions>): BrowserHandle {
    const page = this.browser.open(url, { ...look, closebuttoncaption: this.text(close) });
    page.refused.subscribe(() => void this.toasts.dangerTopToast('페이지를 열 수 없습니다'));
    return page;
  }

  private text = (key: string) => this.translate.instant(key) as string;
}
