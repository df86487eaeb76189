import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';

import { MessageWindow } from './message-window';

/** Opens the viewer on one of the conversation's pictures, with the others beside it. */
export function openPictures(): (id: string) => Promise<unknown> {
  const photoViews = inject(PhotoViewsModalComponentService);
  const translate = inject(TranslateService);
  const window = inject(MessageWindow);
  return (id) => {
    const pictures = window.messages().filter(({ type, is_delete }) => type === 'image' && !is_delete);
    const views = pictures.map((one) => ({ title: '', url: one.image_url!, selected: one.id === id }));
    return photoViews.presentPhotoViewsModal(views, () => {}, translate.instant('이미지 전송') as string);
  };
}
