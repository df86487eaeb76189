import { ChangeDetectionStrategy, Component, Pipe, PipeTransform, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { DateToTimePipe } from '@/core/format/date-to-time';

/** "10:00 ~ 22:00" by the shop's own clock; nothing when both ends print alike, which means around the clock. */
@Pipe({ name: 'hours' })
export class HoursPipe implements PipeTransform {
  private readonly time = new DateToTimePipe();

  transform(start: string | null | undefined, end: string | null | undefined): string {
    const [from, to] = [this.time.transform(start), this.time.transform(end)];
    return from === to ? '' : `${from} ~ ${to}`;
  }
}

/**
 * The hours of a shop, or the text `same` when both ends are equal:
 *
 *   <app-hours [start]="…" [end]="…" same="24시간 영업" />
 */
@Component({
  selector: 'app-hours',
  imports: [HoursPipe, TranslatePipe],
  template: `
    @if (start() | hours: end(); as hours) {
      {{ hours }}&nbsp;<small class="muted">{{ '현지시간' | translate }}</small>
    } @else {
      {{ same() | translate }}
    }
  `,
  styles: `
    small {
      font-weight: var(--weight-normal);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Hours {
  readonly start = input<string | null>();
  readonly end = input<string | null>();
  readonly same = input.required<string>();
}

interface Limited {
  is_limit_time?: boolean;
  sales_time_start?: string | null;
  sales_time_end?: string | null;
  sales_time_start_static?: string | null;
  sales_time_end_static?: string | null;
}

/** When a part of the menu can be ordered, if not always. */
@Pipe({ name: 'categoryHours' })
export class CategoryHoursPipe implements PipeTransform {
  private readonly hours = new HoursPipe();

  transform({ is_limit_time, sales_time_start: start, sales_time_end: end, ...shown }: Limited): string {
    if (!is_limit_time || !start || !end || start === end) return '';
    return this.hours.transform(shown.sales_time_start_static, shown.sales_time_end_static);
  }
}
