import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { closeOutline } from 'ionicons/icons';

import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { Auth } from '@/core/user/auth';
import { DeviceToken, UserService } from '@/core/user/user-service';
import { NotificationService } from '@/realtime/notification-service';
import { PageHeader } from '@/shared/lists/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { deviceName } from './device-name';

interface UserToken extends DeviceToken {
  enable_push: boolean;
  device_name: string;
  isCurrentToken: boolean;
}

/** Where this account gets its push messages. */
@Component({
  selector: 'app-devices',
  imports: [DateToDayPipe, IonContent, IonIcon, IonToggle, PageHeader, TranslatePipe],
  template: `
    <ion-header appPage="내장비관리" back="/setting" />
    <ion-content>
      <ul class="rows">
        <li>
          <button class="row" type="button" (click)="logoutAll()">{{ '전체로그아웃' | translate }}</button>
        </li>
      </ul>
      @if (tokens().length) {
        <ul class="rows">
          @for (device of tokens(); track device.token) {
            <li class="row">
              <button
                class="round-button"
                type="button"
                [attr.aria-label]="'삭제' | translate"
                (click)="remove(device)"
              >
                <ion-icon name="close-outline" aria-hidden="true" />
              </button>
              <ion-toggle [checked]="device.enable_push" (ionChange)="toggle(device, $event.detail.checked)">
                <span [class.current]="device.isCurrentToken">
                  {{ device.device_name }}
                  @if (device.platform) {
                    ({{ device.platform }})
                  }
                  @if (device.isCurrentToken) {
                    &nbsp;{{ '현재장비' | translate }}
                  }
                </span>
                <small class="muted">{{ device.app_version }} {{ device.created_at | dateToDay }}</small>
              </ion-toggle>
            </li>
          }
        </ul>
      }
    </ion-content>
  `,
  styles: `
    ion-toggle {
      flex: 1;
      min-width: 0;
    }

    ion-toggle::part(label) {
      white-space: normal;
    }

    small {
      display: block;
    }

    .current {
      color: var(--good);
      font-weight: var(--weight-strong);
    }

    .round-button {
      margin-inline-start: calc(-1 * var(--space-3));
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DevicesPage implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly auth = inject(Auth);
  private readonly notificationService = inject(NotificationService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);

  protected readonly tokens = signal<UserToken[]>([]);

  constructor() {
    addIcons({ closeOutline });
  }

  ngOnInit(): void {
    void this.load();
  }

  protected toggle({ token }: UserToken, isOn: boolean): void {
    this.tokens.update((rows) => rows.map((row) => (row.token === token ? { ...row, enable_push: isOn } : row)));
    this.userService.updateDisabledPush(token, !isOn).subscribe({
      error: () => {
        void this.toastService.networkToast();
        void this.load();
      },
    });
  }

  protected remove({ token }: UserToken): void {
    void this.soundService.playSelection();
    void this.alertService.confirm('삭제하시겠습니까?', () => {
      this.notificationService.deletePushToken(token).subscribe({ next: () => void this.load(), error: () => {} });
    });
  }

  protected logoutAll(): void {
    void this.alertService.confirm(
      '로그아웃 하시겠습니까?',
      () => {
        this.auth.logoutApi().subscribe({
          next: () => void this.toastService.successTopToast('로그아웃 되었습니다'),
          error: () => {},
        });
      },
      '현재 장비를 제외한 모든 장비가 로그아웃 됩니다',
    );
  }

  private async load(): Promise<void> {
    const user = await this.userService.getCurrentUser();
    if (!user?.id) return;
    const current = await this.notificationService.getCachedPushToken();
    this.userService.getTokens(user.id).subscribe({
      next: (tokens) =>
        this.tokens.set(
          tokens.map((row) => ({
            ...row,
            enable_push: !row.disabled_push,
            device_name: deviceName(row.user_agent),
            isCurrentToken: row.token === current,
            platform: row.platform.replace(',capacitor', '').replace(',hybrid', ''),
          })),
        ),
      error: () => {},
    });
  }
}
