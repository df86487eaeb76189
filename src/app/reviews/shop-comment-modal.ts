import { ChangeDetectionStrategy, Component, OnInit, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ListState } from '@/shared/lists/list-state';
import { record } from '@/shared/once/record';
import { ModalHeader } from '@/shared/page/page-header';

import { ShopCommentService } from './shop-comment-service';
import { ShopCommentViewItem } from './shop-comment-view-item';

@Component({
  selector: 'app-shop-comment-modal',
  imports: [IonContent, ListState, ModalHeader, ShopCommentViewItem],
  template: `
    <ion-header [appModal]="productName()" (closed)="close()" />
    <ion-content>
      @if (review.failed()) {
        <app-list-state [list]="review" skeleton="review" />
      } @else {
        <app-shop-comment-view-item [shopComment]="review.value()" />
      }
    </ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCommentModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly service = inject(ShopCommentService);

  readonly shopCommentId = input.required<Id>();
  readonly productName = input('');
  protected readonly review = record(() => this.service.getByIdSimpleDisplay(this.shopCommentId()));

  ngOnInit(): void {
    void this.review.refresh();
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
