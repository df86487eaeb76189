import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ProductService } from '@/core/market/product-service';
import { Product } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { PagedList } from '@/shared/once/paged-list';
import { ProductEventService } from '@/shop/product/product-event-service';

import { recordSaving } from '../records/record-saving';

/** Some backends leave out a 0. */
const inOrder = (products: Product[]) => [...products].sort((a, b) => Number(a.sort ?? 0) - Number(b.sort ?? 0));

/**
 * Keeps a list of dishes up to date with the editor and other lists. Returns what a row calls to have its dish deleted.
 * Call it where a component is built.
 *
 *   protected readonly deleteConfirm = keptProducts(this.products);
 *
 *   <app-product-save-item [product]="product" (ProductDeleteConfirm)="deleteConfirm($event)" />
 */
export function keptProducts(list: PagedList<Product>): (product: Product) => void {
  const alertService = inject(AlertService);
  const events = inject(ProductEventService);
  const productService = inject(ProductService);
  const toastService = inject(ToastService);
  const { send } = recordSaving();

  const follow = <T>(changes: Observable<T>, take: (changed: T) => void) =>
    changes.pipe(takeUntilDestroyed()).subscribe(take);
  follow(events.getProductUpdatedObservable(), (changed) =>
    list.rows.update((rows) => inOrder(rows.map((row) => (sameId(row.id, changed.id) ? changed : row)))),
  );
  // Nothing moves under the finger.
  follow(events.getProductSwitchedObservable(), (fields) =>
    list.rows.update((rows) => rows.map((row) => (sameId(row.id, fields.id) ? { ...row, ...fields } : row))),
  );
  follow(events.getProductAddedObservable(), (added) => list.rows.update((rows) => inOrder([added, ...rows])));
  follow(events.getProductDeletedObservable(), (deleted) => list.remove(({ id }) => sameId(id, deleted.id)));

  const remove = (product: Product) =>
    send(
      () => productService.delete(product.id!),
      () => {
        events.publishProductDeleted(product);
        void toastService.successTopToast('삭제되었습니다');
      },
    );
  return (product) => void alertService.confirm('메뉴를 삭제하시겠습니까?', () => void remove(product));
}
