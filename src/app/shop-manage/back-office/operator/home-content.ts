import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input } from '@angular/core';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { defineCustomElement } from '@ionic/core/components/ion-content.js';

import { ListState } from '@/shared/lists/list-state';

import { Home } from './home-parts';
import { WaitingCard } from './waiting-card';

/** The content of the homes of the operator's people. Their pages bring the templates for the shops and the menu. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-content[appHome]',
  imports: [IonProgressBar, IonRefresher, IonRefresherContent, ListState, NgTemplateOutlet, WaitingCard],
  template: `
    @let home = appHome();
    @if (home.work.loading() || home.shops.loading()) {
      <ion-progress-bar slot="fixed" type="indeterminate" />
    }
    <ion-refresher slot="fixed" (ionRefresh)="home.pull($event)">
      <ion-refresher-content />
    </ion-refresher>
    @switch (home.segment()) {
      @case ('dashboard') {
        <app-list-state [list]="home.work" skeleton="line-card" />
        <div class="cards">
          @for (list of home.work.rows()[0]; track list.title) {
            <app-waiting-card [list]="list" />
          }
        </div>
      }
      @case ('shop') {
        <app-list-state [list]="home.shops" skeleton="line-card" />
        <ng-container *ngTemplateOutlet="shops()" />
      }
      @case ('manage') {
        <ng-container *ngTemplateOutlet="menu()" />
      }
    }
  `,
  styleUrl: './home-content.scss',
  host: { class: 'padded' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeContent {
  readonly appHome = input.required<Home>();
  protected readonly shops = contentChild.required<TemplateRef<unknown>>('shops');
  protected readonly menu = contentChild.required<TemplateRef<unknown>>('menu');

  constructor() {
    defineCustomElement();
  }
}
