import { ChangeDetectionStrategy, Component, ElementRef, computed, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl, ReactiveFormsModule } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { mapOutline } from 'ionicons/icons';

import { LocationEventService } from '@/core/events/location-event-service';
import { Icon } from '@/core/icon';
import { EditorField } from '@/shop-manage/catalogue/fields/editor-field';
import { followed } from '@/shop-manage/catalogue/fields/followed';

/** Where a new shop will be. The address search finds the place; its address can be written out after that. */
@Component({
  selector: 'app-place-field',
  imports: [Icon, ReactiveFormsModule, RouterLink, TranslatePipe],
  template: `
    <div class="field" [class.wrong]="isWrong()">
      <span class="head">
        <label [for]="id">{{ label() | translate }}</label>
        @if (now().enabled) {
          <a class="chip" routerLink="/delivery-address/location">
            <app-icon [icon]="icon" />{{ '변경하기' | translate }}
          </a>
        }
      </span>
      <textarea
        maxlength="500"
        [id]="id"
        [rows]="rows()"
        [readonly]="!isKnown()"
        [placeholder]="placeholder()"
        [formControl]="text()"
      ></textarea>
      @if (problem(); as text) {
        <span class="hint">{{ text | translate }}</span>
      }
    </div>
  `,
  styleUrl: '../../catalogue/fields/field.scss',
  styles: `
    .head {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
    }

    .chip app-icon {
      font-size: 20px;
    }

    textarea {
      field-sizing: content;
      resize: none;

      &::placeholder {
        font-size: var(--text-m);
      }

      &:read-only {
        background: var(--ground);
        color: var(--muted);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PlaceField extends EditorField {
  readonly lat = input.required<AbstractControl>();
  readonly lng = input.required<AbstractControl>();
  readonly rows = input(3);
  /** A text as it shows, and no translation key. */
  readonly placeholder = input('');
  readonly chosen = output();

  protected readonly icon = mapOutline;
  protected readonly text = computed(() => this.control() as FormControl<string>);
  private readonly latNow = followed(this.lat);
  private readonly lngNow = followed(this.lng);
  protected readonly isKnown = computed(() => [this.latNow(), this.lngNow()].every(({ value }) => !!value));

  constructor() {
    super();
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    inject(LocationEventService)
      .getAddressSelectedObservable()
      .pipe(takeUntilDestroyed())
      .subscribe(({ lat, lng, address, address_detail }) => {
        // Only a place that was chosen on a page above this one: the position of the phone isn't the shop's.
        if (!host.closest('.ion-page-hidden') || this.control().disabled) return;
        this.lat().setValue(lat);
        this.lng().setValue(lng);
        this.change(address_detail ? `${address_detail}, ${address}` : address);
        this.chosen.emit();
      });
  }
}
