import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  OnInit,
  computed,
  effect,
  inject,
  signal,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { copyOutline } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { sameId } from '@/core/records/same-id';
import { User } from '@/core/records/user';
import { UserService } from '@/core/user/user-service';
import { pointOf } from '@/location/place-address';
import { RowPicture } from '@/shared/lists/row-picture';
import { AppMap } from '@/shared/map/map';
import { CallLink } from '@/shared/outside/call-link';
import { CopyService } from '@/shared/outside/copy-service';
import { GrabService } from '@/shared/outside/grab-service';
import { NavigatorService } from '@/shared/outside/navigator-service';
import { PageHeader } from '@/shared/page/page-header';

import { OrderMap } from './order-map';

/** Where an order is: its shop, its destination, and the deliverer between them. */
@Component({
  selector: 'app-chat-menu-delivery-map',
  imports: [
    AppMap,
    CallLink,
    Icon,
    IonContent,
    IonFooter,
    IonProgressBar,
    PageHeader,
    RowPicture,
    TimestampToDatePipe,
    TranslatePipe,
  ],
  providers: [OrderMap],
  templateUrl: './delivery-map-page.html',
  styleUrls: ['../choice.scss', './delivery-map-page.scss'],
  host: { '(window:pointerup)': 'map.isHeld = false', '(window:pointercancel)': 'map.isHeld = false' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryMapPage implements OnInit {
  private readonly copyService = inject(CopyService);
  private readonly grabService = inject(GrabService);
  private readonly navigatorService = inject(NavigatorService);
  private readonly route = inject(ActivatedRoute).snapshot;
  private readonly toastService = inject(ToastService);
  private readonly userService = inject(UserService);
  protected readonly map = inject(OrderMap);
  protected readonly icons = { copyOutline };

  private readonly user = signal<Partial<User> | null | undefined>(undefined);
  protected readonly loading = signal(true);
  protected readonly order = this.map.order;
  protected readonly isOwner = computed(() => sameId(this.order()?.shop?.user_id, this.user()?.id));
  private readonly way = computed(() => {
    const [shop, ship] = [pointOf(this.order()?.shop), pointOf(this.order()?.ship)];
    return shop && ship ? { shop, ship } : undefined;
  });
  protected readonly hasWay = computed(() => !!this.way());

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => {
      if (!this.map.worker()) return;
      const footer = element.querySelector('ion-footer') ?? undefined;
      void this.toastService.warningBottomToast('배달원 위치 업데이트', footer);
    });
  }

  async ngOnInit(): Promise<void> {
    this.user.set(await this.userService.getCurrentUser());
    await this.getOrder();
  }

  protected async getOrder(): Promise<void> {
    this.loading.set(true);
    try {
      await this.map.open(this.route.paramMap.get('order_id')!, this.route.data['isDevice'] === true);
    } catch {
      // The user has seen the error, and can try again on the screen.
    }
    this.loading.set(false);
  }

  protected shopCenter(): void {
    this.map.center('shop');
  }

  protected shipCenter(): void {
    this.map.center('ship');
  }

  protected deliveryCenter(): void {
    if (this.map.center('worker')) return;
    void this.toastService.warningMiddleToast('배달원이 배정되지 않았거나 \n배달원의 위치 정보를 가져올 수 없습니다');
  }

  protected gotoMap(): void {
    const way = this.way();
    if (way) void this.navigatorService.goto(way.shop, way.ship);
  }

  protected openRiderGrab(): void {
    const { shop } = this.order()!;
    const point = pointOf(shop);
    if (point) void this.grabService.openGrab({ ...point, address: shop?.address });
  }

  protected copyAddress(...parts: (string | null | undefined)[]): void {
    void this.copyService.copyText(parts.filter(Boolean).join(' '), '주소가');
  }
}
