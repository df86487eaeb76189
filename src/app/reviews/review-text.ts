import { ChangeDetectionStrategy, Component, computed, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Markup } from '@/shared/text/markup';

import { ShopComment } from './records';

/** What somebody wrote, in the reader's language where there is a translation. */
@Component({
  selector: 'app-review-text',
  imports: [Markup, TranslatePipe],
  template: `
    @if (hasOwnText()) {
      <p [appMarkup]="shopComment().comment"></p>
    }
    @if (shopComment().trans_text; as translation) {
      <p>
        {{ translation }}
        <button type="button" [attr.aria-expanded]="showTrans()" (click)="showTrans.set(!showTrans())">
          {{ '원본보기' | translate }}
        </button>
      </p>
      @if (showTrans()) {
        <p class="original" [appMarkup]="shopComment().origin_comment"></p>
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
    }

    p {
      margin: 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    button {
      position: relative;
      padding: 0 var(--space-2);
      border: 1px solid var(--line);
      border-radius: var(--radius-tag);
      background: var(--card);
      color: var(--muted);
      font-size: var(--text-s);
      font-weight: var(--weight-strong);
      white-space: nowrap;

      // The finger gets its 44 px.
      &::after {
        position: absolute;
        inset: -10px -4px;
        content: '';
      }
    }

    .original {
      padding-inline-start: var(--space-3);
      border-inline-start: 2px solid var(--line);
      color: var(--muted);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReviewText {
  readonly shopComment = input.required<ShopComment>();
  protected readonly showTrans = signal(false);

  /** False when the comment is the original text, which the button after the translation shows. */
  protected readonly hasOwnText = computed(() => {
    const { comment, trans_text, origin_comment } = this.shopComment();
    return !trans_text || comment !== origin_comment;
  });
}
