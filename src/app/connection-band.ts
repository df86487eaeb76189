import { ChangeDetectionStrategy, Component, DestroyRef, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { MissingCode } from '@/core/device/missing-code';
import { UnsavedWork } from '@/core/device/unsaved-work';

const lookEvery = 1000;

/**
 * Says that the network has failed, until the page is loaded again. While somebody is typing, that would cost them
 * what they typed: then it leaves the buttons at the bottom free, and goes with `passed` once the line is back.
 */
@Component({
  selector: 'app-connection-band',
  imports: [TranslatePipe],
  template: `
    <strong>{{ '인터넷 접속이 원활하지 않습니다' | translate }}</strong>
    <span>{{ '네트워크 상태를 확인해주세요' | translate }}</span>
    @if (!isTyping() || needsReload()) {
      <button type="button" (click)="missingCode.loadAgain()">{{ '새로고침' | translate }}</button>
    }
  `,
  styleUrl: './connection-band.scss',
  host: { role: 'alert', '[class.typing]': 'isTyping()', '[style.bottom.px]': 'isTyping() ? free() : null' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionBand {
  protected readonly missingCode = inject(MissingCode);
  private readonly unsaved = inject(UnsavedWork);

  readonly isBack = input(false);
  /** A part of the app is missing, which only another load brings. */
  readonly needsReload = input(false);
  readonly passed = output();

  protected readonly isTyping = signal(this.unsaved.exists());
  protected readonly free = signal(heightOfBars());

  constructor() {
    const timer = setInterval(() => this.look(), lookEvery);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  private look(): void {
    this.isTyping.set(this.unsaved.exists());
    this.free.set(heightOfBars());
    if (this.isTyping() && this.isBack() && !this.needsReload()) this.passed.emit();
  }
}

/** The height of the bars at the bottom of the screen. Hidden pages have no size. */
function heightOfBars(): number {
  const tops = [...document.querySelectorAll('.action-bar, ion-footer, ion-tab-bar')]
    .map((bar) => bar.getBoundingClientRect())
    .filter(({ height, bottom }) => height && bottom >= innerHeight - 1)
    .map(({ top }) => innerHeight - top);
  return Math.max(0, ...tops);
}
