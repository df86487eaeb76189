import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** What a screen says when it has nothing to show; texts are translation keys. */
export interface EmptyState {
  title?: string;
  subtitle?: string;
  /** Below `assets/images/empty/`. */
  image_name?: string;
  button_text?: string;
  button_link?: string;
  /** "add_comment" tells the host instead of opening a page. */
  button_event?: string;
}

@Component({
  selector: 'app-empty',
  imports: [RouterLink, TranslatePipe],
  template: `
    <img [src]="'assets/images/empty/' + (empty().image_name || 'data-empty.png')" alt="" width="220" height="220" />
    @if (empty().title; as title) {
      <h2>{{ title | translate }}</h2>
    }
    @if (empty().subtitle; as subtitle) {
      <p>{{ subtitle | translate }}</p>
    }
    @if (empty().button_text; as text) {
      @if (!empty().button_event) {
        <a class="button" [routerLink]="empty().button_link || null">{{ text | translate }}</a>
      } @else if (empty().button_event === 'add_comment') {
        <button class="button" type="button" (click)="AddComment.emit()">{{ text | translate }}</button>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: var(--space-2);
      padding: var(--space-10) var(--edge);
      color: var(--muted);
      text-align: center;
    }

    h2,
    p {
      margin: 0;
    }

    h2 {
      font-size: var(--text-l);
    }

    .button {
      min-width: 150px;
      margin-top: var(--space-3);
      border-radius: 25px;
      color: inherit;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Empty {
  readonly empty = input<EmptyState>({ title: '데이터가 없습니다', image_name: 'data-empty.png' });
  readonly AddComment = output();
}
