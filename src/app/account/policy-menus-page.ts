import { ChangeDetectionStrategy, Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { chevronForward, documentTextOutline, locationOutline } from 'ionicons/icons';

import { PageHeader } from '@/shared/lists/page-header';

@Component({
  selector: 'app-policy-menus',
  imports: [IonContent, IonIcon, PageHeader, RouterLink, TranslatePipe],
  template: `
    <ion-header appPage="이용약관" />
    <ion-content>
      <ul class="rows">
        @for (menu of menus; track menu.path) {
          <li>
            <a class="row" [routerLink]="menu.path">
              <ion-icon [name]="menu.icon" aria-hidden="true" />
              {{ menu.text | translate }}
              <ion-icon class="end" name="chevron-forward" aria-hidden="true" />
            </a>
          </li>
        }
      </ul>
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PolicyMenusPage {
  protected readonly menus = [
    { text: '이용약관', path: '/policy/terms', icon: 'document-text-outline' },
    { text: '개인정보처리방침', path: '/policy/privacy', icon: 'document-text-outline' },
    { text: '위치기반서비스이용약관', path: '/policy/location', icon: 'location-outline' },
  ];

  constructor() {
    addIcons({ chevronForward, documentTextOutline, locationOutline });
  }
}
