import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { caretDown, chatbubbleEllipses, closeOutline, locationSharp } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Order } from '@/core/records/order';
import { distanceText } from '@/delivery/delivery-service';
import { WorkerLocation } from '@/realtime/records';
import { ChatUtil } from '@/shared/rights/chat-util';
import { LalamoveStatusColorPipe, LalamoveStatusMessagePipe } from '@/shared/status/courier-status';
import { FixedOrderStatusLabelPipe, OrderStatusColorPipe } from '@/shared/status/order-status';

import { currentUser } from '../bars/order-state';
import { OrderLinks } from '../order-links';

interface Chip {
  /** Chips of one kind are put away together. */
  kind: 'courier' | 'chat' | 'status' | 'map';
  icon?: string;
  text?: string;
  act?: () => void;
}

/** Chips about the delivery, over the messages of an order's room. A closed one returns with the next visit. */
@Component({
  selector: 'app-delivery-progress',
  imports: [
    FixedOrderStatusLabelPipe,
    Icon,
    IonSpinner,
    LalamoveStatusColorPipe,
    LalamoveStatusMessagePipe,
    OrderStatusColorPipe,
    TranslatePipe,
  ],
  template: `
    @let order = this.order();
    @let courier = order.progress_lalamove_api_order?.lalamove_status;
    @for (chip of chips(); track $index) {
      <div
        [class]="
          chip.kind === 'courier'
            ? (courier | lalamoveStatusColor)
            : chip.kind === 'status'
              ? (order.status | orderStatusColor)
              : 'blue'
        "
      >
        <button class="open" type="button" [disabled]="!chip.act" (click)="chip.act?.()">
          @if (chip.kind === 'courier' && courier === 'ASSIGNING_DRIVER') {
            <ion-spinner name="dots" color="tertiary" />
          } @else if (chip.icon) {
            <app-icon [icon]="chip.icon" />
          }
          @switch (chip.kind) {
            @case ('courier') {
              {{ courier | lalamoveStatusMessage }}
            }
            @case ('status') {
              {{ order.status | fixedOrderStatusLabel: order.type : order.is_pickup }}
            }
            @case ('chat') {
              {{ chip.text ?? '' | translate }} {{ is().shop ? distance() : '' }}
            }
            @case ('map') {
              {{ distance() }}
            }
          }
        </button>
        <button
          class="close"
          type="button"
          [attr.aria-label]="'닫기' | translate"
          (click)="closed.set([...closed(), chip.kind])"
        >
          <app-icon [icon]="icon" />
        </button>
      </div>
    }
  `,
  styleUrl: './delivery-progress.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryProgress {
  private readonly chatUtil = inject(ChatUtil);
  private readonly links = inject(OrderLinks);
  protected readonly icon = closeOutline;

  readonly order = input.required<Order>();
  readonly type = input('');
  readonly worker = input<Pick<WorkerLocation, 'lat' | 'lng'> | null>();

  private readonly user = currentUser();
  protected readonly closed = signal<readonly Chip['kind'][]>([]);

  protected readonly is = computed(() => {
    const [order, user] = [this.order(), this.user()];
    return {
      shop: this.chatUtil.iamShop(order, user),
      worker: this.chatUtil.iamWorker(order, user),
      customer: this.chatUtil.iamUser(order, user),
    };
  });

  /** From the deliverer to the customer's door. */
  protected readonly distance = computed(() => distanceText(this.order().ship, this.worker()));

  readonly chips = computed<Chip[]>(() => {
    if (this.type() !== 'orders') return [];
    const order = this.order();
    const is = this.is();
    const ride = order.progress_lalamove_api_order;
    const courier: Chip = { kind: 'courier', icon: caretDown, act: () => this.links.ride(ride?.share_link) };
    const chat = (text: string): Chip => ({
      kind: 'chat',
      icon: chatbubbleEllipses,
      text,
      act: () => this.links.deliveryRoom(order),
    });
    const map: Chip = { kind: 'map', icon: locationSharp, act: () => this.links.map(order.id) };
    const isRunning = this.chatUtil.progressOrder(order);
    const chips: [boolean, Chip][] = [
      [is.shop && this.chatUtil.progressLalamove(ride), courier],
      [is.shop && order.delivery_type === 'shop', chat('배달직원')],
      [is.shop && order.delivery_type === 'agency', chat('대행사')],
      [is.worker, chat('상점')],
      [is.customer, { kind: 'status' }],
      [is.customer && isRunning && ride?.lalamove_status === 'PICKED_UP', courier],
      [is.customer && isRunning && !!this.distance(), map],
    ];
    return chips.filter(([isShown, { kind }]) => isShown && !this.closed().includes(kind)).map(([, chip]) => chip);
  });
}
