import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { QuillEditorComponent } from 'ngx-quill';

import { EditorField } from './editor-field';
import { Hint } from './hint';

/** A text with paragraphs and whatever format is pasted along, kept as HTML. */
@Component({
  selector: 'app-rich-text-field',
  imports: [Hint, QuillEditorComponent, ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="problem()">
      <span class="name">
        <span class="label">{{ label() | translate }}</span>
        @if (hint(); as text) {
          <app-hint [text]="text" />
        }
      </span>
      <quill-editor
        class="rich-text"
        theme="default"
        [modules]="{ toolbar: false }"
        [placeholder]="placeholder() | translate"
        [formControl]="text()"
      />
      @if (problem(); as text) {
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
