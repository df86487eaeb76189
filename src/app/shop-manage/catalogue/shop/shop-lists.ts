import { DestroyRef, Injectable, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable } from 'rxjs';

import { CodeGroupService } from '@/core/market/code-group-service';
import { ShopCategoryService } from '@/core/market/shop-category-service';
import { ShopService } from '@/core/market/shop-service';
import { CodeGroupOption } from '@/core/records/code-group';
import { Id } from '@/core/records/common';
import { ShopCategory } from '@/core/records/home';
import { Product } from '@/core/records/product';
import { ServiceArea } from '@/core/records/service-area';
import { ServiceAreaService } from '@/location/service-area-service';
import { Newest } from '@/shared/once/newest';

/** What the editor's selects offer. A list that can't be loaded stays as it was. */
@Injectable()
export class ShopLists {
  private readonly codeGroupService = inject(CodeGroupService);
  private readonly destroyed = inject(DestroyRef);
  private readonly serviceAreaService = inject(ServiceAreaService);
  private readonly shopCategoryService = inject(ShopCategoryService);
  private readonly shopService = inject(ShopService);

  readonly countries = signal<ServiceArea[]>([]);
  readonly cities = signal<ServiceArea[]>([]);
  readonly shopCategories = signal<ShopCategory[]>([]);
  readonly paymentOptions = signal<CodeGroupOption[]>([]);
  readonly industryOptions = signal<CodeGroupOption[]>([]);
  readonly langOptions = signal<CodeGroupOption[]>([]);
  readonly nationalityOptions = signal<CodeGroupOption[]>([]);
  /** The order types that the shop's industry allows. */
  readonly shopTrxOptions = signal<CodeGroupOption[]>([]);
  readonly products = signal<Product[]>([]);

  private readonly newestCategories = new Newest();
  private readonly newestTrxOptions = new Newest();

  load(): void {
    this.take(
      this.codeGroupService.getCodeGroupsByIdMulti(['payment', 'industry', 'lang', 'nationality']),
      (groups) => {
        this.paymentOptions.set(groups['payment'] ?? []);
        this.industryOptions.set(groups['industry'] ?? []);
        this.langOptions.set(groups['lang'] ?? []);
        this.nationalityOptions.set(groups['nationality'] ?? []);
      },
    );
    this.take(this.serviceAreaService.serviceAreaInfo(), ({ countries, cities }) => {
      this.countries.set(countries);
      this.cities.set(cities);
    });
  }

  loadProducts(shopId: Id): void {
    this.take(this.shopService.getShopProducts(shopId), (products) => this.products.set(products));
  }

  loadCategories(city: string): void {
    const answer = this.shopCategoryService.getDisplayShopCategories({ filter_city: city });
    // The first one means "all", which a shop can't choose.
    this.take(this.newestCategories.run(answer), (categories) =>
      this.shopCategories.set(categories.filter(({ id }) => String(id) !== '0')),
    );
  }

  loadTrxOptions(industry: string): void {
    this.take(this.newestTrxOptions.run(this.shopService.getShopTrxOptions(industry)), (options) =>
      this.shopTrxOptions.set(options),
    );
  }

  private take<T>(answer: Observable<T>, use: (value: T) => void): void {
    answer.pipe(takeUntilDestroyed(this.destroyed)).subscribe({ next: use, error: () => {} });
  }
}
