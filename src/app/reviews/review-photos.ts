import { Injectable, inject } from '@angular/core';

import { environment } from '@/core/environment';
import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';
import { ReplaceHtmlTagsPipe } from '@/shared/text/plain-text';

import { ShopComment } from './records';
import { readText } from './sight';

/** Opens a review's pictures in full, with a message that leads others to the shop's reviews. */
@Injectable({ providedIn: 'root' })
export class ReviewPhotos {
  private readonly viewer = inject(PhotoViewsModalComponentService);

  async open(review: ShopComment, index: number): Promise<void> {
    const { files = [], shop_id } = review;
    if (!files.length) return;
    const text = new ReplaceHtmlTagsPipe().transform(readText(review));
    const urls = files.map(({ url }) => url ?? '');
    const photos = urls.map((url, i) => ({ url, title: i ? '' : text, selected: i === index }));
    const route = `shops/${shop_id}/reviews`;
    await this.viewer.presentPhotoViewsModal(photos, () => undefined, text, {
      templateId: environment.kakaoFeedTemplateId,
      logo_url: urls[0],
      image_count: 0,
      view_count: 0,
      like_count: 0,
      comment_count: 0,
      title: 'Tovelo 리뷰',
      content: text,
      images: urls,
      first_button_title: '주문하기',
      first_button_path: `location=/${route}`,
      first_button_web_path: route,
      member_name: '',
    });
  }
}
