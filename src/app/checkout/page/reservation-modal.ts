import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { calendarOf } from '@/core/format/date';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';

import { WheelValues } from './open-reservation-modal';
import { atOfferedHour, hoursOf, numbersIn } from './wheel-hours';

/** Day, hour and half hour, as far as the shop can be booked. */
@Component({
  selector: 'app-reservation-modal',
  imports: [Icon, IonDatetime, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <header>
        <h1 class="section-title">{{ '예약요청일' | translate }}</h1>
        <button class="round-button" type="button" [attr.aria-label]="'닫기' | translate" (click)="overlay.close()">
          <app-icon [icon]="icon" />
        </button>
      </header>
      @if (isElsewhere()) {
        <p class="muted">{{ '가게 현지 시간입니다' | translate }}</p>
      }
      <ion-datetime
        presentation="date-time"
        preferWheel
        hourCycle="h23"
        size="cover"
        minuteValues="0,30"
        [locale]="locale"
        [min]="minDay()"
        [max]="maxDay()"
        [dayValues]="days()"
        [hourValues]="hours()?.length ? hours() : undefined"
        [disabled]="isDisabled()"
        [value]="value()"
        (ionChange)="take($any($event.detail.value))"
      />
      @if (!isOpen()) {
        <p class="muted">{{ '이 날은 예약할 수 없습니다' | translate }}</p>
      }
    </div>
    <footer>
      <button class="button" type="button" [disabled]="isNowDisabled()" (click)="overlay.close({})">
        {{ '지금' | translate }}
      </button>
      <button
        class="button main"
        type="button"
        [disabled]="isDisabled() || !isOpen()"
        (click)="overlay.close({ reservationDate: value() })"
      >
        {{ '선택' | translate }}
      </button>
    </footer>
  `,
  styles: `
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-3);
    }

    ion-datetime {
      --background: var(--card);
      --wheel-highlight-background: var(--ground);
    }

    p {
      margin: 0;
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReservationModal {
  protected readonly overlay = inject(OwnOverlay);
  protected readonly locale = calendarOf(inject(TranslateService).getCurrentLang());
  protected readonly icon = closeOutline;

  readonly reservationDate = input('');
  readonly minDay = input('');
  readonly maxDay = input('');
  readonly hoursByDate = input<Record<string, WheelValues>>();
  readonly reservationDayValues = input<WheelValues>();
  readonly isElsewhere = input(false);
  readonly isDisabled = input(false);
  readonly isNowDisabled = input(false);

  protected readonly value = linkedSignal(() => this.reservationDate());
  protected readonly days = computed(() => {
    const days = this.reservationDayValues();
    return days === undefined ? undefined : numbersIn(days);
  });
  protected readonly hours = computed(() => hoursOf(this.value(), this.hoursByDate()));
  protected readonly isOpen = computed(() => {
    const [hours, hour] = [this.hours(), Number(this.value().slice(11, 13))];
    // The backend may still list hours of today that have passed.
    return !hours || (hours.includes(hour) && this.value() >= this.minDay());
  });

  protected take(date: string): void {
    this.value.set(atOfferedHour(date, this.hoursByDate()));
  }
}
