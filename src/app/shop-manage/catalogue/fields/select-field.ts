import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { chevronDown } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { PopoverController } from '@/core/overlays/popover-controller';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';

import { Choice } from './choice';
import { EditorField } from './editor-field';
import { Hint } from './hint';
import { openChoicePopover, openChoiceSheet } from './open-popovers';

/** One of a list, or several. A value that the list doesn't know shows as it is. */
@Component({
  selector: 'app-select-field',
  imports: [Hint, Icon, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <span class="name">
        <label [for]="id">{{ label() | translate }}</label>
        @if (hint(); as text) {
          <app-hint [text]="text" />
        }
      </span>
      <button
        class="choice"
        type="button"
        aria-haspopup="dialog"
        [id]="id"
        [disabled]="now().disabled"
        [attr.aria-describedby]="id + '-chosen'"
        (click)="open($event)"
      >
        <span [id]="id + '-chosen'" [class.muted]="!chosen()">{{ chosen() || (placeholder() | translate) }}</span>
        <app-icon [icon]="icon" />
      </button>
      @if (problem(); as text) {
        <span class="hint">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: './field.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectField extends EditorField {
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly translate = inject(TranslateService);
  protected readonly icon = chevronDown;

  readonly options = input<readonly Choice[]>([]);
  readonly multiple = input(false);
  readonly placeholder = input('선택');
  /** Shows nothing for an unknown id: its record may be gone. */
  readonly onlyListed = input(false);
  /** With a heading, the options open as a sheet. */
  readonly heading = input('');
  /** After each pick, also of what was chosen before. */
  readonly picked = output<Id>();
  /** Only after another choice than before, for fields that depend on it. */
  readonly changed = output<Id>();

  protected readonly chosen = computed(() => {
    const { value } = this.now() as { value: Id | Id[] | null };
    return (Array.isArray(value) ? value : [value ?? '']).map((one) => this.textOf(one)).join(', ');
  });

  protected async open(event: Event): Promise<void> {
    const [control, heading] = [this.control(), this.heading()];
    const before = control.value as Id | null;
    const input = { control, options: this.options(), multiple: this.multiple() };
    const { role } = await (heading
      ? openChoiceSheet(this.modals, { ...input, heading })
      : openChoicePopover(this.popovers, event, input));
    control.markAsTouched();
    if (role !== 'picked') return;
    const value = control.value as Id;
    this.picked.emit(value);
    if (!sameId(before, value)) this.changed.emit(value);
  }

  private textOf(value: Id): string {
    const { label, text } = this.options().find((option) => sameId(option.value, value)) ?? {};
    if (text !== undefined || label) return text ?? (this.translate.instant(label!) as string);
    if (this.onlyListed()) return '';
    // Blank until the list is here, or the bare code would flash.
    return this.options().length || value === '' ? String(value) : '\u00a0';
  }
}
