import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { AppInfo, AppInfoService } from '@/core/device/app-info-service';
import { UnsavedWork } from '@/core/device/unsaved-work';
import { VersionService } from '@/core/device/version-service';
import { environment } from '@/core/environment';
import { pause } from '@/core/pause';
import { AppStorage } from '@/core/storage/app-storage';
import { UserService } from '@/core/user/user-service';
import { InstalledApp } from '@/platform/installed-app';
import { Shell } from '@/platform/shell';

import { later, needing, started } from './start-up-later';

const day = 86_400;

/** Whether this is the newest app, and whether it is the installed one. */
@Injectable({ providedIn: 'root' })
export class StartUpVersions {
  private readonly app = inject(InstalledApp);
  private readonly appInfoService = inject(AppInfoService);
  private readonly appStorage = inject(AppStorage);
  private readonly shell = inject(Shell);
  private readonly translate = inject(TranslateService);
  private readonly unsaved = inject(UnsavedWork);
  private readonly userService = inject(UserService);
  private readonly versionService = inject(VersionService);
  private readonly need = needing();

  settingAppInfo(): void {
    this.appInfoService.getAppInfo({ platform: this.shell.system }).subscribe({
      next: (info) => {
        started(this.checkAppVersion(info));
        started(this.appStorage.setIsAppReview(!!info.is_app_review));
      },
      error: () => {},
    });
  }

  async checkAppVersion({ version }: AppInfo): Promise<void> {
    if (!version) return;
    const installed = await this.app.version();
    if (installed) {
      await this.appStorage.setVersion(installed);
      if (this.versionService.compareVersions(version, installed) > 0) await this.offerStoreUpdate();
      return;
    }
    const accepted = await this.appStorage.getVersion();
    if (accepted && this.versionService.compareVersions(version, accepted) <= 0) return;
    await this.appStorage.setVersion(version);
    if (!accepted) return;
    await pause(2000);
    await this.unsaved.gone();
    await (await this.need(later.loading)).presentLoading('Tovelo 최신버전 설치중입니다');
    this.reload();
  }

  /** At most once a day, whatever the answer. */
  async recommendAppInstall(): Promise<void> {
    const last = await this.userService.getAppInstallTimestamp();
    if ((Date.now() - last) / 1000 <= day) return;
    await pause(4000);
    await this.userService.saveAppInstallTimestamp(Date.now());
    await (
      await this.need(later.alerts)
    ).offer(
      '앱을 설치 하시겠습니까?',
      () => this.open(storePage(this.shell.isIos)),
      'Tovelo 앱으로 간편하게 주문서비스를 이용하세요',
      '앱으로보기',
    );
  }

  reload(): void {
    location.reload();
  }

  private async offerStoreUpdate(): Promise<void> {
    await pause(2000);
    const { shell, app } = this;
    await (
      await this.need(later.alerts)
    ).confirm(
      ['앱이 최신 버전이 아닙니다.', '최신 버전으로 업데이트 해주세요']
        .map((text) => this.translate.instant(text) as string)
        .join(' '),
      () => app.openStorePage(shell.isAndroid ? environment.androidPackage : `id${environment.appStoreId}`),
      '',
      '마켓이동',
    );
  }

  private open(address: string): void {
    location.assign(address);
  }
}

const storePage = (isIos: boolean) =>
  isIos
    ? `https://apps.apple.com/app/id${environment.appStoreId}`
    : `https://play.google.com/store/apps/details?id=${environment.androidPackage}`;
