import { Injectable, inject } from '@angular/core';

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

  /** One at a time: a second tap would undo the first. */
  toggle(review: ShopComment): void {
    void this.pinning
      .run(() => this.service.updatePin(review))
      .then(
        () => this.events.publishShopCommentPinUpdated(review),
        () => undefined,
      );
  }
}
