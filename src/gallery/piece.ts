import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** One shared piece in one of its states, with its name above it. */
@Component({
  selector: 'app-piece',
  template: `
    @if (name()) {
      <h3>{{ name() }}</h3>
    }
    <div [class.bare]="bare()"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
      min-width: 0;
      padding-bottom: var(--space-5);
    }

    h3 {
      margin: 0;
      padding: 0 var(--edge) var(--space-1);
      color: var(--muted);
      font-size: var(--text-xs);
      font-weight: var(--weight-strong);
    }

    div {
      padding: 0 var(--edge);
    }

    .bare {
      padding: 0;
      border-block: 1px solid var(--line);
      background: var(--card);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Piece {
  readonly name = input.required<string>();
  /** From edge to edge, for what brings its own margins. */
  readonly bare = input(false);
}
