import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, linkedSignal, output } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { Observable, switchMap } from 'rxjs';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ProductService } from '@/core/market/product-service';
import { Product } from '@/core/records/product';
import { RowPicture } from '@/shared/lists/row-picture';
import { busy } from '@/shared/once/busy';
import { merge } from '@/shared/once/merge';
import { ProductEventService } from '@/shop/product/product-event-service';

import { ProductTranslationService } from './product-translation-service';

/** A dish on its owner's menu: on sale or not at a tap, and the way to all the rest. */
@Component({
  selector: 'app-product-save-item',
  imports: [DecimalPipe, IonToggle, MycurrencyPipe, RouterLink, RowPicture, TranslatePipe],
  templateUrl: './product-save-item.html',
  styleUrl: './product-save-item.scss',
  host: { '[class.off]': '!editCache().is_display' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductSaveItem {
  private readonly events = inject(ProductEventService);
  private readonly productService = inject(ProductService);
  private readonly productTranslationService = inject(ProductTranslationService);

  readonly product = input.required<Product>();
  readonly isManager = input(false);
  /** The list is loading. */
  readonly submitting = input(false);
  readonly ProductDeleteConfirm = output<Product>();

  /** What the controls show until the backend has agreed. */
  protected readonly editCache = linkedSignal(() => ({ ...this.product() }));
  private readonly saving = busy();
  protected readonly isLocked = computed(() => this.submitting() || this.saving());

  protected changeIsDisplay(is_display: boolean): void {
    if (is_display === !!this.editCache().is_display) return;
    const before = this.product();
    // The whole record is sent: keeps what others have changed in it.
    void this.change({ is_display }, (changed) =>
      this.productService
        .getById(before.id!)
        .pipe(switchMap((theirs) => this.productService.isDisplay(merge(before, changed, theirs)))),
    );
  }

  protected changeIsTranslate(is_translate: boolean): void {
    void this.change({ is_translate }, ({ id }) => this.productTranslationService.update(id!, { is_translate }));
  }

  private async change(fields: Partial<Product>, send: (changed: Product) => Observable<unknown>): Promise<void> {
    this.editCache.update((before) => ({ ...before, ...fields }));
    try {
      await this.saving.run(() => send(this.editCache()));
      // To all lists that show the dish. One may have been read again meanwhile, before the change.
      this.events.publishProductSwitched({ id: this.product().id, ...fields });
    } catch {
      // The user has seen the error.
      this.editCache.set({ ...this.product() });
    }
  }
}

export const ProductSaveItemModule = [ProductSaveItem] as const;
