import { Injectable, Injector, inject } from '@angular/core';
import { Router } from '@angular/router';
import type { ToastController } from '@ionic/angular/toast-controller';
import { TranslateService } from '@ngx-translate/core';

import { closeOverlays } from '../device/back-closes-overlays';
import { UrlService } from '../format/url-service';
import { pause } from '../pause';
import { noAnswer } from '../records/common';

type Toast = Awaited<ReturnType<ToastController['create']>>;
type Position = 'top' | 'middle' | 'bottom';
type Style = 'success' | 'warning' | 'danger';

const glance = 2500;

/**
 * Short messages over the screen. Texts are translation keys; one without an entry, such as a
 * message of the backend, shows as it is. An empty text shows nothing and answers false.
 */
@Injectable({ providedIn: 'root' })
export class ToastService {
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);
  private readonly urls = inject(UrlService);

  /** One push at a time: the next waits until this one could be read. */
  private lastPush: Promise<Toast | undefined> = Promise.resolve(undefined);

  successTopToast(text: string) {
    return this.show('top', 'success', 2000, text);
  }

  successMiddleToast(text: string) {
    return this.show('middle', 'success', 2000, text);
  }

  warningTopToast(text: string) {
    return this.show('top', 'warning', 2000, text);
  }

  warningMiddleToast(header: string, message?: string) {
    return this.show('middle', 'warning', 2000, header, message);
  }

  warningLongMiddleToast(header: string, message?: string) {
    return this.show('middle', 'warning', 4000, header, message);
  }

  /** Shown above `over`, where something else fills the screen's lower end. */
  warningBottomToast(text: string, over?: HTMLElement) {
    return this.show('bottom', 'warning', 1000, text, undefined, over);
  }

  dangerTopToast(text: string) {
    return this.show('top', 'danger', 2000, text);
  }

  dangerBottomToast(text: string) {
    return this.show('bottom', 'danger', 2000, text);
  }

  /** Stays until the caller closes it. */
  stayingToast(header: string, message: string) {
    return this.show('bottom', 'danger', 0, header, message);
  }

  networkToast() {
    return this.dangerTopToast(noAnswer);
  }

  /** A push message that arrives while the app is open. The caller has translated both texts. */
  async notificationToast(
    header: string,
    message: string,
    path?: string,
    duration = 4000,
    query?: string,
  ): Promise<Toast> {
    const { toasts } = await this.prepare();
    const toast = await toasts.create({
      header,
      message,
      duration,
      position: 'top',
      cssClass: ['app-notification-toast', ...(path ? [] : ['leads-nowhere'])],
      buttons: [
        { text: this.text('닫기'), role: 'cancel' },
        ...(path ? [{ text: this.text('이동'), handler: () => this.move(path, query) }] : []),
      ],
    });
    const shown = this.lastPush.then(async (earlier) => {
      await earlier?.dismiss();
      await toast.present();
    });
    this.lastPush = shown.then(
      () => Promise.race([toast.onDidDismiss(), pause(glance)]).then(() => toast),
      () => undefined,
    );
    await shown;
    return toast;
  }

  private move(path: string, query?: string) {
    setTimeout(async () => {
      await closeOverlays();
      void this.router.navigate([path], {
        queryParams: query ? this.urls.createObjFromURI(query) : {},
        // Replaces one conversation by the next, so that "back" leads to the list.
        replaceUrl: this.router.url.includes('/chats/'),
      });
    }, 500);
  }

  private async show(
    position: Position,
    style: Style,
    duration: number,
    text: string,
    more?: string,
    over?: HTMLElement,
  ): Promise<Toast | false> {
    if (!text) return false;
    const { toasts, alertCircle, checkmarkCircle } = await this.prepare();
    const toast = await toasts.create({
      ...(more ? { header: this.text(text), message: this.text(more) } : { message: this.text(text) }),
      duration,
      position,
      ...(over && { positionAnchor: over }),
      // No icon for warnings, as they also bring good news.
      ...(style === 'warning' ? {} : { icon: style === 'success' ? checkmarkCircle : alertCircle }),
      cssClass: [
        'app-toast',
        ...(over ? [] : [`app-toast-${position}`]),
        `app-toast-${style}`,
        ...(more ? ['app-toast-pair'] : []),
      ],
    });
    await toast.present();
    return toast;
  }

  /** Toasts load apart from the first screen, but early enough to tell of a lost connection. */
  async prepare() {
    const [{ ToastController }, icons] = await Promise.all([
      import('@ionic/angular/toast-controller'),
      import('./toast-icons'),
    ]);
    return { ...icons, toasts: this.injector.get(ToastController) };
  }

  private text(key: string) {
    return this.translate.instant(key) as string;
  }
}
