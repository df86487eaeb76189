import { Injectable, inject } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';

import { openModal } from '../once/open-modal';
import type { KakaoFeedTemplate } from '../share/kakao-service';
import { PhotoView } from './photo-view';

/** Opens the photo viewer, which arrives with its first use. */
@Injectable({ providedIn: 'root' })
export class PhotoViewsModalComponentService {
  private readonly modals = inject(ModalController);

  async presentPhotoViewsModal(
    photoViews: PhotoView[],
    closed: (result: unknown) => void,
    name?: string,
    kakaoFeedTemplate?: KakaoFeedTemplate,
  ): Promise<void> {
    const modal = import('./photo-views-modal').then((code) => code.PhotoViewsModal);
    closed(await openModal(this.modals, modal, { photoViews, name, kakaoFeedTemplate }, { cssClass: 'whole' }));
  }
}
