import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { AlertController } from '@ionic/angular/alert-controller';
import { LoadingController } from '@ionic/angular/loading-controller';
import { NavController } from '@ionic/angular/nav-controller';

import { ModalController } from '@/core/overlays/modal-controller';
import { PopoverController } from '@/core/overlays/popover-controller';
import { InstalledApp } from '@/platform/installed-app';
import { Shell } from '@/platform/shell';

import { BackbuttonEventService } from '../events/backbutton-event-service';
import { ToastService } from '../feedback/toast-service';
import { closeMenus } from './back-closes-overlays';

interface Overlay {
  componentProps?: Record<string, unknown>;
  dismiss(data?: unknown, role?: string): Promise<boolean>;
}

interface OverlayController {
  getTop(): Promise<Overlay | undefined>;
}

export type BackRule = 'shop' | 'exit' | 'home' | 'minimize' | 'back';

/** What the button does on a page. `/posts/7` and `/cart-basic` lead home, too. */
export function backRule(url: string): BackRule {
  if (/^\/shops\/\d+$/.test(url)) return 'shop';
  if (url.split(/[?#]/)[0] === '/') return 'exit';
  if (/^\/(post|cart|myinfo)/.test(url)) return 'home';
  if (url.startsWith('/order')) return 'minimize';
  return 'back';
}

/** Android's back button: first whatever lies over the page, then the page's own rule. */
@Injectable({ providedIn: 'root' })
export class BackbuttonService {
  private readonly app = inject(InstalledApp);
  private readonly backbuttonEventService = inject(BackbuttonEventService);
  private readonly loading = inject(LoadingController);
  private readonly navigation = inject(NavController);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly toastService = inject(ToastService);

  private readonly overlays: OverlayController[] = [
    inject(AlertController),
    inject(ActionSheetController),
    inject(PopoverController),
    inject(ModalController),
  ];

  private readonly timePeriodToExit = 2000;
  private lastTimeBackPress = 0;
  private isLocationBack = false;

  addEvent(): void | false {
    if (!this.shell.isAndroid) return false;
    window.addEventListener('popstate', () => {
      this.isLocationBack = true;
      setTimeout(() => (this.isLocationBack = false), 300);
    });
    document.addEventListener('backbutton', (event) => void this.handleBackButton(event));
    void this.app.takeBackButton();
    return undefined;
  }

  async handleBackButton(event: Event): Promise<void> {
    event.preventDefault();
    event.stopPropagation();
    for (const controller of this.overlays) if (await this.dismissIfPresent(controller)) return;
    if (await this.closeMenuIfOpen()) return;
    if (await this.loading.getTop()) return;

    switch (backRule(this.router.url)) {
      case 'shop':
        return this.backbuttonEventService.publishShopPagePop();
      case 'exit':
        return this.handleExitApp();
      case 'home':
        await this.router.navigateByUrl('/');
        return;
      case 'minimize':
        if (!this.isLocationBack) await this.app.minimize();
        return;
      case 'back':
        if (!(await this.navigation.pop())) this.followArrow();
    }
  }

  /** After a reload there is no history: uses the back arrow in the page's header. */
  private followArrow(): void {
    const arrow = document.querySelector<HTMLElement>('.ion-page:not(.ion-page-hidden) > ion-header ion-back-button');
    if (arrow) arrow.click();
    else void this.navigation.navigateBack('/');
  }

  async dismissIfPresent(controller: OverlayController): Promise<boolean> {
    try {
      const top = await controller.getTop();
      if (!top) return false;
      // Closes like a tap beside it, which answers nothing.
      if (!top.componentProps?.['blockBackbutton']) await top.dismiss(undefined, 'backdrop');
      return true;
    } catch (error) {
      console.warn('back button', error);
      return false;
    }
  }

  closeMenuIfOpen = (): Promise<boolean> => closeMenus();

  async handleExitApp(): Promise<void> {
    const now = Date.now();
    if (now - this.lastTimeBackPress < this.timePeriodToExit) {
      await this.app.exit();
      return;
    }
    // Set before the hint shows, so that a quick second press counts.
    this.lastTimeBackPress = now;
    await this.toastService.warningBottomToast('뒤로 버튼을 한번 더 누르시면 앱이 종료됩니다');
  }
}
