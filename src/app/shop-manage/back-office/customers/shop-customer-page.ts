import { DecimalPipe } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { pencilOutline } from 'ionicons/icons';

import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ShopCustomer } from '@/core/records/shop-customer';
import { RecommendReviewItem } from '@/reviews/recommend-review-item';
import { ListState } from '@/shared/lists/list-state';
import { RowPicture } from '@/shared/lists/row-picture';
import { PageHeader } from '@/shared/page/page-header';
import { editedRecord } from '@/shop-manage/catalogue/records/edited-record';

import { heldCustomer } from './held-customer';
import { ShopCustomerEvent } from './shop-customer-event';

/** What a shop knows about a customer: notes of its own, and whether it takes their orders. */
@Component({
  selector: 'app-shop-customer',
  imports: [
    DecimalPipe,
    Icon,
    IonContent,
    IonProgressBar,
    IonToggle,
    ListState,
    PageHeader,
    RecommendReviewItem,
    RowPicture,
    TranslatePipe,
  ],
  templateUrl: './shop-customer-page.html',
  styleUrls: ['../record-page.scss', './shop-customer-page.scss'],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCustomerPage {
  private readonly events = inject(ShopCustomerEvent);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly shopCustomerService = inject(ShopCustomerService);
  private readonly toastService = inject(ToastService);
  private readonly field = viewChild<ElementRef<HTMLTextAreaElement>>('field');
  private readonly held = heldCustomer(this.shopCustomerService);

  protected readonly pencil = pencilOutline;
  protected readonly page = editedRecord(this.shopCustomerService.getById, this.held.show);
  protected readonly customer = this.held.record;
  protected readonly isBlocking = computed(() => this.held.changes().some((change) => 'is_block' in change));
  protected readonly isEdit = signal(false);
  protected readonly cachedMemo = signal('');

  protected readonly lastOrder = computed(() =>
    (this.customer().last_order?.items ?? [])
      .map(({ product_name, qty, options = [] }) =>
        `${product_name}x${qty} ${options.map(({ name }) => name).join(', ')}`.trim(),
      )
      .join(', '),
  );

  constructor() {
    void this.page.load();
  }

  protected async block(toggle: IonToggle): Promise<void> {
    const is_block = toggle.checked;
    if (this.isBlocking() || !(await this.save({ is_block }))) {
      // It has moved by itself, perhaps by a second tap.
      toggle.checked = !!this.customer().is_block;
      return;
    }
    void this.toastService.successTopToast(is_block ? '주문이 차단되었습니다' : '주문이 차단 해제되었습니다');
  }

  protected editMemo(): void {
    this.cachedMemo.set(this.customer().memo ?? '');
    this.isEdit.set(true);
    afterNextRender(() => this.field()?.nativeElement.focus(), { injector: this.injector });
  }

  /** A memo that couldn't be stored stays in its field, to be sent when that is left again. */
  protected async saveMemo(): Promise<void> {
    const memo = this.cachedMemo();
    const isStored = memo === (this.customer().memo ?? '') || (await this.save({ memo }));
    if (!isStored || memo === this.cachedMemo()) this.isEdit.set(!isStored);
  }

  protected gotoCoupons(): void {
    const { shop_id, user_id } = this.customer();
    void this.router.navigate(['/shop-manage/send-coupon/shops', shop_id, 'users', user_id]);
  }

  private async save(change: Pick<ShopCustomer, 'is_block' | 'memo'>): Promise<boolean> {
    try {
      this.events.publishShopCustomerUpdated(await this.held.save(change));
      return true;
    } catch {
      return false;
    }
  }
}
