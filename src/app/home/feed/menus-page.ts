import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, map } from 'rxjs';

import { ProductService } from '@/core/market/product-service';
import { Product } from '@/core/records/product';
import { aroundPlace } from '@/location/around-place';
import { ShopEmpty } from '@/location/shop-empty';
import { BrowserService } from '@/shared/lists/browser-service';
import { Empty } from '@/shared/lists/empty';
import { RowPicture } from '@/shared/lists/row-picture';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { ProductLink } from '@/shop/product/product-link';

const perRow = 3;

/** Pictures of one kind of dish from all shops around. */
@Component({
  selector: 'app-menus',
  imports: [
    Empty,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    PageHeader,
    ProductLink,
    RowPicture,
    ShopEmpty,
    VirtualRows,
  ],
  template: `
    <ion-header [appPage]="name" back="/post" />
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      @if (around.waitsFor(list)) {
        @for (row of [1, 2, 3, 4, 5, 6, 7, 8]; track row) {
          <div class="line" aria-hidden="true" [style.height.px]="height()"><i></i><i></i><i></i></div>
        }
      } @else if (around.hasPlace() && list.failed() && !list.rows().length) {
        <app-empty
          [empty]="{ title: '메뉴를 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="list.restart()"
        />
      } @else if (!list.rows().length) {
        <app-shop-empty [isMenu]="true" [isPlaceless]="!around.hasPlace()" />
      }
      <app-virtual-rows [rows]="list.rows()" [more]="list" [height]="height()">
        <ng-template let-row let-line="index">
          <div class="line" role="listitem" [style.height.px]="height()">
            @for (product of row; track $index) {
              <a [appProductLink]="product" [attr.aria-label]="nameOf(line, $index)">
                <img [appRowPicture]="product.thumb_url" alt="" />
              </a>
            }
          </div>
        </ng-template>
      </app-virtual-rows>
    </ion-content>
  `,
  styles: `
    :host {
      --page: 100%;
    }

    .line {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: 1px;
      box-sizing: border-box;
      padding-bottom: 1px;
    }

    i,
    img {
      display: block;
      width: 100%;
      height: 100%;
      background: var(--ground);
      object-fit: cover;
    }

    a {
      min-height: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenusPage {
  private readonly browserService = inject(BrowserService);
  private readonly productService = inject(ProductService);
  private readonly translate = inject(TranslateService);
  private readonly route = inject(ActivatedRoute).snapshot;
  protected readonly name = this.route.queryParamMap.get('name') ?? '';

  protected readonly around = aroundPlace(() => {
    if (this.around.hasPlace()) void this.list.restart();
  });
  protected readonly list = pagedList<Product[]>(
    (page) =>
      this.around.hasPlace()
        ? this.productService
            .getProductsImages<Product[]>({ page: String(page), menu_id: this.route.paramMap.get('id')! })
            // `total` counts dishes, but this list has rows of them.
            .pipe(map(({ data, total }) => ({ data, total: total / perRow })))
        : EMPTY,
    { key: ([first]) => first?.id, fillsPage: true },
  );
  protected readonly pull = pullToRefresh((event) => this.list.refresh(event));

  /** The backend sends pictures without names: numbers them. */
  protected nameOf(line: number, at: number): string {
    return `${this.name || (this.translate.instant('메뉴') as string)} ${line * perRow + at + 1}`;
  }

  protected height(): number {
    return this.browserService.gridItemWidth(0, perRow, 0);
  }
}
