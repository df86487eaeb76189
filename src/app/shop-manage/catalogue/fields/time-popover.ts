import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslateService } from '@ngx-translate/core';

import { localIso } from '@/shared/small/local-iso';

/** A clock in steps of ten minutes. */
@Component({
  selector: 'app-time-popover',
  imports: [IonDatetime],
  template: `
    <ion-datetime
      presentation="time"
      minuteValues="0,10,20,30,40,50"
      hourCycle="h12"
      [locale]="language"
      [value]="value()"
      (ionChange)="choose($event.detail.value)"
    />
  `,
  styles: `
    :host {
      display: grid;
      align-content: center;
      height: 100%;
    }

    ion-datetime {
      --background: var(--card);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimePopover {
  protected readonly language = inject(TranslateService).getCurrentLang() ?? 'en';

  readonly control = input.required<AbstractControl<string | null>>();
  /** The picker reads the clock as it stands there and knows no offsets. */
  protected readonly value = computed(() => localIso(this.control().value)?.slice(0, 19));

  protected choose(value: unknown): void {
    if (typeof value !== 'string') return;
    this.control().setValue(localIso(value) ?? '');
    this.control().markAsDirty();
  }
}
