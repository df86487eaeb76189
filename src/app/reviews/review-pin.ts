import { Injectable, inject } from '@angular/core';
import { of, switchMap } from 'rxjs';

import { busy } from '@/shared/once/busy';
import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

/** Pins a review above its shop's others, or takes the pin off. */
@Injectable({ providedIn: 'root' })
export class ReviewPin {
  private readonly events = inject(ShopCommentEventService);
  private readonly service = inject(ShopCommentService);
  private readonly pinning = busy();

  /**
   * One at a time: a second tap would undo the first. The backend turns the pin round, so it is read before: another phone
   * may have done it already, or an earlier try whose answer was lost.
   */
  toggle(review: ShopComment): void {
    const change = ({ is_pin }: ShopComment) => (!is_pin === !review.is_pin ? this.service.updatePin(review) : of({}));
    void this.pinning
      .run(() => this.service.getByIdDisplay(review.id!).pipe(switchMap(change)))
      .then(
        () => this.events.publishShopCommentPinUpdated(review),
        () => undefined,
      );
  }
}
