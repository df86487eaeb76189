import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ShopBanner } from '@/core/records/app-order';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { DateToDayPipe } from '@/shared/text/date-to-day';

let count = 0;

/** Which of a shop's banners to show, or that the operator shall make a new one. */
@Component({
  selector: 'app-banner-choice',
  imports: [DateToDayPipe, TranslatePipe],
  template: `
    <fieldset>
      <legend class="only-heard">{{ name() }}</legend>
      @for (banner of banners(); track banner.id) {
        @let end = banner.display_end_at_local;
        @let picture = banner.files?.[0];
        <label>
          <input
            type="radio"
            [name]="group"
            [checked]="sameId(chosen(), banner.id)"
            [disabled]="!end"
            (change)="picked.emit(banner.id)"
          />
          <span class="words">
            <span>{{ banner.id }} {{ banner.name }}</span>
            @if (end) {
              <small class="muted">{{ 'date 종료' | translate: { date: end | dateToDay } }}</small>
            } @else {
              <strong>{{ '제작요청대기중' | translate }}</strong>
            }
            @if (end && banner.position === 'order-top') {
              <span class="strong">{{ banner.title }}</span>
              <small class="muted">{{ banner.subtitle }}</small>
            }
          </span>
          @if (end && picture) {
            <img
              [class.small]="banner.position === 'order-top'"
              [src]="picture.url || 'assets/images/no-image.png'"
              alt=""
              loading="lazy"
            />
          }
        </label>
      }
      <label>
        <input type="radio" [name]="group" [checked]="chosen() === '0'" (change)="picked.emit('0')" />
        <span class="words">{{ '신규배너생성요청' | translate }} ({{ '제작비용별도' | translate }})</span>
      </label>
    </fieldset>
  `,
  styles: `
    fieldset {
      min-width: 0;
      margin: 0;
      padding: 0;
      border: 0;
    }

    label {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: var(--space-2) var(--space-3);
      min-height: var(--target);
      padding: var(--space-2) 0;
      border-top: 1px solid var(--line);
      cursor: pointer;
    }

    label:has(:disabled) {
      color: var(--muted);
      cursor: default;
    }

    .words {
      display: grid;
      flex: 1;
      min-width: 0;
    }

    img {
      width: 100%;
      border-radius: var(--radius-input);
    }

    .small {
      width: 56px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BannerChoice {
  protected readonly sameId = sameId;
  protected readonly group = `banner-${++count}`;

  /** The product's name, for screen readers. */
  readonly name = input.required<string>();
  readonly banners = input.required<ShopBanner[]>();
  readonly chosen = input<Id>();
  readonly picked = output<Id>();
}
