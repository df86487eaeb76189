import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, inject, input, linkedSignal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { star } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ProductService } from '@/core/market/product-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { Id } from '@/core/records/common';
import { ListState } from '@/shared/lists/list-state';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { ModalHeader } from '@/shared/page/page-header';
import { DateToDayPipe } from '@/shared/text/date-to-day';
import { Markup } from '@/shared/text/markup';

import { ProductCommentService } from './product-comment-service';
import { ReviewedProduct } from './records';

/** What people said about a dish in one line: all of it, or only the good or the bad. */
@Component({
  selector: 'app-product-comments-modal',
  imports: [
    DateToDayPipe,
    DecimalPipe,
    Icon,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ListState,
    Markup,
    ModalHeader,
    TranslatePipe,
    VirtualRows,
  ],
  template: `
    <ion-header [appModal]="shown()?.name ?? ''" (closed)="close()">
      <ion-toolbar>
        <div class="chip-row">
          @for (filter of [0, 5, 1]; track filter) {
            <button class="chip" type="button" [attr.aria-pressed]="chosen() === filter" (click)="choose(filter)">
              @if (filter) {
                <app-icon [icon]="icon" [class.good]="filter === 5" />
                <span class="only-heard">{{ (filter === 5 ? '좋아요' : '별로예요') | translate }}</span>
                {{ (filter === 5 ? shown()?.up_comments_count : shown()?.down_comments_count) ?? 0 | number }}
              } @else {
                {{ '전체' | translate }}
              }
            </button>
          }
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <app-list-state [list]="list" skeleton="review" [none]="{ title: '한줄평이 없어요' }" />
      <app-virtual-rows [rows]="list.rows()" [more]="list" [height]="56">
        <ng-template let-remark>
          <div class="remark" role="listitem">
            @if (remark.rating === 5 || remark.rating === 1) {
              <app-icon [icon]="icon" [class.good]="remark.rating === 5" />
            }
            <span class="cut" [appMarkup]="remark.comment"></span>
            <small class="muted">{{ remark.created_at | dateToDay: '' : 'MM-DD' }}</small>
          </div>
        </ng-template>
      </app-virtual-rows>
    </ion-content>
  `,
  styles: `
    .remark {
      display: flex;
      align-items: center;
      gap: var(--space-3);
      box-sizing: border-box;
      height: 56px;
      padding: 0 var(--edge);
      border-bottom: 1px solid var(--line);
    }

    .remark span {
      flex: 1;
    }

    app-icon {
      flex: none;
      color: var(--muted);
    }

    .good {
      color: var(--star);
    }

    p {
      padding: var(--space-6) var(--edge);
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProductCommentsModal implements OnInit {
  private readonly overlay = inject(OwnOverlay);
  private readonly productCommentService = inject(ProductCommentService);
  private readonly productService = inject(ProductService);
  protected readonly icon = star;

  readonly productId = input.required<Id>();
  readonly rating = input(0);
  readonly product = input<ReviewedProduct>();
  protected readonly shown = linkedSignal(() => this.product());
  protected readonly chosen = linkedSignal(() => this.rating());

  // Remarks have no ids: two people may well say the same.
  protected readonly list = pagedList(
    (page) => this.productCommentService.getProductComments(this.productId(), { page, rating: String(this.chosen()) }),
    { key: () => undefined, fillsPage: true },
  );
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  ngOnInit(): void {
    void this.list.refresh();
    if (this.product()?.id) return;
    this.productService.getByIdDisplayV2(this.productId()).subscribe({
      next: (product) => this.shown.set(product),
      error: () => {},
    });
  }

  protected choose(rating: number): void {
    if (rating === this.chosen()) return;
    this.chosen.set(rating);
    void this.list.restart();
  }

  protected close(): void {
    void this.overlay.close({ state: 'close' });
  }
}
