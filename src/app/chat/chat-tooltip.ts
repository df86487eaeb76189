import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closeOutline } from 'ionicons/icons';

import { formatDate } from '@/core/format/date';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { Order } from '@/core/records/order';
import { orderStatus } from '@/core/records/order-status';
import { ShopCustomer } from '@/core/records/shop-customer';
import { User } from '@/core/records/user';
import { ConnectionStatus } from '@/realtime/records';
import { tick } from '@/shared/once/tick';
import { ChatUtil } from '@/shared/rights/chat-util';
import { Datetime } from '@/shared/status/datetime';
import { TimeAvgTextPipe } from '@/shared/text/minutes';

type Tip = 'message' | 'memo' | 'reply' | 'arrival' | 'points';

/** Hints above the message field. A closed one never comes back. */
@Component({
  selector: 'app-chat-tooltip',
  imports: [Icon, MycurrencyPipe, TimeAvgTextPipe, TimestampToDatePipe, TranslatePipe],
  template: `
    @for (tip of tips(); track tip) {
      <div class="tip" [class.warn]="tip === 'message'">
        <p>
          @switch (tip) {
            @case ('message') {
              {{ noteMessage() | translate }}
            }
            @case ('memo') {
              {{ shopCustomer()?.memo }}
            }
            @case ('reply') {
              @if (shopReplyTime(); as seconds) {
                <span>
                  {{ '평균응답시간' | translate }} <b>{{ seconds | timeAvgText }}</b>
                </span>
              }
              @if (ownerStatus(); as status) {
                <span>
                  {{ '사장님' | translate }} {{ '마지막접속' | translate }}
                  <i [class.online]="status.state === 'online'"></i>
                  {{
                    status.state === 'online' ? ('접속중' | translate) : ($any(status.last_changed) | timestampToDate)
                  }}
                </span>
              }
            }
            @case ('arrival') {
              {{ '남은시간' | translate }} <b>{{ left() }}</b> | {{ '도착예정' | translate }} <b>{{ arriveAt() }}</b>
            }
            @case ('points') {
              <b>{{ order()?.payment_point | mycurrency: order()?.currency }}</b>
              {{ '포인트를 사용한 주문 입니다. 고객님께서 결제하신 포인트 만큼 비즈머니로 적립이 됩니다.' | translate }}
            }
          }
        </p>
        <button type="button" [attr.aria-label]="'닫기' | translate" (click)="close(tip)">
          <app-icon [icon]="icon" />
        </button>
      </div>
    }
  `,
  styles: `
    .tip {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      padding-inline-start: var(--edge);
      border-top: 1px solid var(--line);
      background: var(--blue-soft);
      color: var(--ink);
      font-size: var(--text-s);
    }

    .warn {
      background: var(--warn-soft);
      color: var(--warn);
    }

    p {
      display: flex;
      flex: 1;
      flex-wrap: wrap;
      gap: 0 var(--space-2);
      margin: 0;
      padding: var(--space-2) 0;
      overflow-wrap: anywhere;
      white-space: pre-line;
    }

    i {
      display: inline-block;
      width: 8px;
      height: 8px;
      border-radius: 50%;
      background: var(--muted);

      &.online {
        background: var(--good);
      }
    }

    button {
      display: grid;
      flex: none;
      place-items: center;
      width: var(--target);
      height: 36px;
      font-size: 18px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChatTooltip {
  private readonly chatUtil = inject(ChatUtil);
  private readonly datetime = inject(Datetime);
  private readonly now = tick();
  protected readonly icon = closeOutline;

  readonly loading = input(false);
  readonly currentUser = input<User | null>(null);
  readonly order = input<Order | undefined>();
  readonly shopCustomer = input<ShopCustomer | null>(null);
  readonly shopReplyTime = input<number | null | undefined>();
  readonly orderReplyTime = input<number | null | undefined>();
  readonly isShowMemo = input(false);
  readonly noteMessage = input('');
  readonly ownerStatus = input<ConnectionStatus | null>(null);

  private readonly closed = signal<readonly Tip[]>([]);

  /** When the deliverer should be there, in milliseconds. */
  private readonly arrival = computed(() => {
    const order = this.order();
    if (!order?.timestamp || Number(order.status) !== orderStatus.delivering) return undefined;
    const { delivery_start_timestamp: start, pre_moving_sec: way, pre_delay_sec: delay } = order;
    return 1000 * (Number(start ?? 0) + Number(way ?? 0) + Number(delay ?? 0));
  });
  protected readonly left = computed(() => {
    this.now();
    return this.datetime.formatedLessTimer(this.arrival() ?? 0);
  });
  protected readonly arriveAt = computed(() => formatDate(new Date(this.arrival() ?? 0), 'HH:mm'));

  protected readonly tips = computed(() => {
    const order = this.order();
    const isHere = !this.loading();
    const shown: Record<Tip, boolean> = {
      message: !!this.noteMessage(),
      memo: isHere && this.isShowMemo() && !!this.shopCustomer()?.memo,
      reply: isHere && !this.orderReplyTime() && (!!this.shopReplyTime() || !!this.ownerStatus()?.state),
      arrival: isHere && !!this.arrival(),
      points:
        isHere &&
        Number(order?.status) === orderStatus.confirmed &&
        this.chatUtil.earnsPoints(order, this.currentUser()),
    };
    return (Object.keys(shown) as Tip[]).filter((tip) => shown[tip] && !this.closed().includes(tip));
  });

  protected close(tip: Tip): void {
    this.closed.update((closed) => [...closed, tip]);
  }
}
