import { Injectable, Injector, inject } from '@angular/core';

import type { PermissionResult } from '@/core/device/request-permission-modal';
import { pause } from '@/core/pause';
import { isPlace } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { Shell } from '@/platform/shell';

import { later, needing, started } from './start-up-later';

/** Asks for permissions at the start: for push messages, and for the position. */
@Injectable({ providedIn: 'root' })
export class StartUpQuestions {
  private readonly injector = inject(Injector);
  private readonly shell = inject(Shell);
  private readonly userService = inject(UserService);
  private readonly need = needing();

  isSearching = false;

  async setCurrentUserLocationAsDefault(): Promise<void> {
    this.isSearching = true;
    try {
      await (await this.need(later.firstPlace)).find();
    } finally {
      this.isSearching = false;
    }
  }

  async presentRequestPermissionModal(): Promise<void> {
    const [{ ModalController }, { RequestPermissionModal }] = await Promise.all([
      import('@/core/overlays/modal-controller'),
      import('@/core/device/request-permission-modal'),
    ]);
    const modal = await this.injector.get(ModalController).create({
      component: RequestPermissionModal,
      componentProps: { blockBackbutton: true },
    });
    void modal.onDidDismiss<PermissionResult>().then(({ role, data }) => {
      if (role === 'finish' && data?.location_granted) started(this.setCurrentUserLocationAsDefault());
    });
    await modal.present();
  }

  async requirePush(): Promise<void> {
    try {
      const permissions = await this.need(later.permissions);
      if (await permissions.isRemoteNotificationsEnabled()) return;
      await this.offerSettings(
        '알림 설정을 위해 설정 페이지로 이동하시겠습니까?',
        '주문 상태를 알려드리기 위해 푸시 알림이 필요합니다',
        () => permissions.switchToSettings(),
      );
    } catch (error) {
      console.warn('push prompt', error);
    }
  }

  async requireLocation(): Promise<void> {
    const why = '내 주위의 배달 맛집 정보를 찾기 위해선 위치 사용 동의 설정이 필요합니다';
    try {
      if (isPlace(await this.userService.getOrderShip())) return;
      const permissions = await this.need(later.permissions);
      const isOn = await permissions.isLocationEnabled();
      const isAvailable = await permissions.isLocationAvailable();
      await pause(1000);
      if (!isOn && this.shell.isAndroid) {
        await this.offerSettings('기기의 위치 서비스가 꺼져 있습니다. 위치 설정 화면으로 이동하시겠습니까?', why, () =>
          permissions.switchToLocationSettings(),
        );
      } else if (!isOn) {
        await (await this.need(later.alerts)).confirmOk('기기의 위치 서비스가 꺼져 있습니다', () => {});
      } else if (!isAvailable) {
        const status = (await permissions.getLocationAuthorizationStatus()) ?? '';
        if (status.toUpperCase() === 'NOT_REQUESTED') {
          started(permissions.requestLocationAuthorization(true));
          return;
        }
        await this.offerSettings(
          '내 주변 정보 확인을 위해 위치 권한이 필요합니다. 설정으로 이동하시겠습니까?',
          why,
          () => permissions.switchToSettings(),
        );
      }
    } catch (error) {
      console.warn('location prompt', error);
    }
  }

  private async offerSettings(header: string, message: string, open: () => Promise<void>): Promise<void> {
    await (await this.need(later.alerts)).confirm(header, () => started(open()), message, '이동');
  }
}
