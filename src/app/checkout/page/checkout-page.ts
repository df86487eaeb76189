import { ChangeDetectionStrategy, Component, OnInit, computed, inject } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { cloudOfflineOutline, refreshOutline } from 'ionicons/icons';

import { holdsUnsavedWork } from '@/core/device/unsaved-work';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { shopTime } from '@/core/format/shop-time';
import { Icon } from '@/core/icon';
import { OrderType } from '@/core/records/order';
import { ConnectService } from '@/realtime/connect-service';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { BreadcrumbDefault } from '@/shared/page/breadcrumb-default';

import { Placing } from '../placing/placing';
import { Checkout } from './checkout';
import { CheckoutContact } from './checkout-contact';
import { CheckoutPayment } from './checkout-payment';
import { CheckoutPlace } from './checkout-place';
import { CheckoutSavings } from './checkout-savings';
import { CheckoutSum } from './checkout-sum';
import { CheckoutWishes } from './checkout-wishes';
import { headings } from './headings';

const tints: Record<OrderType, string> = { delivery: 'primary', reservation: 'blue', packing: 'cyan' };

/** The last page before an order: where, when and how it is paid, and one button with the amount. */
@Component({
  selector: 'app-checkout',
  imports: [
    BreadcrumbDefault,
    CheckoutContact,
    CheckoutPayment,
    CheckoutPlace,
    CheckoutSavings,
    CheckoutSum,
    CheckoutWishes,
    Empty,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonSpinner,
    IonToolbar,
    ListSkeleton,
    MycurrencyPipe,
    TranslatePipe,
  ],
  providers: [Checkout, Placing],
  templateUrl: './checkout-page.html',
  styleUrl: './checkout-page.scss',
  host: { '[style.--tint]': 'tint()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CheckoutPage implements OnInit {
  private readonly connectService = inject(ConnectService);
  private readonly router = inject(Router);
  protected readonly checkout = inject(Checkout);
  protected readonly placing = inject(Placing);
  protected readonly icons = { cloudOfflineOutline, refreshOutline };

  private readonly type = inject(ActivatedRoute).snapshot.paramMap.get('type') as OrderType | null;

  protected readonly tint = computed(() => `var(--ion-color-${tints[this.checkout.type()]})`);
  protected readonly disconnectRealtime = computed(() => this.connectService.disconnectRealtime());
  protected readonly links = computed(() => [
    { label: 'Home', href: '/' },
    { label: this.checkout.shopInfo()?.shop_name, href: `/shops/${this.checkout.cart().shop_id}` },
    { label: '장바구니', href: '/cart-basic' },
    { label: headings(this.checkout.orderLabel()).order },
  ]);
  protected readonly notices = computed(() => {
    const shop = this.checkout.shopInfo();
    return [
      { color: 'warn', text: ordinary, isOn: shop && !shop.is_partner },
      { color: 'danger', text: busyShop, isOn: shop?.is_delay && this.checkout.type() === 'delivery' },
      { color: 'danger', text: noOtherDiscount, isOn: shop?.disabled_other_discount },
    ].filter(({ isOn }) => isOn);
  });
  protected readonly isOpen = computed(() => {
    const shop = this.checkout.shopInfo();
    return !!(shop?.is_order || shop?.on_pre_order);
  });
  /** The requested time of an order to a shop that is still closed, by the shop's clock. */
  protected readonly hour = computed(() => {
    const shop = this.checkout.shopInfo();
    return shop?.on_pre_order ? shopTime(this.checkout.order().reservation_date, shop.timezone).slice(11, 16) : '';
  });
  protected readonly failure: EmptyState = {
    title: '주문정보를 가져올수 없어요',
    button_text: '다시가져오기',
    button_event: 'add_comment',
  };

  constructor() {
    // An app update must not reload this page: choices, notes or an order would be lost.
    holdsUnsavedWork(() => true);
  }

  ngOnInit(): void {
    void this.connectService.checkFbStatus(2000);
    void this.checkout.start(this.type ?? 'delivery');
  }

  async ionViewWillEnter(): Promise<void> {
    if (!(await this.checkout.follow())) await this.router.navigateByUrl('/cart-basic', { replaceUrl: true });
  }

  protected reload(): void {
    location.reload();
  }
}

const ordinary = '일반 업소 입니다. 직접 관리하지 않는 업체라 응답이 지연 될 수 있으니 양해 부탁드립니다';
const busyShop = '현재 주문이 많이 밀려 있습니다. 평소보다 배달이 지연될 수 있는 점 양해 부탁드립니다';
const noOtherDiscount = '다른 플랫폼(카페)을 통한 할인이 불가능한 업소입니다';
