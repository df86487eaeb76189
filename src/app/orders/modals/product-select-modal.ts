import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { IonProgressBar } from '@ionic/angular/ion-progress-bar';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { refreshOutline } from 'ionicons/icons';
import { firstValueFrom } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { Failures } from '@/core/feedback/failures';
import { ToastService } from '@/core/feedback/toast-service';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { ProductService } from '@/core/market/product-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { Product } from '@/core/records/product';
import { ButtonQuantity } from '@/shared/cart/button-quantity';
import { RowPicture } from '@/shared/lists/row-picture';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { ModalHeader } from '@/shared/page/page-header';

/** Dishes to ask a shop about, each with how many. What was chosen stays chosen while one searches. */
@Component({
  selector: 'app-product-select-modal',
  imports: [
    ButtonQuantity,
    FormsModule,
    Icon,
    IonContent,
    IonProgressBar,
    IonSearchbar,
    IonToolbar,
    ModalHeader,
    MycurrencyPipe,
    RowPicture,
    TranslatePipe,
    VirtualRows,
  ],
  template: `
    <ion-header appModal="메뉴고르기" (closed)="close()">
      <button class="round-button" type="button" [attr.aria-label]="'초기화' | translate" (click)="initQty()">
        <app-icon [icon]="icon" />
      </button>
      <ion-toolbar>
        <ion-searchbar
          showCancelButton="focus"
          [placeholder]="'메뉴검색' | translate"
          [cancelButtonText]="'취소|단추' | translate"
          (ionInput)="searchText.set($event.detail.value ?? '')"
        />
        @if (loading()) {
          <ion-progress-bar type="indeterminate" />
        }
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <app-virtual-rows [rows]="filterProducts()" [height]="60">
        <ng-template let-product>
          <div class="product" role="listitem">
            @if (product.thumb_url) {
              <img [appRowPicture]="product.thumb_url" alt="" width="44" height="44" />
            }
            <span>
              <strong class="cut">{{ product.name }}</strong>
              <small class="muted">{{ product.price | mycurrency: product.currency }}</small>
            </span>
            <app-button-quantity
              [min]="0"
              [max]="10"
              [ngModel]="qtys().get(product.id) ?? 0"
              (ngModelChange)="clickQty(product, $event)"
            />
          </div>
        </ng-template>
      </app-virtual-rows>
    </ion-content>
    <footer class="action-bar">
      <button class="button" type="button" (click)="close()">{{ '취소|단추' | translate }}</button>
      <button class="button main" type="button" (click)="productSelectConfirm()">
        @if (subTotal()) {
          ({{ subTotal() | mycurrency: currency() }} )
        }
        &nbsp;{{ '메뉴선택' | translate }}
      </button>
    </footer>
  `,
  styles: `
    .product {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      height: 60px;
      padding: 0 var(--edge);
      border-bottom: 1px solid var(--line);

      img {
        flex: none;
        border-radius: var(--radius-input);
        object-fit: cover;
      }

      span {
        display: grid;
        flex: 1;
        min-width: 0;
      }
    }

    .action-bar {
      display: grid;
      grid-template-columns: auto 1fr;
      gap: var(--space-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductSelectModal implements OnInit {
  private readonly alertService = inject(AlertService);
  private readonly failures = inject(Failures);
  private readonly overlay = inject(OwnOverlay);
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly productService = inject(ProductService);
  private readonly toastService = inject(ToastService);
  protected readonly icon = refreshOutline;

  readonly shopId = input.required<Id>();

  private readonly products = signal<Product[]>([]);
  protected readonly loading = signal(true);
  protected readonly searchText = signal('');
  protected readonly filterProducts = computed(() => {
    const asked = this.searchText().toLowerCase();
    return asked ? this.products().filter(({ name }) => name?.toLowerCase().includes(asked)) : this.products();
  });

  protected readonly qtys = signal<ReadonlyMap<Id, number>>(new Map());
  private readonly chosen = computed(() => this.products().filter(({ id }) => this.qtys().get(id!)));
  protected readonly currency = computed(() => this.products().at(-1)?.currency);
  protected readonly subTotal = computed(() =>
    this.chosen().reduce((sum, { id, price }) => sum + Number(price ?? 0) * this.qtys().get(id!)!, 0),
  );

  async ngOnInit(): Promise<void> {
    try {
      this.products.set(await firstValueFrom(this.productService.getShopProducts(this.shopId())));
    } catch (reason) {
      this.failures.tell(reason);
    }
    this.loading.set(false);
  }

  protected clickQty({ id }: Product, qty: number): void {
    this.qtys.update((qtys) => new Map(qtys).set(id!, qty));
  }

  protected initQty(): void {
    this.qtys.set(new Map());
  }

  protected productSelectConfirm(): void {
    if (!this.chosen().length) {
      void this.toastService.warningMiddleToast('메뉴 수량을 선택해주세요');
      return;
    }
    const selected_product_text = this.chosen()
      .map(({ id, name }) => `${name}x${this.qtys().get(id!)}`)
      .join('\n');
    const sub_total = this.mycurrency.transform(this.subTotal(), this.currency());
    void this.alertService.confirm(
      selected_product_text,
      () => void this.overlay.close({ state: 'selected', sub_total, selected_product_text }),
      sub_total,
    );
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
