import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { checkmarkOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';

import { Choice } from './choice';
import { followed } from './followed';

/** What a select offers. One choice closes it; several are ticked one after the other. With a heading it is a sheet. */
@Component({
  selector: 'app-choice-popover',
  imports: [Icon, TranslatePipe],
  template: `
    @if (heading(); as text) {
      <h2 class="section-title">{{ text | translate }}</h2>
    }
    <ul class="ion-content-scroll-host">
      @for (option of options(); track $index) {
        @let isChosen = chosen().includes(option);
        <li>
          @if (multiple()) {
            <label class="row">
              <input
                type="checkbox"
                [checked]="isChosen"
                [disabled]="option.disabled"
                (change)="tick(option, !isChosen)"
              />
              {{ option.text ?? (option.label ?? '' | translate) }}
            </label>
          } @else {
            <button
              class="row"
              type="button"
              [disabled]="option.disabled"
              [attr.aria-current]="isChosen"
              (click)="pick(option)"
            >
              {{ option.text ?? (option.label ?? '' | translate) }}
              @if (isChosen) {
                <app-icon class="end" [icon]="icon" />
              }
            </button>
          }
        </li>
      } @empty {
        <li class="row muted">{{ '데이터가 없습니다' | translate }}</li>
      }
    </ul>
    @if (multiple()) {
      <footer>
        <button class="button dark wide" type="button" (click)="close('picked')">{{ '선택' | translate }}</button>
      </footer>
    } @else if (heading()) {
      <footer>
        <button class="button" type="button" (click)="close()">{{ '취소|단추' | translate }}</button>
      </footer>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      height: 100%;
    }

    ul {
      flex: 1;
      min-height: 0;
      margin: 0;
      padding: var(--space-1) 0;
      overflow-y: auto;
      list-style: none;
    }

    .row {
      min-height: 48px;
      overflow-wrap: anywhere;
    }

    [aria-current='true'] {
      color: var(--brand);
      font-weight: var(--weight-strong);

      app-icon {
        color: inherit;
      }
    }

    label:has(:disabled) {
      color: var(--muted);
      cursor: default;
    }

    footer {
      padding: var(--space-2);
      border-top: 1px solid var(--line);
    }

    :host(.sheet) {
      height: auto;

      > h2 {
        margin-inline: var(--edge);
      }

      .row {
        padding-inline: var(--edge);
      }
    }
  `,
  host: { '[class.sheet]': '!!heading()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoicePopover implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  protected readonly icon = checkmarkOutline;

  readonly control = input.required<AbstractControl>();
  readonly options = input<readonly Choice[]>([]);
  readonly multiple = input(false);
  readonly heading = input('');

  private readonly now = followed(this.control);
  protected readonly chosen = computed(() => chosenOf(this.options(), this.now().value));
  /** What was chosen when the popover opened. */
  private before: readonly Id[] = [];

  ngOnInit(): void {
    if (this.multiple()) this.before = (this.control().value ?? []) as Id[];
  }

  protected pick({ value }: Choice): void {
    this.change(value);
    this.close('picked');
  }

  /** What was ticked before keeps its place, since the first may count most; the rest follows in the order of the list. */
  protected tick({ value }: Choice, isOn: boolean): void {
    const held = (this.control().value ?? []) as Id[];
    const others = held.filter((one) => !sameId(one, value));
    const places = [...this.before, ...this.options().map((option) => option.value)];
    const place = (one: Id) => places.findIndex((known) => sameId(known, one));
    this.change(isOn ? [...others, value].sort((a, b) => place(a) - place(b)) : others);
  }

  protected close(role?: 'picked'): void {
    void this.overlay.close(undefined, role);
  }

  private change(value: unknown): void {
    this.control().setValue(value);
    this.control().markAsDirty();
  }
}

/** Of several options with one value the first counts. */
function chosenOf(options: readonly Choice[], value: unknown): Choice[] {
  const values = (Array.isArray(value) ? value : [value]) as Id[];
  return values
    .map((one) => options.find((option) => sameId(option.value, one)))
    .filter((option) => option !== undefined);
}
