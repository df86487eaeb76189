import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { defineCustomElement } from '@ionic/core/components/ion-header.js';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

/**
 * The header of a page that somebody came to from another one. `back` is where the way back leads
 * when the app opened right here; buttons for the other end go inside.
 *
 *   <ion-header appPage="설정" back="/myinfo" />
 *
 * A page takes this instead of `IonHeader`: it must be the page's own child for the platform's
 * transition to move it.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-header[appPage]',
  imports: [IonBackButton, IonButtons, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start"><ion-back-button [defaultHref]="back()" /></ion-buttons>
      <ion-title>{{ appPage() | translate }}</ion-title>
      <ion-buttons slot="end"><ng-content /></ion-buttons>
    </ion-toolbar>
    <ng-content select="ion-toolbar" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageHeader {
  /** The title's translation key, or a text of the backend. */
  readonly appPage = input.required<string>();
  readonly back = input('/');

  constructor() {
    defineCustomElement();
  }
}

/**
 * The header of a modal:
 *
 *   <ion-header appModal="이름 변경" (closed)="close()" />
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-header[appModal]',
  imports: [Icon, IonButtons, IonTitle, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start">
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="closed.emit()">
          <app-icon [icon]="icon" />
        </button>
      </ion-buttons>
      <ion-title>{{ appModal() | translate }}</ion-title>
      <ion-buttons slot="end"><ng-content /></ion-buttons>
    </ion-toolbar>
    <ng-content select="ion-toolbar" />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalHeader {
  protected readonly icon = closeOutline;

  readonly appModal = input.required<string>();
  readonly closed = output();

  constructor() {
    defineCustomElement();
  }
}
