import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { EcountItem } from '@/core/records/order';
import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';

/** The lines of an order as the shop's warehouse knows them, each with its place there. */
@Component({
  selector: 'app-ecount-order-items',
  imports: [DecimalPipe],
  template: `
    <ul>
      @for (item of orderItems(); track $index) {
        <li class="line middle">
          @if (item.product.thumb_url; as url) {
            <button type="button" [attr.aria-label]="item.product.name" (click)="openPhotos(item)">
              <img [src]="url" alt="" width="56" height="56" loading="lazy" />
            </button>
          }
          <span class="name">
            <span>
              <b>({{ item.product.ecount_position }})</b> {{ item.product.name }}
            </span>
            <small>{{ item.product.sku }}</small>
          </span>
          <b>{{ item.qty ?? 0 | number }}</b>
        </li>
      }
    </ul>
  `,
  styleUrl: './info-card.scss',
  styles: `
    .name {
      display: grid;
      flex: 1;
    }

    b {
      color: var(--blue);
    }

    button {
      flex: none;
    }

    img {
      display: block;
      border-radius: var(--radius-input);
      object-fit: cover;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EcountOrderItems {
  private readonly photos = inject(PhotoViewsModalComponentService);
  private readonly translate = inject(TranslateService);
  readonly orderItems = input.required<readonly EcountItem[]>();

  protected openPhotos(tapped: EcountItem): void {
    const views = this.orderItems()
      .filter(({ product }) => product.thumb_url)
      .map((item) => ({ title: item.product.name, url: item.product.thumb_url!, selected: item === tapped }));
    void this.photos.presentPhotoViewsModal(views, () => undefined, this.translate.instant('상품') as string);
  }
}
