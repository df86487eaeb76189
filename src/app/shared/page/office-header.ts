import { ChangeDetectionStrategy, Component, WritableSignal, computed, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { defineCustomElement } from '@ionic/core/components/ion-header.js';
import { TranslatePipe } from '@ngx-translate/core';

import { BreadcrumbDefault } from './breadcrumb-default';

/** A list that follows its search field with "enter". */
export interface Searched {
  readonly searchText: WritableSignal<string>;
  search(event: Event): void;
}

/**
 * The header of the owners' and the operator's pages: the way back, and the path to the page. The page's own buttons
 * and further toolbars go inside. With `search` it has the search field of that list.
 *
 *   <ion-header appOffice="충전요청내역" [search]="list"><a class="round-button" …></ion-header>
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-header[appOffice]',
  imports: [BreadcrumbDefault, IonBackButton, IonButtons, IonSearchbar, IonToolbar, TranslatePipe],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start"><ion-back-button [defaultHref]="back()" /></ion-buttons>
      <app-breadcrumb-default [links]="links()" />
      <ion-buttons slot="end"><ng-content /></ion-buttons>
    </ion-toolbar>
    @if (search(); as list) {
      <ion-toolbar>
        <ion-searchbar
          showCancelButton="focus"
          enterkeyhint="search"
          [value]="list.searchText()"
          [placeholder]="'검색어 입력' | translate"
          [cancelButtonText]="'취소|단추' | translate"
          (ionInput)="list.searchText.set($event.detail.value ?? '')"
          (keydown.enter)="list.search($event)"
        />
      </ion-toolbar>
    }
    <ng-content select="ion-toolbar" />
  `,
  // The width of three cards side by side.
  styles: ':host { --page: 1120px; }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfficeHeader {
  /** The page's name, the last step of the trail. */
  readonly appOffice = input.required<string>();
  readonly back = input('/ceo-home');
  /** The dashboard to which the page belongs. */
  readonly home = input('/ceo-home');
  readonly search = input<Searched>();

  protected readonly links = computed(() => [
    { label: 'Home', href: '/' },
    { label: '내정보', href: '/myinfo' },
    { label: '대시보드', href: this.home() },
    { label: this.appOffice() },
  ]);

  constructor() {
    defineCustomElement();
  }
}
