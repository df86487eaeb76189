import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, inject, input } from '@angular/core';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { defineCustomElement } from '@ionic/core/components/ion-content.js';
import { fastFoodOutline } from 'ionicons/icons';

import { Shell } from '@/platform/shell';
import { ListState } from '@/shared/lists/list-state';
import { PagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';

import { OfficeList } from './office-list';

type Rows<T> = PagedList<T> & Partial<Pick<OfficeList<T>, 'pull'>>;

/**
 * The content of a page that lists plain rows, drawn by the template inside. A pull begins the list anew, unless it
 * knows better.
 *
 *   <ion-content [appOfficeRows]="list"><ng-template let-notice> … </ng-template></ion-content>
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-content[appOfficeRows]',
  imports: [
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonProgressBar,
    IonRefresher,
    IonRefresherContent,
    ListState,
    NgTemplateOutlet,
  ],
  template: `
    @let list = appOfficeRows();
    @if (list.loading()) {
      <ion-progress-bar slot="fixed" type="indeterminate" />
    }
    <ion-refresher slot="fixed" (ionRefresh)="pull($event)">
      <ion-refresher-content [pullingIcon]="pullingIcon" />
    </ion-refresher>
    <app-list-state [list]="list" skeleton="item" [none]="{ title: none() }" />
    @if (list.rows().length) {
      <ul class="rows">
        @for (row of list.rows(); track $index) {
          <li><ng-container *ngTemplateOutlet="line(); context: { $implicit: row }" /></li>
        }
      </ul>
    }
    <ion-infinite-scroll threshold="30%" [disabled]="list.ended()" (ionInfinite)="list.next($event)">
      <ion-infinite-scroll-content />
    </ion-infinite-scroll>
  `,
  styles: `
    :host(.abreast) {
      --page: 1120px;
    }

    ion-progress-bar {
      top: 0;
    }

    @media (min-width: 768px) {
      :host(.abreast) .rows {
        display: grid;
        grid-template-columns: repeat(2, minmax(0, 1fr));

        // The outer ones lie under the card's own border.
        > li {
          margin: -1px 0 0 -1px;
          border: solid var(--line);
          border-width: 1px 0 0 1px;
        }
      }
    }
  `,
  host: { class: 'grouped', '[class.abreast]': 'columns() === 2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfficeRows<T> {
  readonly appOfficeRows = input.required<Rows<T>>();
  /** At most, on a large screen. */
  readonly columns = input<1 | 2>(1);
  /** What it says when there are none. */
  readonly none = input('데이터가 없습니다');
  protected readonly line = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  private readonly restart = pullToRefresh((event) => this.appOfficeRows().restart(event));
  protected readonly pullingIcon = inject(Shell).isAndroid ? fastFoodOutline : undefined;

  constructor() {
    defineCustomElement();
  }

  protected pull(event: Event): void {
    const { pull = this.restart } = this.appOfficeRows();
    void pull(event);
  }
}
