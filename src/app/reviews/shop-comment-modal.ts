import { ChangeDetectionStrategy, Component, OnInit, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ModalHeader } from '@/shared/lists/page-header';

import { ShopComment } from './records';
import { ShopCommentService } from './shop-comment-service';
import { ShopCommentViewItem } from './shop-comment-view-item';

@Component({
  selector: 'app-shop-comment-modal',
  imports: [IonContent, ModalHeader, ShopCommentViewItem],
  template: `
    <ion-header [appModal]="productName()" (closed)="close()" />
    <ion-content><app-shop-comment-view-item [shopComment]="shopComment()" /></ion-content>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopCommentModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly service = inject(ShopCommentService);

  readonly shopCommentId = input.required<Id>();
  readonly productName = input('');
  protected readonly shopComment = signal<ShopComment | undefined>(undefined);

  ngOnInit(): void {
    this.service.getByIdSimpleDisplay(this.shopCommentId()).subscribe({
      next: (review) => this.shopComment.set(review),
      error: () => {},
    });
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
