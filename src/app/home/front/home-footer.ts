import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';
import { from } from 'rxjs';

import { openContactSave } from '@/account/settings/open-contact-save';
import { ThemeService } from '@/core/device/theme-service';
import { environment } from '@/core/environment';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { HomeAppInfo } from '@/core/records/home';
import { UserService } from '@/core/user/user-service';

/** The operator's business details, and ways to get in touch. */
@Component({
  selector: 'app-home-footer',
  imports: [Icon, RouterLink, TranslatePipe],
  template: `
    <nav [class.lines]="isLongText()">
      <a routerLink="/policy/menus">{{ '이용약관' | translate }}</a>
      <button type="button" (click)="openContactSaveModal()">{{ '고객문의' | translate }}</button>
      <a routerLink="/onboard/onboard-register">{{ '가맹점 입점 문의' | translate }}</a>
      <a routerLink="/contact">{{ '고객센터' | translate }}</a>
    </nav>
    <button type="button" [attr.aria-expanded]="isOpen()" (click)="isOpen.set(!isOpen())">
      @if (appInfo()?.biz_name; as name) {
        {{ name }}
      } @else {
        <i></i>
      }
      <app-icon [icon]="icon" [class.up]="isOpen()" />
    </button>
    @if (isOpen()) {
      <dl>
        @for (row of rows; track row.label) {
          <div>
            <dt>{{ row.label | translate }}</dt>
            <dd>
              @if (appInfo()?.[row.field]; as value) {
                <button type="button" (click)="openContactSaveModal()">{{ value }}</button>
              } @else {
                <i></i>
              }
            </dd>
          </div>
        }
        <div>
          <dt>{{ '개인정보담당자' | translate }}</dt>
          <dd>
            <a [href]="'mailto:' + email">{{ email }}</a>
          </dd>
        </div>
      </dl>
    }
  `,
  styleUrl: './home-footer.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeFooter {
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly icon = chevronDown;
  protected readonly email = environment.contactEmail;
  protected readonly isLongText = toSignal(from(inject(ThemeService).isLongText()), { initialValue: false });
  protected readonly isOpen = signal(false);

  readonly appInfo = input<HomeAppInfo>();

  protected readonly rows: { label: string; field: keyof HomeAppInfo }[] = [
    { label: '주소', field: 'biz_address' },
    { label: '대표자', field: 'biz_ceo_name' },
    { label: '사업자등록번호', field: 'biz_number' },
  ];

  protected async openContactSaveModal(): Promise<void> {
    if ((await this.userService.getCurrentUser())?.id) {
      await openContactSave(this.modals);
      return;
    }
    await this.router.navigateByUrl('/session/login');
    void this.toastService.warningTopToast('로그인이 필요한 서비스입니다');
  }
}
