import { ChangeDetectionStrategy, Component, ViewEncapsulation, forwardRef, input, signal } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { QuillEditorComponent } from 'ngx-quill';
import type Quill from 'quill';

import { unarmed } from '../../../shared/text/outside-element';

/**
 * A text with its formatting, as HTML. Where it is shown it goes through the `safe` pipe.
 *
 *   <app-rich-text formControlName="description" [label]="'메뉴소개' | translate" />
 */
@Component({
  selector: 'app-rich-text',
  imports: [FormsModule, QuillEditorComponent],
  template: `
    <quill-editor
      [modules]="modules"
      [placeholder]="placeholder()"
      [valueGetter]="read"
      [disabled]="disabled()"
      [ngModel]="value()"
      (ngModelChange)="change($event)"
      (onEditorCreated)="name($event)"
      (onBlur)="touched()"
    />
  `,
  styleUrl: './rich-text.scss',
  encapsulation: ViewEncapsulation.None,
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => RichText), multi: true }],
})
export class RichText implements ControlValueAccessor {
  readonly label = input.required<string>();
  readonly placeholder = input('');

  protected readonly modules = { toolbar: false, syntax: false };
  protected readonly value = signal('');
  protected readonly disabled = signal(false);
  private changed: (value: string) => void = () => undefined;
  protected touched: () => void = () => undefined;

  /** The editor would write every blank as one that no line breaks at. */
  protected readonly read = (editor: Quill): string =>
    editor.getLength() > 1 ? editor.getSemanticHTML().replaceAll('&nbsp;', ' ') : '';

  protected name(editor: Quill): void {
    editor.root.setAttribute('role', 'textbox');
    editor.root.setAttribute('aria-multiline', 'true');
    editor.root.setAttribute('aria-label', this.label());
  }

  protected change(value: string): void {
    this.value.set(value);
    this.changed(value);
  }

  writeValue(value: string | null): void {
    this.value.set(unarmed(value ?? ''));
  }

  registerOnChange(changed: (value: string) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }
}
