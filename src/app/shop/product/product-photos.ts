import { Injectable, inject } from '@angular/core';

import { Product } from '@/core/records/product';
import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';
import { KakaoService } from '@/shared/share/kakao-service';

/** Opens a product's pictures in full, with a message that leads others to it. */
@Injectable({ providedIn: 'root' })
export class ProductPhotos {
  private readonly kakaoService = inject(KakaoService);
  private readonly viewer = inject(PhotoViewsModalComponentService);

  async open(product: Product, index: number): Promise<void> {
    if (!product.files?.length) return;
    const photos = product.files.map(({ url }, i) => ({
      title: '',
      url: url || 'assets/images/no-image.png',
      selected: i === index,
    }));
    const template = {
      ...this.kakaoService.getProductKakaoFeedTemplate(product),
      images: product.files.map(({ url }) => url ?? ''),
      like_count: product.likes_count ?? 0,
      comment_count: product.exist_comments_count ?? 0,
      member_name: '',
    };
    await this.viewer.presentPhotoViewsModal(photos, () => undefined, product.name, template);
  }
}
