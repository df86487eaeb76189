import { ChangeDetectionStrategy, Component, OnInit, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { TranslatePipe } from '@ngx-translate/core';
import { imagesOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ShopImage, ShopService } from '@/core/market/shop-service';
import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { openShopCommentModal } from '@/reviews/open-shop-comment-modal';
import { ProductModalOpener } from '@/shared/cart/product-modal-opener';
import { Empty } from '@/shared/lists/empty';
import { MoreRows } from '@/shared/lists/more-rows';
import { pagedList } from '@/shared/once/paged-list';
import { pullToRefresh } from '@/shared/once/pull';
import { PageHeader } from '@/shared/page/page-header';
import { ShopPictures } from '@/shop/page/shop-pictures';

const labels: Partial<Record<string, string>> = {
  'shop-file': '전단지',
  'shop-comment-file': '리뷰',
  'product-file': '메뉴',
};

/** Every picture of a shop: its own, its customers' and its dishes'. Each leads to what it belongs to. */
@Component({
  selector: 'app-images',
  imports: [Empty, Icon, IonContent, IonRefresher, IonRefresherContent, MoreRows, PageHeader, TranslatePipe],
  template: `
    <ion-header [appPage]="shop().name ?? ''" [back]="'/shops/' + id">
      <button
        class="round-button"
        type="button"
        [disabled]="!images.rows().length"
        [attr.aria-label]="'사진' | translate"
        (click)="clickImageIndex(0)"
      >
        <app-icon [icon]="icon" />
      </button>
    </ion-header>
    <ion-content [scrollY]="!!images.rows().length">
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      @if (images.empty()) {
        <app-empty [empty]="{ title: '이미지 정보가 없어요' }" />
      } @else if (images.failed() && !images.rows().length) {
        <app-empty
          [empty]="{ title: '사진을 불러오지 못했습니다', button_text: '다시 시도', button_event: 'add_comment' }"
          (AddComment)="images.restart()"
        />
      }
      <div class="grid">
        @for (image of images.rows(); track $index) {
          <button type="button" (click)="clickImage(image)">
            <img [src]="image.url || 'assets/images/no-image.png'" alt="" loading="lazy" />
            @if (labels[image.type]; as label) {
              <span class="tag">{{ label | translate }}</span>
            } @else {
              <span class="only-heard">{{ '사진' | translate }}</span>
            }
          </button>
        } @empty {
          @if (images.waiting()) {
            @for (place of places; track place) {
              <i></i>
            }
          }
        }
      </div>
      <app-more-rows [list]="images" />
    </ion-content>
  `,
  styles: `
    :host {
      --page: 1120px;
    }

    .grid {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      gap: 2px;
    }

    @media (min-width: 768px) {
      .grid {
        grid-template-columns: repeat(4, 1fr);
      }
    }

    @media (min-width: 992px) {
      .grid {
        grid-template-columns: repeat(6, 1fr);
      }
    }

    .grid > * {
      aspect-ratio: 1;
      background: var(--ground);
    }

    .grid button {
      position: relative;
      padding: 0;
      border: 0;
      cursor: pointer;
    }

    img {
      display: block;
      width: 100%;
      height: 100%;
      object-fit: cover;
    }

    .tag {
      position: absolute;
      bottom: var(--space-1);
      left: var(--space-1);
      background: rgb(33 27 24 / 72%);
      color: #ffffff;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImagesPage implements OnInit {
  private readonly modals = inject(ModalController);
  private readonly opener = inject(ProductModalOpener);
  private readonly pictures = inject(ShopPictures);
  private readonly shopService = inject(ShopService);
  protected readonly icon = imagesOutline;

  protected readonly id = inject(ActivatedRoute).snapshot.paramMap.get('id')!;
  protected readonly labels = labels;
  protected readonly places = Array.from({ length: 24 }, (_, place) => place);
  protected readonly shop = signal<Partial<Shop>>({});
  protected readonly images = pagedList<ShopImage>((page) => this.shopService.getShopImages(this.id, { page }), {
    // The pictures of one review share its id.
    key: ({ type, id, url }) => [type, id, url].join(' '),
  });
  protected readonly pull = pullToRefresh((event) => this.images.refresh(event));

  ngOnInit(): void {
    void this.images.refresh();
    // The pictures show without the shop's name, too.
    this.shopService.getByIdPieces(this.id).subscribe({
      next: (shop) => this.shop.set(shop ?? {}),
      error: () => {},
    });
  }

  protected clickImage({ type, id }: ShopImage): void {
    if (type === 'shop-comment-file') void openShopCommentModal(this.modals, id!);
    else if (type === 'product-file') void this.opener.open({ id, shop_id: this.id });
    else this.clickImageIndex(0);
  }

  protected clickImageIndex(start: number): void {
    const urls = this.images.rows().map(({ url }) => url ?? '');
    this.pictures.open(this.shop(), urls, start);
  }
}
