import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, mailOutline, storefrontOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { UserService } from '@/core/user/user-service';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';

import { AppContacts } from './app-contacts';
import { ContactPageService } from './contact-service';
import { openContactSave } from './open-contact-save';

/** How to reach the operator, and what others have asked. */
@Component({
  selector: 'app-contact',
  imports: [AppContacts, DateToDayPipe, Icon, IonContent, ListState, PageHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appPage="고객센터" />
    <ion-content class="grouped">
      <ul class="rows">
        <li>
          <button class="row" type="button" (click)="openContactSaveModal()">
            <app-icon [icon]="icons.mailOutline" />
            {{ '고객문의' | translate }}
            <app-icon class="end" [icon]="icons.chevronForward" />
          </button>
        </li>
        <li>
          <button class="row" type="button" (click)="gotoOwnerJoins()">
            <app-icon [icon]="icons.storefrontOutline" />
            {{ '가맹점 입점 문의' | translate }}
            <app-icon class="end" [icon]="icons.chevronForward" />
          </button>
        </li>
      </ul>

      <app-list-state [list]="index" skeleton="list" [failure]="failure" />
      @if (index.value(); as index) {
        @if (index.app_contacts.length) {
          <app-contacts [contacts]="index.app_contacts" />
        }
        @if (index.often_notices.length) {
          <h2 class="section-title">{{ '자주 찾는 질문' | translate }}</h2>
          <ul class="rows">
            @for (notice of index.often_notices; track notice.id) {
              <li>
                <a class="row" [routerLink]="['/notices', notice.id]">
                  <span class="cut-2">{{ notice.title }}</span>
                  <time class="end muted">{{ notice.created_at | dateToDay: '' : 'MM-DD' }}</time>
                </a>
              </li>
            }
          </ul>
        }
      }
    </ion-content>
  `,
  styles: `
    .section-title {
      padding: var(--space-4) var(--edge) var(--space-2);
    }

    .end {
      flex: none;
      font-size: var(--text-s);
    }

    app-icon.end {
      font-size: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ContactPage {
  private readonly contactPageService = inject(ContactPageService);
  private readonly modals = inject(ModalController);
  private readonly router = inject(Router);
  private readonly userService = inject(UserService);
  protected readonly icons = { chevronForward, mailOutline, storefrontOutline };
  protected readonly failure = '현재 네트워크 사정이 좋지 않습니다. 새로고침 하시거나 잠시후 다시 시도 부탁드립니다';

  protected readonly index = record(() => this.contactPageService.getIndex({ app_name: 'tovelo', category: 'user' }));

  constructor() {
    void this.index.refresh();
  }

  protected async openContactSaveModal(): Promise<void> {
    if (await this.isSignedIn()) await openContactSave(this.modals);
  }

  protected async gotoOwnerJoins(): Promise<void> {
    if (await this.isSignedIn()) await this.router.navigateByUrl('/onboard/onboard-register');
  }

  private async isSignedIn(): Promise<boolean> {
    const isKnown = !!(await this.userService.getCurrentUser())?.id;
    if (!isKnown) await this.router.navigateByUrl('/session/login');
    return isKnown;
  }
}
