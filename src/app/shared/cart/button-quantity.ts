import { ChangeDetectionStrategy, Component, computed, forwardRef, input, output, signal } from '@angular/core';
import { ControlValueAccessor, FormsModule, NG_VALUE_ACCESSOR } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { add, remove } from 'ionicons/icons';

import { Icon } from '@/core/icon';

type Limit = number | string | null | undefined;

const isGiven = (limit: Limit) => limit != null && limit !== '';

/**
 * The quantity between a minus and a plus button. It tells the form of a change before it emits `update`.
 *
 *   <app-button-quantity [(ngModel)]="line.qty" [max]="stock" (update)="save(line)" />
 */
@Component({
  selector: 'app-button-quantity',
  imports: [Icon, TranslatePipe],
  templateUrl: './button-quantity.html',
  styleUrl: './button-quantity.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => ButtonQuantity), multi: true }],
  host: { '[class.round]': "shape() === 'round'", '[class.medium]': "size() === 'medium'" },
})
export class ButtonQuantity implements ControlValueAccessor {
  readonly min = input(1, { transform: (limit: Limit) => (isGiven(limit) && Number(limit) > -1 ? Number(limit) : 1) });
  /** 0 is a limit, too: sold out. */
  readonly max = input(1000, { transform: (limit: Limit) => (isGiven(limit) ? Number(limit) : 1000) });
  readonly shape = input<'round'>();
  readonly size = input<'small' | 'medium'>('small');
  readonly innerClass = input('');
  readonly update = output<number>();

  protected readonly innerValue = signal(1);
  protected readonly disabled = signal(false);
  /** At the limit a button isn't disabled, or it would lose the keyboard's focus. */
  protected readonly canLess = computed(() => this.innerValue() > this.min());
  protected readonly canMore = computed(() => this.innerValue() < this.max());
  protected readonly icons = { add, remove };
  private changed: (value: number) => void = () => undefined;
  private touched: () => void = () => undefined;

  minus(): void {
    if (this.innerValue() > this.min()) this.setValue(this.innerValue() - 1);
    this.update.emit(this.innerValue());
  }

  plus(): void {
    if (this.innerValue() < this.max()) this.setValue(this.innerValue() + 1);
    this.update.emit(this.innerValue());
  }

  /** Brings the value within the limits. With less in stock than the least quantity, the least one counts. */
  setValue(wanted: number | null | undefined): void {
    if (wanted == null) return;
    const value = Math.max(this.min(), Math.min(this.max(), wanted));
    if (!Number.isInteger(value) || value === this.innerValue()) return;
    this.innerValue.set(value);
    this.changed(value);
    this.touched();
  }

  writeValue(value: number | null): void {
    this.innerValue.set(value ?? 0);
  }

  registerOnChange(changed: (value: number) => void): void {
    this.changed = changed;
  }

  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }

  setDisabledState(disabled: boolean): void {
    this.disabled.set(disabled);
  }
}

/** What a screen imports to bind a stepper to its model. */
export const ButtonQuantityModule = [ButtonQuantity, FormsModule] as const;
