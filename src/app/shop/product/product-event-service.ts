import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { Product } from '@/core/records/product';

@Injectable({ providedIn: 'root' })
export class ProductEventService {
  private readonly productSelected = new Subject<Product>();
  private readonly productAdded = new Subject<Product>();
  private readonly productUpdated = new Subject<Product>();
  private readonly productSwitched = new Subject<Partial<Product>>();
  private readonly productDeleted = new Subject<Product>();

  /** Only after the navigation to the product has ended: its page hears nothing before. */
  publishProductSelected = (product: Product) => this.productSelected.next(product);
  publishProductAdded = (product: Product) => this.productAdded.next(product);
  publishProductUpdated = (product: Product) => this.productUpdated.next(product);
  /** Only the id and what was switched: the rest may have been edited meanwhile. */
  publishProductSwitched = (fields: Partial<Product>) => this.productSwitched.next(fields);
  publishProductDeleted = (product: Product) => this.productDeleted.next(product);

  getProductSelectedObservable = (): Observable<Product> => this.productSelected.asObservable();
  getProductAddedObservable = (): Observable<Product> => this.productAdded.asObservable();
  getProductUpdatedObservable = (): Observable<Product> => this.productUpdated.asObservable();
  getProductSwitchedObservable = (): Observable<Partial<Product>> => this.productSwitched.asObservable();
  getProductDeletedObservable = (): Observable<Product> => this.productDeleted.asObservable();
}
