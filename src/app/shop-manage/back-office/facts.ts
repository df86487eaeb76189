import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** The first line of a card. With `to` the whole card is a link, and the buttons on the card lie above it. */
@Component({
  selector: 'app-card-head',
  imports: [RouterLink],
  template: `
    <h2 class="cut-2">
      @if (to(); as page) {
        <a [routerLink]="page">{{ name() }}</a>
      } @else {
        {{ name() }}
      }
    </h2>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
      margin-bottom: var(--space-3);
    }

    h2 {
      margin: 0;
      font-size: var(--text-l);
    }

    a {
      color: inherit;
      text-decoration: none;

      &::after {
        position: absolute;
        inset: 0;
        border-radius: var(--radius-card);
        content: '';
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CardHead {
  readonly name = input<string>();
  readonly to = input<string>();
}

/** What a record says about one thing: `<app-fact label="상점명">{{ shop.name }}</app-fact>` */
@Component({
  selector: 'app-fact',
  imports: [TranslatePipe],
  template: `
    <span class="muted">{{ label() | translate }}</span>
    <span class="said"><ng-content /></span>
  `,
  styles: `
    // A long label breaks its line rather than a date or an amount.
    :host {
      display: grid;
      grid-template-columns: minmax(34%, 1fr) fit-content(62%);
      gap: var(--space-3);
      padding: var(--space-1) 0;
    }

    .said {
      text-align: end;
      overflow-wrap: anywhere;
      white-space: pre-line;

      &:empty::after {
        content: '–';
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Fact {
  readonly label = input.required<string>();
}
