import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';

import { localIso } from '@/core/format/local-iso';
import { OwnOverlay } from '@/core/overlays/own-overlay';

const midnight = localIso('2020-01-01 00:00:00')!;

/** A clock in steps of ten minutes. */
@Component({
  selector: 'app-time-popover',
  imports: [IonDatetime, TranslatePipe],
  template: `
    <ion-datetime
      presentation="time"
      minuteValues="0,10,20,30,40,50"
      [hourCycle]="isOptional() ? 'h23' : 'h12'"
      [locale]="language"
      [value]="value()"
      (ionChange)="choose($event.detail.value)"
    />
    @if (isOptional()) {
      <button class="button text" type="button" (click)="clear()">{{ '지우기' | translate }}</button>
    }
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
export class TimePopover implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  protected readonly language = inject(TranslateService).getCurrentLang() ?? 'en';

  readonly control = input.required<AbstractControl<string | null>>();
  readonly isOptional = input(false);
  /** The picker takes a local time without an offset. */
  protected readonly value = computed(() => localIso(this.control().value)?.slice(0, 19));

  ngOnInit(): void {
    // Chooses midnight at once: the picker would show the present time as if that were chosen.
    if (!this.control().value) this.change(midnight);
  }

  protected choose(value: unknown): void {
    if (typeof value !== 'string') return;
    this.change(localIso(value) ?? '');
  }

  protected clear(): void {
    this.change(null);
    void this.overlay.close();
  }

  private change(value: string | null): void {
    this.control().setValue(value);
    this.control().markAsDirty();
  }
}
