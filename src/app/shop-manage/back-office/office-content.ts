import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, TemplateRef, contentChild, input } from '@angular/core';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { defineCustomElement } from '@ionic/core/components/ion-content.js';

import { Id } from '@/core/records/common';
import { CardList } from '@/shared/lists/card-list';
import { EmptyState } from '@/shared/lists/empty';
import { ListState } from '@/shared/lists/list-state';
import { MoreRows } from '@/shared/lists/more-rows';
import { PagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';

import { OfficeList } from './office-list';

/**
 * The content of a page that lists records, each drawn by the template inside: as a card, up to three abreast, or
 * as a plain row.
 *
 *   <ion-content [appOfficeList]="list"><ng-template let-request> … </ng-template></ion-content>
 *   <ion-content look="rows" [appOfficeList]="notices"><ng-template let-notice> … </ng-template></ion-content>
 *
 * A pull begins the list anew, unless the list has a way of its own.
 */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: 'ion-content[appOfficeList]',
  imports: [CardList, IonProgressBar, IonRefresher, IonRefresherContent, ListState, MoreRows, NgTemplateOutlet],
  template: `
    @let list = appOfficeList();
    @if (list.loading()) {
      <ion-progress-bar slot="fixed" type="indeterminate" />
    }
    <ion-refresher slot="fixed" (ionRefresh)="pull($event)">
      <ion-refresher-content />
    </ion-refresher>
    <app-list-state [list]="list" [skeleton]="look() === 'cards' ? 'data' : 'item'" [none]="none()" />
    @if (look() === 'cards') {
      <app-card-list [rows]="list.rows()" [more]="list" [columns]="3">
        <ng-template let-record>
          <article class="card">
            <ng-container *ngTemplateOutlet="template(); context: { $implicit: record }" />
          </article>
        </ng-template>
      </app-card-list>
    } @else if (list.rows().length) {
      <ul class="rows">
        @for (row of list.rows(); track $index) {
          <li><ng-container *ngTemplateOutlet="template(); context: { $implicit: row }" /></li>
        }
      </ul>
      <app-more-rows [list]="list" />
    }
  `,
  styles: `
    :host(.padded) {
      --background: var(--ground);
    }

    :host(:is(.padded, .abreast)) {
      --page: 1120px;
    }

    ion-progress-bar {
      top: 0;
    }

    article {
      position: relative;
      padding: var(--space-4);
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
  host: {
    '[class.padded]': "look() === 'cards'",
    '[class.grouped]': "look() !== 'cards'",
    '[class.abreast]': "look() === 'rows abreast'",
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OfficeContent<T extends { id?: Id }> {
  readonly appOfficeList = input.required<PagedList<T> & { pull?: OfficeList<T>['pull'] }>();
  /** Rows stand side by side only on a large screen. */
  readonly look = input<'cards' | 'rows' | 'rows abreast'>('cards');
  /** What it says when there are none. */
  readonly none = input<EmptyState>({ title: '데이터가 없습니다' });
  protected readonly template = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  private readonly restart = pullToRefresh((event) => this.appOfficeList().restart(event));

  constructor() {
    defineCustomElement();
  }

  protected pull(event: Event): void {
    void (this.appOfficeList().pull ?? this.restart)(event);
  }
}
