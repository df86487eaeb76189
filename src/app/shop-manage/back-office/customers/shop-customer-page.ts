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
import { ActivatedRoute, Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { pencilOutline } from 'ionicons/icons';
import { tap } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { Icon } from '@/core/icon';
import { ShopCustomerService } from '@/core/market/shop-customer-service';
import { ShopCustomer } from '@/core/records/shop-customer';
import { RecommendReviewItem } from '@/reviews/recommend-review-item';
import { ListState } from '@/shared/lists/list-state';
import { RowPicture } from '@/shared/lists/row-picture';
import { record } from '@/shared/once/record';
import { PageHeader } from '@/shared/page/page-header';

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
  private readonly alertService = inject(AlertService);
  private readonly events = inject(ShopCustomerEvent);
  private readonly failures = inject(Failures);
  private readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly shopCustomerService = inject(ShopCustomerService);
  private readonly toastService = inject(ToastService);
  private readonly field = viewChild<ElementRef<HTMLTextAreaElement>>('field');
  private readonly held = heldCustomer(this.shopCustomerService, (memo) => this.mayReplace(memo));

  protected readonly pencil = pencilOutline;
  protected readonly page = record(() => this.shopCustomerService.getById(this.id).pipe(tap(this.held.show)));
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
    void this.page.refresh();
  }

  protected async block(toggle: IonToggle): Promise<void> {
    const is_block = toggle.checked;
    if (this.isBlocking() || !(await this.save({ is_block }))) {
      // Puts the switch back, which has moved by itself.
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
    } catch (reason) {
      this.failures.tell(reason);
      return false;
    }
  }

  /** Asks before a memo is replaced that somebody else has written meanwhile. */
  private async mayReplace(memo: string): Promise<boolean> {
    let isAgreed = false;
    const question = await this.alertService.confirm(
      '그동안 다른 사람도 같은 항목을 변경했습니다',
      () => void (isAgreed = true),
      `${memo}\n\n${this.alertService.text('내 변경 내용으로 저장하시겠습니까?')}`,
      '저장',
    );
    await question.onDidDismiss();
    return isAgreed;
  }
}
