import { Injectable } from '@angular/core';
import { Observable, Subject } from 'rxjs';

import { ShopComment } from './records';

/** Tells open lists what became of a review. Nothing is kept for those who come late. */
@Injectable({ providedIn: 'root' })
export class ShopCommentEventService {
  private readonly added = new Subject<ShopComment>();
  private readonly updated = new Subject<ShopComment>();
  private readonly pinUpdated = new Subject<ShopComment>();

  publishShopCommentAdded = (comment: ShopComment) => this.added.next(comment);
  publishShopCommentUpdated = (comment: ShopComment) => this.updated.next(comment);
  /** The review as it was before. */
  publishShopCommentPinUpdated = (comment: ShopComment) => this.pinUpdated.next(comment);

  getShopCommentAddedObservable = (): Observable<ShopComment> => this.added.asObservable();
  getShopCommentUpdatedObservable = (): Observable<ShopComment> => this.updated.asObservable();
  getShopCommentPinUpdatedObservable = (): Observable<ShopComment> => this.pinUpdated.asObservable();
}
