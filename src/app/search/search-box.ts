import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { addIcons } from 'ionicons';
import { searchOutline } from 'ionicons/icons';

import { BoldPrefixPipe } from '@/shared/text/bold-prefix';

import { AutocompleteHit } from './search-complete-service';

/** The suggestions under a search bar, in the slot "fixed" of an `ion-content`. */
@Component({
  selector: 'app-search-box',
  imports: [BoldPrefixPipe, IonIcon],
  template: `
    @if (results().length) {
      <ul class="rows card">
        @for (hit of results(); track $index) {
          <li>
            <button class="row" type="button" (click)="select($event, hit)">
              @if (forceIcon() || hit._source.type === 1 || !hit._source.thumb_url) {
                <ion-icon name="search-outline" aria-hidden="true" />
              } @else if (hit._source.type === 2) {
                <img [src]="hit._source.thumb_url" alt="" width="30" height="30" />
              }
              <span [innerHTML]="hit._source.word | boldPrefix: searchText() : false"></span>
            </button>
          </li>
        }
      </ul>
    }
  `,
  styles: `
    :host {
      inset: 0 0 auto;
      z-index: 2;
      overflow-y: auto;
      max-width: var(--page);
      max-height: 100%;
      margin: 0 auto;
    }

    ul {
      overflow: hidden;
      border-radius: 0 0 var(--radius-card) var(--radius-card);
      box-shadow: 0 6px 16px rgb(33 27 24 / 12%);
    }

    span {
      font-weight: var(--weight-strong);
    }

    .row > * {
      flex: none;
      width: 30px;
    }

    .row > span {
      flex: 1;
    }

    img {
      border-radius: var(--radius-tag);
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchBox {
  readonly results = input<AutocompleteHit[]>([]);
  readonly searchText = input<string>();
  readonly forceIcon = input(false);
  readonly showPrice = input<boolean>();
  readonly hideEnd = input(false);
  readonly SelectItem = output<AutocompleteHit['_source']>();

  constructor() {
    addIcons({ searchOutline });
  }

  protected select({ currentTarget }: Event, { _source }: AutocompleteHit): void {
    (currentTarget as HTMLElement).blur();
    this.SelectItem.emit(_source);
  }
}
