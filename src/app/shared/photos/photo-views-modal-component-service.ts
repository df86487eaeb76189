import { Injectable, inject } from '@angular/core';

import { ModalController } from '@/core/overlays/modal-controller';

import { nameByHeading } from '../once/open-modal';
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
  ): Promise<HTMLIonModalElement> {
    const { PhotoViewsModal } = await import('./photo-views-modal');
    const modal = await this.modals.create({
      component: PhotoViewsModal,
      componentProps: { photoViews, name, kakaoFeedTemplate },
      cssClass: 'whole',
    });
    void modal.onDidDismiss().then(closed);
    nameByHeading(modal);
    await modal.present();
    return modal;
  }
}
