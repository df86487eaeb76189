import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { calendarOf, formatDate } from '@/core/format/date';
import { localIso } from '@/core/format/local-iso';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { serverNow } from '@/core/server-now';

const day = 24 * 60 * 60_000;

/** Chooses a day, in the past or up to `days` ahead, and its time unless only the day counts. */
@Component({
  selector: 'app-date-modal',
  imports: [IonDatetime, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <h2 class="section-title">{{ label() | translate }}</h2>
      <ion-datetime
        [presentation]="daysOnly() ? 'date' : 'date-time'"
        minuteValues="0,10,20,30,40,50"
        size="cover"
        [locale]="language"
        [max]="maxDay()"
        [value]="value()"
        (ionChange)="choose($event.detail.value)"
      >
        <span slot="time-label">{{ '시간' | translate }}</span>
      </ion-datetime>
    </div>
    <footer>
      <button class="button" type="button" (click)="close(other().date)">{{ other().text | translate }}</button>
      <button class="button main" type="button" (click)="close(localIso(value()) ?? '')">
        {{ '선택' | translate }}
      </button>
    </footer>
  `,
  styles: `
    ion-datetime {
      --background: var(--card);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateModal {
  private readonly overlay = inject(OwnOverlay);
  protected readonly language = calendarOf(inject(TranslateService).getCurrentLang());
  protected readonly localIso = localIso;

  readonly label = input('');
  readonly date = input<string | null>('');
  /** How many days ahead the date may be. */
  readonly days = input(90);
  readonly daysOnly = input(false);
  /** What the second button says, and the date that it stands for. */
  readonly other = input({ text: '취소|단추', date: '' });
  protected readonly maxDay = computed(() => formatDate(new Date(serverNow() + this.days() * day), 'YYYY-MM-DD'));
  /** The picker takes a local time without an offset. */
  protected readonly value = linkedSignal(() => localIso(this.date() || nextHour())!.slice(0, 19));

  protected choose(value: unknown): void {
    if (typeof value === 'string') this.value.set(value);
  }

  protected close(date: string): void {
    void this.overlay.close({ date });
  }
}

const nextHour = () => new Date(serverNow()).setMinutes(60, 0, 0);
