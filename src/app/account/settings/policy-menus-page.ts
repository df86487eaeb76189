import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronForward, documentTextOutline, locationOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { PageHeader } from '@/shared/page/page-header';

@Component({
  selector: 'app-policy-menus',
  imports: [Icon, IonContent, PageHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appPage="이용약관" />
    <ion-content>
      <ul class="rows">
        @for (menu of menus; track menu.path) {
          <li>
            <a class="row" [routerLink]="menu.path">
              <app-icon [icon]="menu.icon" />
              {{ menu.text | translate }}
              <app-icon class="end" [icon]="icon" />
            </a>
          </li>
        }
      </ul>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyMenusPage {
  protected readonly icon = chevronForward;
  protected readonly menus = [
    { text: '이용약관|본문', path: '/policy/terms', icon: documentTextOutline },
    { text: '개인정보처리방침', path: '/policy/privacy', icon: documentTextOutline },
    { text: '위치기반서비스이용약관', path: '/policy/location', icon: locationOutline },
  ];
}
