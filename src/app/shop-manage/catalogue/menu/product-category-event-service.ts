import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { ProductCategory } from '@/core/records/product';

@Injectable({ providedIn: 'root' })
export class ProductCategoryEventService {
  private readonly productCategoryAddedSubject = new Subject<ProductCategory>();
  private readonly productCategoryUpdatedSubject = new Subject<ProductCategory>();

  publishProductCategoryAdded = (category: ProductCategory) => this.productCategoryAddedSubject.next(category);
  publishProductCategoryUpdated = (category: ProductCategory) => this.productCategoryUpdatedSubject.next(category);

  getProductCategoryAddedObservable = (): Observable<ProductCategory> =>
    this.productCategoryAddedSubject.asObservable();
  getProductCategoryUpdatedObservable = (): Observable<ProductCategory> =>
    this.productCategoryUpdatedSubject.asObservable();
}
