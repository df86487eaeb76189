import { ChangeDetectionStrategy, Component, OnInit, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline, desktopOutline, phonePortraitOutline, tabletPortraitOutline } from 'ionicons/icons';
import { firstValueFrom, from } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { Paged } from '@/core/records/common';
import { Auth } from '@/core/user/auth';
import { DeviceToken, UserService } from '@/core/user/user-service';
import { NotificationService } from '@/realtime/notifications/notification-service';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { pagedList } from '@/shared/once/paged-list';
import { PageHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { deviceName } from './device-name';

interface UserToken extends DeviceToken {
  enable_push: boolean;
  device_name: string;
  isCurrentToken: boolean;
  icon: string;
}

/** An icon for the device, by what is known of it. */
function iconOf({ platform, user_agent }: DeviceToken): string {
  if (/tablet|ipad/i.test(`${platform} ${user_agent}`)) return tabletPortraitOutline;
  return /desktop|windows nt|macintosh/i.test(`${platform} ${user_agent}`) ? desktopOutline : phonePortraitOutline;
}

/** Where this account gets its push messages. */
@Component({
  selector: 'app-devices',
  imports: [DateToDayPipe, Icon, IonContent, IonToggle, ListState, PageHeader, TranslatePipe],
  template: `
    <ion-header appPage="내장비관리" back="/setting" />
    <ion-content class="grouped">
      <app-list-state [list]="tokens" skeleton="chats" />
      @if (tokens.rows().length) {
        <ul class="rows">
          @for (device of tokens.rows(); track device.token) {
            <li class="row">
              <app-icon [icon]="device.icon" />
              <ion-toggle [checked]="device.enable_push" (ionChange)="toggle(device, $event.detail.checked)">
                <strong>{{ device.device_name || device.platform }}</strong>
                @if (device.isCurrentToken) {
                  <span class="tag good">{{ '현재장비' | translate }}</span>
                }
                <small class="muted">
                  @if (device.device_name && device.platform) {
                    {{ device.platform }} ·
                  }
                  {{ device.app_version }} · {{ device.created_at | dateToDay }}
                </small>
              </ion-toggle>
              <button
                class="round-button"
                type="button"
                [attr.aria-label]="('삭제' | translate) + ' ' + device.device_name"
                (click)="remove(device)"
              >
                <app-icon [icon]="icon" />
              </button>
            </li>
          }
        </ul>
      }
      <button class="button wide" type="button" (click)="logoutAll()">{{ '전체로그아웃' | translate }}</button>
    </ion-content>
  `,
  styles: `
    .row {
      min-height: 72px;
      padding-inline-end: var(--space-1);
    }

    .tag {
      margin-inline-start: var(--space-1);
    }

    small {
      display: block;
      font-size: var(--text-s);
    }

    .round-button {
      flex: none;
      margin-inline-start: calc(-1 * var(--space-2));
      color: var(--muted);
      font-size: 20px;
    }

    .wide {
      width: calc(100% - 2 * var(--edge));
      margin: 0 var(--edge);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DevicesPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly failures = inject(Failures);
  private readonly notificationService = inject(NotificationService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly icon = closeOutline;

  private readonly acting = busy({ overlay: true });
  protected readonly tokens = pagedList(() => from(this.load()));

  ngOnInit(): void {
    void this.tokens.refresh();
  }

  protected toggle({ token }: UserToken, isOn: boolean): void {
    const change = (next: (row: UserToken) => Partial<UserToken>) =>
      this.tokens.rows.update((rows) => rows.map((row) => (row.token === token ? { ...row, ...next(row) } : row)));
    change(() => ({ enable_push: isOn }));
    this.userService.updateDisabledPush(token, !isOn).subscribe({
      next: () => change(() => ({ disabled_push: !isOn })),
      error: (reason) => {
        this.failures.tell(reason);
        // Without a line the list can't be read again, either.
        change(({ disabled_push }) => ({ enable_push: !disabled_push }));
        void this.tokens.refresh();
      },
    });
  }

  protected remove({ token }: UserToken): void {
    void this.soundService.playSelection();
    void this.alertService.confirm('삭제하시겠습니까?', () => {
      void this.acting
        .run(() => this.notificationService.deletePushToken(token))
        .then(
          () => this.tokens.refresh(),
          () => undefined,
        );
    });
  }

  protected logoutAll(): void {
    void this.alertService.confirm(
      '로그아웃 하시겠습니까?',
      () => {
        void this.acting
          .run(() => this.auth.logoutApi())
          .then(
            () => this.toastService.successTopToast('로그아웃 되었습니다'),
            () => undefined,
          );
      },
      '현재 장비를 제외한 모든 장비가 로그아웃 됩니다',
    );
  }

  private async load(): Promise<Paged<UserToken>> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return { data: [], total: 0 };
    const current = await this.notificationService.getCachedPushToken();
    const tokens = await firstValueFrom(this.userService.getTokens(user.id));
    const data = tokens.map((row) => ({
      ...row,
      enable_push: !row.disabled_push,
      device_name: deviceName(row.user_agent),
      isCurrentToken: row.token === current,
      icon: iconOf(row),
      platform: (row.platform ?? '').replace(',capacitor', '').replace(',hybrid', ''),
    }));
    return { data, total: data.length };
  }
}
