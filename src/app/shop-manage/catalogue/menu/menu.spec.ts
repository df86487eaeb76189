import { Component, inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, of } from 'rxjs';

import { AlertService } from '@/core/feedback/alert-service';
import { ToastService } from '@/core/feedback/toast-service';
import { ProductService } from '@/core/market/product-service';
import { Product } from '@/core/records/product';
import { pagedList } from '@/shared/once/paged-list';
import { ProductEventService } from '@/shop/product/product-event-service';

import { keptProducts } from './kept-products';
import { ProductCategoryService } from './product-category-service';
import { ProductSaveItem } from './product-save-item';
import { ProductTranslationService } from './product-translation-service';

const dish = (id: number, sort: number, more: Partial<Product> = {}): Product => ({ id, sort, price: 1, ...more });

const answers = { isDisplay: new Subject<object>(), delete: () => of({}) };
const providers = [
  provideIonicAngular(),
  provideRouter([]),
  provideTranslateService(),
  { provide: ProductService, useValue: { ...answers, getById: () => of({}), isDisplay: () => answers.isDisplay } },
  { provide: ProductTranslationService, useValue: {} },
  { provide: AlertService, useValue: { confirm: (_header: string, confirmed: () => void) => confirmed() } },
  { provide: ToastService, useValue: { successTopToast: () => Promise.resolve() } },
];

describe('a list of dishes', () => {
  @Component({ template: '' })
  class Host {
    readonly products = pagedList<Product>(() => of({ data: [dish(1, 1), dish(2, 2), dish(3, 3)], total: 3 }));
    readonly deleteConfirm = keptProducts(this.products);
    readonly events = inject(ProductEventService);
  }

  it.each<[string, (host: Host) => void, number[]]>([
    ['moves a changed dish to its place', ({ events }) => events.publishProductUpdated(dish(1, 9)), [2, 3, 1]],
    ['puts a dish without a place first', ({ events }) => events.publishProductUpdated({ id: 3, price: 1 }), [3, 1, 2]],
    ['ignores a dish that isn’t in it', ({ events }) => events.publishProductUpdated(dish(7, 0)), [1, 2, 3]],
    ['puts a new dish first among equals', ({ events }) => events.publishProductAdded(dish(4, 2)), [1, 4, 2, 3]],
    ['drops a deleted one', ({ events }) => events.publishProductDeleted(dish(2, 2)), [1, 3]],
    ['deletes what a row asks for', ({ deleteConfirm }) => deleteConfirm(dish(3, 3)), [1, 2]],
  ])('%s', async (_, act, ids) => {
    TestBed.configureTestingModule({ providers });
    const host = TestBed.createComponent(Host).componentInstance;
    await host.products.refresh();
    act(host);
    await vi.waitFor(() => expect(host.products.rows().map(({ id }) => id)).toEqual(ids));
  });
});

it('shows a free dish for 0, also when it came without a price', async () => {
  TestBed.configureTestingModule({ providers });
  const fixture = TestBed.createComponent(ProductSaveItem);
  fixture.componentRef.setInput('product', { id: 1, currency: 'VND' });
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent).toMatch(/0\s₫/);
});

it('puts the switch back when the backend refuses', async () => {
  TestBed.configureTestingModule({ providers });
  const fixture = TestBed.createComponent(ProductSaveItem);
  const product = dish(1, 1, { is_display: true });
  fixture.componentRef.setInput('product', product);
  await fixture.whenStable();
  const toggle = (fixture.nativeElement as HTMLElement).querySelector('ion-toggle')!;
  toggle.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
  await fixture.whenStable();
  expect([toggle.checked, toggle.disabled]).toEqual([false, true]);

  answers.isDisplay.error('No');
  await vi.waitFor(() => expect([toggle.checked, toggle.disabled]).toEqual([true, false]));
  expect(product.is_display).toBe(true);
});

it('shows a switched dish in all lists as it is by then, also when they were read again before, and in their order', async () => {
  @Component({
    imports: [ProductSaveItem],
    template: '@for (row of products.rows(); track row.id) { <app-product-save-item [product]="row" /> }',
  })
  class Menu {
    readonly products = pagedList<Product>(() =>
      of({ data: [dish(2, 2, { is_display: true }), dish(1, 1, { is_display: true })], total: 2 }),
    );
    readonly deleteConfirm = keptProducts(this.products);
  }
  answers.isDisplay = new Subject();
  TestBed.configureTestingModule({ providers });
  const menus = [TestBed.createComponent(Menu), TestBed.createComponent(Menu)];
  const read = () => Promise.all(menus.map(({ componentInstance }) => componentInstance.products.refresh()));
  await read();
  await menus[0].whenStable();
  const toggle = (menus[0].nativeElement as HTMLElement).querySelector('ion-toggle')!;
  toggle.dispatchEvent(new CustomEvent('ionChange', { detail: { checked: false } }));
  await read();
  await menus[0].whenStable();
  // Its editor has saved another price, which isn't drawn yet.
  const products = menus[1].componentInstance.products;
  products.rows.update(([two, one]) => [{ ...two, price: 5 }, one]);
  answers.isDisplay.next({});
  answers.isDisplay.complete();
  await vi.waitFor(() => expect([toggle.checked, toggle.disabled]).toEqual([false, false]));
  expect(products.rows()).toEqual([dish(2, 2, { is_display: false, price: 5 }), dish(1, 1, { is_display: true })]);
});

it('writes the hours as the clock on the wall shows them', () => {
  TestBed.configureTestingModule({
    providers: [{ provide: ProductCategoryService, useClass: ProductCategoryService }],
  });
  const transForm = (category: object) => TestBed.inject(ProductCategoryService).transForm(category);
  expect(transForm({ sales_time_start_local: '2020-01-01T00:00:00', sales_time_end_local: null })).toEqual({
    sales_time_start_local: '2020-01-01T00:00:00',
    sales_time_start: '2020-01-01 00:00:00',
    sales_time_end_local: null,
  });
});
