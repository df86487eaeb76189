import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import {
  briefcase,
  cardOutline,
  mapOutline,
  qrCodeOutline,
  receiptOutline,
  restaurantOutline,
  speedometerOutline,
} from 'ionicons/icons';
import { firstValueFrom, of } from 'rxjs';

import { SoundService } from '@/core/feedback/sound-service';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { OrderService } from '@/core/transactions/order-service';
import { Shell } from '@/platform/shell';
import { busy } from '@/shared/once/busy';
import { BarcodeService } from '@/shared/outside/barcode-service';

import { Action } from '../bars/action';
import { openMore } from '../bars/open-more';
import { OrderLinks } from '../order-links';

/** What an owner needs beside the orders: the shops' money and menus, and an order by the code on its receipt. */
@Component({
  selector: 'app-business-menu',
  imports: [Icon, TranslatePipe],
  template: `
    <button class="round-button" type="button" [attr.aria-label]="'더보기' | translate" (click)="toggleBizFab()">
      <app-icon [icon]="icon" [style.color]="color()" />
    </button>
  `,
  styles: `
    .round-button {
      width: 56px;
      height: 56px;
      background: var(--card);
      box-shadow: var(--float);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusinessMenu {
  private readonly barcodeService = inject(BarcodeService);
  private readonly links = inject(OrderLinks);
  private readonly modals = inject(ModalController);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly orderService = inject(OrderService);
  private readonly router = inject(Router);
  private readonly shell = inject(Shell);
  private readonly shopService = inject(ShopService);
  private readonly soundService = inject(SoundService);
  private readonly toastService = inject(ToastService);
  private readonly finding = busy({ overlay: 'clean' });
  protected readonly icon = briefcase;

  /** The colour for the owner's shops. */
  readonly color = input<string>();

  private readonly shops = signal<Partial<Shop>[]>([]);

  private readonly actions = computed<Action[]>(() => {
    const [first] = this.shops();
    const chargePage = '/shop-manage/request-points/new';
    const menuPage = `/shop-manage/shops/${first?.id}/products`;
    const deliverers = `/shop-manage/shop-deliverers${this.shell.isNative ? '-native' : ''}`;
    return [
      this.link('대시보드', speedometerOutline, '/ceo-home'),
      ...this.shops().map((shop): Action => {
        const balance = this.mycurrency.transform(shop.point ?? 0, shop.currency);
        const act = () => void this.router.navigate([chargePage], { queryParams: { selected_shop_id: shop.id } });
        return { text: `${shop.name} (${balance})`, icon: cardOutline, act };
      }),
      ...(first ? [this.link('메뉴관리', restaurantOutline, menuPage)] : []),
      this.link('주문내역', receiptOutline, '/shop-manage/orders'),
      this.link('배달맵', mapOutline, deliverers),
      // A browser has no scanner.
      ...(this.shell.isNative ? [{ text: '주문찾기', icon: qrCodeOutline, act: () => void this.scanBarcode() }] : []),
    ];
  });
  private readonly groups = computed(() => [this.actions()]);

  constructor() {
    // Loaded ahead: entries that come while the menu is open would push the others from under the thumb.
    void this.getMyshops();
  }

  protected async toggleBizFab(): Promise<void> {
    void this.soundService.playSelection();
    void this.getMyshops();
    (await openMore(this.modals, this.groups))?.act();
  }

  /** The scanned code may be anything: only a number is looked up. */
  async scanBarcode(): Promise<void> {
    const scan = await this.barcodeService.scanBarcode();
    if (!scan.text || scan.cancelled) return;
    const code = scan.text.trim();
    const find = () => (/^\d+$/.test(code) ? this.orderService.getByIdSimple(code) : of({ id: undefined }));
    const order = await this.finding.run(find).catch(() => undefined);
    if (!order || this.finding.isLeft()) return;
    if (order.id) this.links.room(order);
    else void this.toastService.warningTopToast('주문정보가 없습니다');
  }

  private async getMyshops(): Promise<void> {
    const params = { fields: 'id,name,currency,point' };
    try {
      this.shops.set(await firstValueFrom(this.shopService.getMyshops(params)));
    } catch {
      // The other entries don't need them.
    }
  }

  private link = (text: string, icon: string, page: string): Action => ({
    text,
    icon,
    act: () => void this.router.navigateByUrl(page),
  });
}
