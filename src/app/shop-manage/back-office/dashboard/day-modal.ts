import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { ModalController } from '@/core/overlays/modal-controller';
import { localIso } from '@/shared/small/local-iso';

/** Picks a day, or goes back to today. */
@Component({
  selector: 'app-day-modal',
  imports: [IonDatetime, TranslatePipe],
  template: `
    <h2 class="section-title">{{ '기준일' | translate }}</h2>
    <ion-datetime
      presentation="date"
      size="cover"
      [locale]="language"
      [value]="day()"
      (ionChange)="choose($event.detail.value)"
    />
    <footer>
      <button class="button" type="button" (click)="close(now())">{{ '오늘' | translate }}</button>
      <button class="button main" type="button" (click)="close(day() + 'T12:00:00')">{{ '선택' | translate }}</button>
    </footer>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      padding: var(--space-6) var(--edge) 0;
    }

    ion-datetime {
      --background: var(--card);
    }

    footer {
      display: grid;
      grid-template-columns: 1fr 2fr;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DayModal {
  private readonly modals = inject(ModalController);
  protected readonly language = inject(TranslateService).getCurrentLang() ?? 'en';
  protected readonly now = () => new Date();

  readonly date = input('');
  protected readonly day = linkedSignal(() => this.date().slice(0, 10));

  protected choose(value: unknown): void {
    if (typeof value === 'string') this.day.set(value.slice(0, 10));
  }

  /** A picked day is taken at noon: that is the same day in UTC, too, in which the backend is asked. */
  protected close(date: string | Date): void {
    void this.modals.dismiss({ date: localIso(date) });
  }
}
