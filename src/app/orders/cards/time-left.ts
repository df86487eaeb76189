import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { Order } from '@/core/records/order';
import { orderStatus } from '@/core/records/order-status';
import { tick } from '@/shared/once/tick';
import { TranslateEtcPipe } from '@/shared/text/minutes';

import { countdown } from './countdown';

/** The time that an order still takes, or the clock time of its arrival. Drawn again only when the words change. */
@Component({
  selector: 'app-time-left',
  imports: [TranslateEtcPipe, TranslatePipe],
  template: `{{ hasArrived() ? ('도착' | translate) : (text() | translateEtc) }}`,
  styles: `
    :host {
      font-variant-numeric: tabular-nums;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimeLeft {
  private readonly now = tick();
  readonly order = input.required<Order>();
  readonly show = input<'left' | 'at'>('left');
  /** For pick-ups: ready at the time that was promised with the order, as nobody is on the road. */
  readonly fromPlacing = input(false);

  protected readonly hasArrived = computed(() => this.order().status >= orderStatus.arrived && !this.fromPlacing());
  protected readonly text = computed(() => {
    const order = this.order();
    return (
      countdown(this.fromPlacing() ? { ...order, status: orderStatus.received } : order, this.now())?.[this.show()] ??
      ''
    );
  });
}
