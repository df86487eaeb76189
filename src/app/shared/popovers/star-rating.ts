import { ChangeDetectionStrategy, Component, OnInit, input, model, signal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { star } from 'ionicons/icons';

/** Stars to read or to give. A part of a star fills it whole. */
@Component({
  selector: 'app-star-rating',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (readonly()) {
      <span role="img" [attr.aria-label]="('별점' | translate) + ' ' + rating() + ' / ' + maxRating()">
        @for (number of stars(); track number) {
          <ion-icon name="star" [class.full]="number - 1 < rating()" aria-hidden="true" />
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
          <ion-icon name="star" [class.full]="number - 1 < rating()" aria-hidden="true" />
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

    ion-icon {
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
  readonly size = input('large');
  readonly readonly = input(false);
  readonly rating = model(0);
  readonly maxRating = input(5);

  protected readonly stars = signal<number[]>([]);

  constructor() {
    addIcons({ star });
  }

  ngOnInit(): void {
    this.stars.set(Array.from({ length: this.maxRating() }, (_, i) => i + 1));
  }
}
