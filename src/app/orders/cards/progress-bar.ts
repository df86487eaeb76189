import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { OrderStatus, orderStatus } from '@/core/records/order-status';
import { OrderStatusLabelPipe } from '@/shared/status/labels';

import { LiveOrder } from './live-order';

/** The progress at each status, out of 105. */
const progress: Record<OrderStatus, number> = {
  [orderStatus.cancelled]: 5,
  [orderStatus.received]: 5,
  [orderStatus.confirmed]: 18,
  [orderStatus.preparing]: 48,
  [orderStatus.delivering]: 58,
  [orderStatus.arrived]: 78,
  [orderStatus.completed]: 105,
};

@Component({
  selector: 'app-progress-bar',
  imports: [OrderStatusLabelPipe, TranslatePipe],
  template: `
    @let order = this.order();
    <div
      class="way"
      role="progressbar"
      aria-valuemin="0"
      aria-valuemax="105"
      [attr.aria-valuenow]="order.status === is.received ? null : value()"
      [attr.aria-label]="order.status | orderStatusLabel: order.status_options"
      [class.waits]="order.status === is.received"
    >
      <i [style.width.%]="(value() / 105) * 100">
        @if (order.type === 'delivery') {
          <img src="assets/images/scooter.svg" alt="" width="34" height="34" />
        }
      </i>
    </div>
    <p>
      <i [style.flexBasis.%]="value()"></i>
      @if (order.status !== is.completed) {
        <b>{{ order.status | orderStatusLabel: order.status_options }}</b>
      }
      <span [class.done]="order.status === is.completed">
        {{
          order.type === 'reservation'
            ? ('서비스완료' | translate)
            : (is.completed | orderStatusLabel: order.status_options)
        }}
      </span>
    </p>
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-2);
      padding-top: var(--space-3);
    }

    .way {
      height: 6px;
      border-radius: var(--radius-round);
      background: var(--line);

      > i {
        position: relative;
        display: block;
        height: 100%;
        border-radius: inherit;
        background: var(--accent);
        transition: width 600ms ease-out;
      }
    }

    .waits > i {
      animation: waiting 1.2s ease-in-out infinite alternate;
    }

    @keyframes waiting {
      to {
        opacity: 0.35;
      }
    }

    img {
      position: absolute;
      right: -17px;
      bottom: -4px;
      transform: scaleX(-1);
    }

    p {
      display: flex;
      align-items: baseline;
      gap: var(--space-2);
      margin: 0;
      color: var(--muted);
      font-size: var(--text-s);

      > i {
        flex: 0 10000 auto;
        min-width: 0;
      }
    }

    b {
      color: var(--accent);
    }

    span {
      margin-inline-start: auto;
      text-align: end;
    }

    .done {
      color: var(--blue);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProgressBar {
  protected readonly is = orderStatus;
  readonly order = input.required<LiveOrder>();
  protected readonly value = computed(() => progress[this.order().status]);
}
