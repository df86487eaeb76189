import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Locale } from '@/core/records/common';
import { RealtimeDeliveryOrder } from '@/realtime/records';
import { tick } from '@/shared/once/tick';
import { Datetime } from '@/shared/status/datetime';
import { DeliveryOrderStatusTextPipe } from '@/shared/status/delivery-order-status-text';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';
import { SafePipe } from '@/shared/text/safe';

import { ChatLine } from './chat-line';
import { written } from './live-order';

/** A delivery that an agency has taken on: where from, and where to. */
@Component({
  selector: 'app-agency-order-item',
  imports: [ChatLine, DeliveryOrderStatusTextPipe, ReplaceHtmlTagsPipe, SafePipe, TranslatePipe],
  template: `
    @let job = deliveryOrder();
    @let order = job.order;
    <div class="line">
      <button class="card-link" type="button" (click)="gotoDeliveryOrder()">
        <span class="muted">{{ job.id }}. {{ job.created_at }}</span>
      </button>
      <span class="tag" [class]="job.status === 'pending' ? 'primary' : 'success'">
        {{ job.status | deliveryOrderStatusText }}
      </span>
    </div>
    <dl>
      <div>
        <dt>
          {{ '픽업|배달' | translate }}
          @if (newLabel()) {
            <span class="tag good">{{ newLabel() | translate }}</span>
          }
        </dt>
        <dd>
          <strong>{{ (shopName() | replaceHtmlTags) || job.shop?.name }}</strong>
          <span>{{ job.shop?.address }}</span>
          @if (lines(); as text) {
            <span class="lines muted" [innerHTML]="text | safe: 'html'"></span>
          }
        </dd>
      </div>
      <div>
        <dt>
          {{ '드랍' | translate }} <small>{{ job.order_id }}</small>
        </dt>
        <dd>
          <strong>{{ order?.ship?.buyer_name }}</strong>
          <span>{{ order?.ship?.address }} {{ order?.ship?.address_detail }}</span>
          @if (order?.comment; as comment) {
            <b>{{ comment }}</b>
          }
        </dd>
      </div>
    </dl>
    <app-chat-line [activity]="job.chatActivity" />
  `,
  styleUrl: './customer-card.scss',
  styles: `
    .line,
    dt {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--space-2);
    }

    dl,
    dd {
      display: grid;
      margin: 0;
    }

    dl {
      gap: var(--space-3);
    }

    dt {
      color: var(--muted);
      font-size: var(--text-s);
    }

    dd {
      overflow-wrap: anywhere;
    }

    b {
      color: var(--ion-color-danger);
      white-space: pre-line;
    }

    .lines {
      white-space: pre-line;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AgencyOrderItem {
  private readonly datetime = inject(Datetime);
  private readonly router = inject(Router);
  private readonly now = tick();

  readonly deliveryOrder = input.required<RealtimeDeliveryOrder>();
  readonly locale = input<Locale>();

  protected readonly shopName = computed(() =>
    written(this.deliveryOrder().order?.shop_name_locale_messages, this.locale()),
  );
  protected readonly lines = computed(() => written(this.deliveryOrder().order?.items_locale_messages, this.locale()));
  protected readonly newLabel = computed(() => {
    this.now();
    return this.datetime.newLabel(this.deliveryOrder().timestamp as number | undefined);
  });

  protected gotoDeliveryOrder(): void {
    const { id, room_id } = this.deliveryOrder();
    void this.router.navigate(['/chats', room_id, 'delivery_orders', id]);
  }
}
