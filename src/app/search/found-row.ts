import { ChangeDetectionStrategy, Component, input } from '@angular/core';

import { RowPicture } from '@/shared/lists/row-picture';

/** Somebody or some shop to choose, as the content of a `.row` button. */
@Component({
  selector: 'app-found-row',
  imports: [RowPicture],
  template: `
    <img alt="" width="44" height="44" [appRowPicture]="picture()" />
    <span>
      <strong>{{ name() }}</strong>
      @if (note(); as note) {
        <small class="muted">{{ note }}</small>
      }
    </span>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      min-width: 0;
      text-align: start;
      overflow-wrap: anywhere;
    }

    img {
      flex: none;
      border-radius: var(--radius-input);
      background: var(--ground);
      object-fit: cover;
    }

    span {
      display: grid;
      min-width: 0;
    }

    small {
      font-size: var(--text-s);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FoundRow {
  readonly picture = input<string | null>();
  readonly name = input<string>();
  readonly note = input<string>();
}
