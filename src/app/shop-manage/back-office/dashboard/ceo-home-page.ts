import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { calendarOutline } from 'ionicons/icons';
import { filter, from, map, merge as either, switchMap, tap } from 'rxjs';

import { AppContacts } from '@/account/settings/app-contacts';
import { ShopEventService } from '@/core/events/shop-event-service';
import { AlertService } from '@/core/feedback/alert-service';
import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { localIso } from '@/core/format/local-iso';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { serverNow } from '@/core/server-now';
import { Auth } from '@/core/user/auth';
import { Shell } from '@/platform/shell';
import { CardList } from '@/shared/lists/card-list';
import { Empty, EmptyState } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { ListState } from '@/shared/lists/list-state';
import { busy } from '@/shared/once/busy';
import { merge } from '@/shared/once/merge';
import { PagedList, pagedList } from '@/shared/once/paged-list';
import { NavigationService } from '@/shared/page/navigation-service';
import { DateToDayPipe } from '@/shared/text/date-to-day';
import { EditorTabs } from '@/shop-manage/catalogue/fields/editor-tabs';
import { openDateModal } from '@/shop-manage/catalogue/shop/open-date-modal';

import { HomeStatistics } from '../statistics/home-statistics';
import { DashboardService, OwnerDashboard } from './dashboard-service';
import { HomeSegment, homeSegments } from './home-segments';
import { ManageShopItem, ManagedShop } from './manage-shop-item';
import { MyStore, SalesKind, switchTexts } from './my-store';
import { ShopManageWidgetsModule } from './shop-manage-widgets-module';
import { ShopSelection } from './shop-selection';

/** Where owners begin: how their shops do, what they have to say to customers, and the way to the rest. */
@Component({
  selector: 'app-ceo-home',
  imports: [
    AppContacts,
    CardList,
    DateToDayPipe,
    EditorTabs,
    Empty,
    HomeStatistics,
    Icon,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonTitle,
    IonToolbar,
    ListSkeleton,
    ListState,
    ManageShopItem,
    MyStore,
    RouterLink,
    ShopManageWidgetsModule,
    ShopSelection,
    TranslatePipe,
  ],
  templateUrl: './ceo-home-page.html',
  styleUrl: './ceo-home-page.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CeoHomePage {
  private readonly alertService = inject(AlertService);
  private readonly dashboardService = inject(DashboardService);
  private readonly modals = inject(ModalController);
  private readonly shopEventService = inject(ShopEventService);
  private readonly shopService = inject(ShopService);
  private readonly toastService = inject(ToastService);
  private readonly translate = inject(TranslateService);
  protected readonly soundService = inject(SoundService);
  protected readonly calendarIcon = calendarOutline;
  protected readonly isManager = toSignal(from(inject(Auth).isManager()), { initialValue: false });

  protected readonly segments = homeSegments;
  protected readonly segment = signal<HomeSegment>('dashboard');

  protected readonly selected = signal<Partial<Shop>[]>([]);
  // Choosing the same day again loads it again.
  protected readonly day = signal(today(), { equal: () => false });
  protected readonly query = computed(() => ({
    filter_shop: this.selected()
      .map(({ id }) => id)
      .join(','),
    // Noon in Vietnam: there it is the chosen day, wherever the owner is.
    filter_date: new Date(`${this.day().slice(0, 10)}T05:00:00Z`).toISOString(),
  }));

  protected readonly dashboard = signal<OwnerDashboard | undefined>(undefined);
  /** The shops first come with the dashboard, and are loaded alone after that. */
  protected readonly shops: PagedList<ManagedShop> = pagedList(() =>
    (this.shops.rows().length ? this.shopService.getMyshops(this.query()) : this.getDashboard()).pipe(
      map((shops) => ({ data: shops.map(withToggles), total: shops.length })),
    ),
  );
  protected readonly submitting = busy();

  protected readonly withoutShop = computed((): EmptyState => {
    const { id, status } = this.dashboard()?.shop_task ?? {};
    const button = (button_text: string) => ({ button_text, button_link: '/onboard/onboard-register' });
    if (!id) return { title: '나의 상점이 없어요', image_name: 'data-empty.png', ...button('입점 요청하기') };
    const state = { image_name: 'order-empty.png', ...button('입점 정보 수정') };
    if (status !== 'pending') return { title: '입점 처리중 입니다', ...state };
    const subtitle = '담당자 최대한 빠르게 연락드릴 수 있도록 하겠습니다';
    return { title: '입점 처리 대기중입니다', subtitle, ...state };
  });

  constructor() {
    void this.shops.refresh();
    either(
      this.shopEventService.getShopAddedObservable(),
      this.shopEventService.getShopUpdatedObservable(),
      // Meanwhile a shop may have been closed or opened on another device.
      inject(Shell).resume,
    )
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.shops.refresh());
    inject(NavigationService)
      .getMovePageObservable()
      .pipe(
        filter(({ type }) => type === 'bread'),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.segment.set('dashboard'));
  }

  /** Owners without a shop may return from requesting one: looks again. */
  ionViewWillEnter(): void {
    if (this.shops.empty()) void this.shops.refresh();
  }

  protected async changeDay(): Promise<void> {
    const { data } = await openDateModal(this.modals, {
      label: '기준일',
      date: this.day(),
      daysOnly: true,
      other: { text: '오늘', date: today() },
    });
    if (data?.date) this.day.set(data.date);
  }

  protected changeSalesStatus(seen: ManagedShop, kind: SalesKind): void {
    const name = switchTexts[kind].map((text) => this.translate.instant(text) as string).join('/');
    const change = () => void this.sendSalesStatus(seen, kind);
    void this.alertService.confirm('영업상태를 변경하시겠습니까?', change, `${seen.name}\n${name}`);
  }

  private async sendSalesStatus(seen: ManagedShop, kind: SalesKind): Promise<void> {
    const mine = { ...seen, [kind]: !seen[kind] };
    const isIt = ({ id }: Partial<Shop>) => sameId(id, seen.id);
    // Both switches are sent together, and somebody else may have changed the other one: reads it again.
    const merged = this.shopService
      .getMyshops(this.query())
      .pipe(map((shops) => merge(seen, mine, withToggles(shops.find(isIt) ?? seen))));
    const send = (shop: ManagedShop) =>
      this.shopService.changeSalesStatus(shop).pipe(map((answer) => ({ ...shop, ...answer })));
    try {
      const changed = await this.submitting.run(() => merged.pipe(switchMap(send)));
      // The list may have been asked for anew meanwhile.
      this.shops.rows.update((rows) => rows.map((row) => (isIt(row) ? { ...changed, toggle: row.toggle } : row)));
      this.shopEventService.publishShopSaleChanged(changed);
      void this.toastService.successTopToast('영업상태 정보가 변경되었습니다');
    } catch {
      // The user has seen the error.
      void this.shops.refresh();
    }
  }

  private getDashboard() {
    return this.dashboardService.getDashboardOwner(this.query()).pipe(
      tap((dashboard) => this.dashboard.set(dashboard)),
      map(({ shops }) => shops),
    );
  }
}

/** The switches as the backend wants them back. */
const withToggles = (shop: ManagedShop) => ({
  ...shop,
  toggle_is_sales: !shop.holiday,
  toggle_is_delivery: !shop.disabled_delivery,
});

/** The shops' own day: for an owner in America it may still be yesterday. */
const today = () => localIso(serverNow(), 'Asia/Ho_Chi_Minh')!.slice(0, 10);
