import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, inject, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { defineCustomElement } from '@ionic/core/components/ion-content.js';
import { fastFoodOutline } from 'ionicons/icons';

import { Id } from '@/core/records/common';
import { Shell } from '@/platform/shell';
import { CardList } from '@/shared/lists/card-list';
import { EmptyState } from '@/shared/lists/empty';
import { ListState } from '@/shared/lists/list-state';

import { OfficeList } from './office-list';

/** The content of a back-office list: a card for each record, up to three abreast, drawn by the template inside. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-content[appOfficeList]',
  imports: [
    CardList,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    ListState,
    NgTemplateOutlet,
  ],
  template: `
    @let list = appOfficeList();
    @if (list.loading()) {
      <ion-progress-bar slot="fixed" type="indeterminate" />
    }
    <ion-refresher slot="fixed" (ionRefresh)="list.pull($event)">
      <ion-refresher-content [pullingIcon]="pullingIcon" />
    </ion-refresher>
    <app-list-state [list]="list" skeleton="data" [none]="none()" />
    <app-card-list [rows]="list.rows()" [columns]="3">
      <ng-template let-record>
        <article class="card">
          <ng-container *ngTemplateOutlet="card(); context: { $implicit: record }" />
        </article>
      </ng-template>
    </app-card-list>
    <ion-infinite-scroll threshold="30%" [disabled]="list.ended()" (ionInfinite)="list.next($event)">
      <ion-infinite-scroll-content />
    </ion-infinite-scroll>
  `,
  styles: `
    :host {
      --page: 1120px;
      --background: var(--ground);
    }

    ion-progress-bar {
      top: 0;
    }

    article {
      position: relative;
      padding: var(--space-4);
    }
  `,
  host: { class: 'padded' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfficeCards<T extends { id?: Id }> {
  readonly appOfficeList = input.required<OfficeList<T>>();
  /** What it says when there are none. */
  readonly none = input<EmptyState>({ title: '데이터가 없습니다' });
  protected readonly card = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  protected readonly pullingIcon = inject(Shell).isAndroid ? fastFoodOutline : undefined;

  constructor() {
    defineCustomElement();
  }
}
