import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { searchOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { BoldPrefixPipe } from '@/shared/text/bold-prefix';

import { AutocompleteHit } from './search-complete-service';

/** The suggestions under a search bar, in the slot "fixed" of an `ion-content`. */
@Component({
  selector: 'app-search-box',
  imports: [BoldPrefixPipe, Icon, MycurrencyPipe],
  template: `
    @if (results().length) {
      <ul class="rows card">
        @for (hit of results(); track $index) {
          <li>
            @let source = hit._source;
            <button class="row" type="button" (click)="select($event, hit)">
              @if (forceIcon() || source.type === 1 || !source.thumb_url) {
                <app-icon [icon]="icon" />
              } @else if (source.type === 2 || source.price !== undefined) {
                <img [src]="source.thumb_url" alt="" width="36" height="36" />
              }
              <span>
                <span [innerHTML]="source.word | boldPrefix: searchText() : false"></span>
                @if (source.price !== undefined) {
                  <small class="muted">{{ source.price | mycurrency: source.currency }}</small>
                }
              </span>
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

    // As wide as a picture.
    app-icon {
      margin-inline: 7px;
    }

    small {
      display: block;
      font-weight: var(--weight-normal);
    }

    img {
      flex: none;
      border-radius: var(--radius-tag);
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SearchBox {
  protected readonly icon = searchOutline;

  readonly results = input<AutocompleteHit[]>([]);
  readonly searchText = input<string>();
  readonly forceIcon = input(false);
  readonly showPrice = input<boolean>();
  readonly hideEnd = input(false);
  readonly SelectItem = output<AutocompleteHit['_source']>();

  protected select({ currentTarget }: Event, { _source }: AutocompleteHit): void {
    (currentTarget as HTMLElement).blur();
    this.SelectItem.emit(_source);
  }
}
