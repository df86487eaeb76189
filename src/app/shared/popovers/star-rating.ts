import { ChangeDetectionStrategy, Component, OnInit, input, model, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { star } from 'ionicons/icons';

import { Icon } from '@/core/icon';

/** Stars to read or to give. A part of a star fills it whole. */
@Component({
  selector: 'app-star-rating',
  imports: [Icon, TranslatePipe],
  template: `
    @if (readonly()) {
      <span role="img" [attr.aria-label]="('별점' | translate) + ' ' + rating() + ' / ' + maxRating()">
        @for (number of stars(); track number) {
          <app-icon [icon]="icon" [class.full]="number - 1 < rating()" />
        }
      </span>
    } @else {
      @for (number of stars(); track number) {
        <button
          type="button"
          [attr.aria-label]="('별점' | translate) + ' ' + number"
          [attr.aria-pressed]="number === rating()"
          (click)="rating.set(number)"
        >
          <app-icon [icon]="icon" [class.full]="number - 1 < rating()" />
        </button>
      }
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      font-size: 2rem;
    }

    :host(.small) {
      font-size: 1.1rem;
    }

    :host(.medium) {
      font-size: 1.5rem;
    }

    span {
      display: inline-flex;
    }

    button {
      display: grid;
      place-items: center;
      min-width: var(--target);
      min-height: var(--target);
      font-size: inherit;
    }

    app-icon {
      color: var(--line);
    }

    .full {
      color: var(--star);
    }
  `,
  host: { '[class]': 'size()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StarRating implements OnInit {
  protected readonly icon = star;

  readonly size = input('large');
  readonly readonly = input(false);
  readonly rating = model(0);
  readonly maxRating = input(5);

  protected readonly stars = signal<number[]>([]);

  ngOnInit(): void {
    this.stars.set(Array.from({ length: this.maxRating() }, (_, i) => i + 1));
  }
}
