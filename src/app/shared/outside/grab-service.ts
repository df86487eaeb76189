import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { BrowserWindow } from '@/platform/browser-window';
import { Launcher } from '@/platform/launcher';
import { Shell } from '@/platform/shell';

import { PlacePoint, rideLink } from './ride-link';
import { WHERE_I_AM } from './where-i-am';

export type GrabScreen = 'BOOKING' | 'EXPRESS';

/** Hands a ride or a delivery to Grab. */
@Injectable({ providedIn: 'root' })
export class GrabService {
  private readonly alertService = inject(AlertService);
  private readonly browser = inject(BrowserWindow);
  private readonly launcher = inject(Launcher);
  private readonly shell = inject(Shell);
  private readonly soundService = inject(SoundService);
  private readonly whereIAm = inject(WHERE_I_AM);

  async openGrab(dropOff: PlacePoint, pickUp?: PlacePoint, screen: GrabScreen = 'BOOKING'): Promise<void> {
    const isMissing =
      this.shell.isNative && this.shell.isAndroid && !(await this.launcher.canLaunch(environment.grabPackage));
    if (!isMissing) return this._getPositionAndRedirectGrab(screen, dropOff, pickUp);
    await this.alertService.confirm(
      '그랩 설치페이지로 이동 하시겠습니까?',
      () => void this._getPositionAndRedirectGrab(screen, dropOff, pickUp),
      '그랩이 설치 되어있지 않습니다',
    );
  }

  _getPositionAndRedirectGrab(screen: GrabScreen, dropOff: PlacePoint, pickUp?: PlacePoint): Promise<void> {
    void this.soundService.playSelection();
    const nowhere = { lat: 0, lng: 0, address: '' };
    return this._openGrab(screen, dropOff, pickUp ?? this.whereIAm().catch(() => nowhere));
  }

  _openGrab(screen: GrabScreen, dropOff: PlacePoint, pickUp: PlacePoint | Promise<PlacePoint>): Promise<void> {
    return this.browser.openOutside(Promise.resolve(pickUp).then((from) => rideLink(screen, dropOff, from)));
  }
}
