import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';

import { EditorField } from './editor-field';
import { Hint } from './hint';
import { RichText } from './rich-text';

/** A text with paragraphs and whatever format is pasted along, kept as HTML. */
@Component({
  selector: 'app-rich-text-field',
  imports: [Hint, ReactiveFormsModule, RichText, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <span class="name">
        <span class="label">{{ label() | translate }}</span>
        @if (korean()) {
          <small class="muted">{{ '한국어' | translate }}</small>
        }
        @if (hint(); as text) {
          <app-hint [text]="text" />
        }
      </span>
      <app-rich-text [label]="label() | translate" [placeholder]="placeholder() | translate" [formControl]="text()" />
      @if (says(); as text) {
        <span class="hint">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: './field.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RichTextField extends EditorField {
  readonly placeholder = input('');
  protected readonly text = computed(() => this.control() as FormControl);
}
