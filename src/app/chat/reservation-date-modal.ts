import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { AlertService } from '@/core/feedback/alert-service';
import { calendarOf, formatDate, nextStep, readDate } from '@/core/format/date';
import { localIso } from '@/core/format/local-iso';
import { shopTime } from '@/core/format/shop-time';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { serverNow } from '@/core/server-now';

const form = 'yyyy-MM-ddTHH:mm:ss';

/** When a booking shall take place, in steps of ten minutes, from today on. */
@Component({
  selector: 'app-reservation-date-modal',
  imports: [IonDatetime, TranslatePipe],
  template: `
    <div class="ion-content-scroll-host padded">
      <h2 class="section-title">{{ '예약변경' | translate }}</h2>
      @if (now() !== phoneNow) {
        <p class="muted">{{ '가게 현지 시간입니다' | translate }}</p>
      }
      <ion-datetime
        presentation="time-date"
        size="cover"
        minuteValues="0,10,20,30,40,50"
        hourCycle="h23"
        [preferWheel]="true"
        [min]="now().slice(0, 10)"
        [locale]="language"
        [value]="value()"
        (ionChange)="choose($event.detail.value)"
      />
    </div>
    <footer>
      <button class="button" type="button" (click)="close()">{{ '취소|단추' | translate }}</button>
      <button class="button main" type="button" (click)="confirm()">{{ '선택' | translate }}</button>
    </footer>
  `,
  styles: `
    p {
      margin: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ReservationDateModal {
  private readonly alertService = inject(AlertService);
  private readonly overlay = inject(OwnOverlay);
  protected readonly language = calendarOf(inject(TranslateService).getCurrentLang());
  protected readonly phoneNow = localIso(serverNow())!;

  readonly reservationDate = input<string | null | undefined>();
  readonly timezone = input<string>();
  protected readonly now = computed(() => localIso(this.phoneNow, this.timezone())!);
  private readonly preset = computed(() =>
    formatDate(nextStep(readDate(shopTime(this.reservationDate() || this.now(), this.timezone()))!, 10), form),
  );
  protected readonly value = linkedSignal(() => this.preset());

  protected choose(value: unknown): void {
    if (typeof value === 'string') this.value.set(value);
  }

  protected async confirm(): Promise<void> {
    const date = formatDate(readDate(this.value())!, 'yyyy-MM-dd HH:mm');
    await this.alertService.confirm('예약일자를 변경하시겠습니까?', () => void this.overlay.close(date), date);
  }

  protected close(): void {
    void this.overlay.close();
  }
}
