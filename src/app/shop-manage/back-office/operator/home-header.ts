import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { defineCustomElement } from '@ionic/core/components/ion-header.js';
import { TranslatePipe } from '@ngx-translate/core';

import { EditorTabs } from '@/shop-manage/catalogue/fields/editor-tabs';

import { homeSegments } from '../dashboard/home-segments';
import { Home } from './home-parts';

/** The header of the homes of the operator's people: the parts of the page, and the search for a shop among them. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-header[appHome]',
  imports: [EditorTabs, IonBackButton, IonButtons, IonSearchbar, IonTitle, IonToolbar, TranslatePipe],
  template: `
    @let shops = appHome().shops;
    <ion-toolbar>
      <ion-buttons slot="start"><ion-back-button defaultHref="/" /></ion-buttons>
      <ion-title>{{ '상점매니저' | translate }}</ion-title>
    </ion-toolbar>
    <ion-toolbar>
      <app-editor-tabs
        class="whole"
        [name]="name()"
        [tabs]="segments"
        [disabled]="shops.waiting()"
        [(chosen)]="appHome().segment"
      />
    </ion-toolbar>
    @if (appHome().segment() === 'shop') {
      <ion-toolbar>
        <ion-searchbar
          showCancelButton="focus"
          enterkeyhint="search"
          [value]="shops.searchText()"
          [placeholder]="'검색어 입력' | translate"
          [cancelButtonText]="'취소|단추' | translate"
          (ionInput)="shops.searchText.set($event.detail.value ?? '')"
          (keydown.enter)="shops.search($event)"
        />
      </ion-toolbar>
    }
  `,
  styles: `
    :host {
      --page: 1120px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeHeader {
  readonly appHome = input.required<Home>();
  /** The prefix of the parts' ids. */
  readonly name = input.required<string>();

  protected readonly segments = homeSegments;

  constructor() {
    defineCustomElement();
  }
}
