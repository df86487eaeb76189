import { ChangeDetectionStrategy, Component, ElementRef, computed, input, viewChild } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { closeCircle } from 'ionicons/icons';

import { typedAmount } from '@/core/format/typed-amount';
import { Icon } from '@/core/icon';

import { EditorField } from './editor-field';
import { Hint } from './hint';

/** Which keyboard a phone brings up, and what it lets through. */
const kinds = {
  text: { type: 'text', keyboard: 'text', pattern: null },
  url: { type: 'url', keyboard: 'url', pattern: null },
  phone: { type: 'tel', keyboard: 'numeric', pattern: '[0-9]*' },
  digits: { type: 'text', keyboard: 'numeric', pattern: '[0-9]*' },
  decimal: { type: 'text', keyboard: 'decimal', pattern: null },
};

/** A text or a number, with its unit at the end. */
@Component({
  selector: 'app-text-field',
  imports: [Hint, Icon, ReactiveFormsModule, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <span class="name">
        <label [for]="id">
          {{ label() | translate }}
          @if (needed()) {
            <span class="needed">({{ '필수' | translate }})</span>
          }
        </label>
        @if (korean()) {
          <small class="muted">{{ '한국어' | translate }}</small>
        }
        @if (hint(); as text) {
          <app-hint [text]="text" />
        }
      </span>
      <span class="box">
        <input
          #typed
          [id]="id"
          [type]="shape().type"
          [attr.inputmode]="shape().keyboard"
          [attr.pattern]="shape().pattern"
          [attr.maxlength]="limit()"
          [attr.aria-invalid]="isWrong()"
          [attr.aria-describedby]="says() ? id + '-says' : null"
          [readonly]="readonly()"
          [placeholder]="placeholder() | translate"
          [formControl]="text()"
          (change)="tidy()"
          (paste)="paste($event)"
        />
        <span class="end">
          @if (canClear()) {
            <button class="round-button" type="button" [attr.aria-label]="'지우기' | translate" (click)="clear()">
              <app-icon [icon]="icon" />
            </button>
          }
          @if (unit(); as text) {
            <span class="unit">{{ text | translate }}</span>
          }
        </span>
      </span>
      @if (says(); as text) {
        <span class="hint" [id]="id + '-says'">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: './field.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextField extends EditorField {
  protected readonly icon = closeCircle;

  readonly kind = input<keyof typeof kinds>('text');
  readonly placeholder = input('');
  readonly unit = input('');
  readonly limit = input<number | null>(null);
  readonly readonly = input(false);
  /** Marks the field as required, beside the label. */
  readonly needed = input(false);

  private readonly typed = viewChild.required<ElementRef<HTMLInputElement>>('typed');
  protected readonly shape = computed(() => kinds[this.kind()]);
  protected readonly text = computed(() => this.control() as FormControl);
  protected readonly canClear = computed(() => {
    const { value, disabled } = this.now() as FormControl<string | number | null>;
    return !disabled && !this.readonly() && String(value ?? '') !== '';
  });

  /** Shows the number as it is understood, once the field is left. */
  protected tidy(): void {
    const typed = String(this.text().value ?? '');
    const number = typedAmount(typed);
    if (['digits', 'decimal'].includes(this.kind()) && number !== typed) this.change(number);
  }

  /** With digits alone: for the signs between those of a copied number its end would be cut off. */
  protected paste(event: ClipboardEvent): void {
    if (this.kind() !== 'phone') return;
    event.preventDefault();
    const copied = event.clipboardData?.getData('text') ?? '';
    const number = copied.normalize('NFKC').replace(/[^\p{Nd}+]/gu, '');
    // A copied picture has none, and would only take away what is selected.
    if (number) document.execCommand('insertText', false, number);
  }

  protected clear(): void {
    this.change('');
    this.typed().nativeElement.focus();
  }
}
