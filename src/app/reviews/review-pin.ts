import { Injectable, inject } from '@angular/core';

import { ShopComment } from './records';
import { ShopCommentEventService } from './shop-comment-event-service';
import { ShopCommentService } from './shop-comment-service';

/** Pins a review above its shop's others, or takes the pin off. */
@Injectable({ providedIn: 'root' })
export class ReviewPin {
  private readonly events = inject(ShopCommentEventService);
  private readonly service = inject(ShopCommentService);
  private isRunning = false;

  toggle(review: ShopComment): void {
    // A second tap would undo the first.
    if (this.isRunning) return;
    this.isRunning = true;
    this.service.updatePin(review).subscribe({
      next: () => {
        this.isRunning = false;
        this.events.publishShopCommentPinUpdated(review);
      },
      error: () => (this.isRunning = false),
    });
  }
}
