import { ChangeDetectionStrategy, Component, inject } from '@angular/core';

import { ImageItem } from '@/shared/photos/image-item';
import { PhotoViewsModalComponentService } from '@/shared/photos/photo-views-modal-component-service';
import { Video } from '@/shared/photos/video';
import { SharedModule } from '@/shared/shared-module';

import { Piece } from './piece';
import { pictures } from './pictures';

const sentence = 'Charcoal patties and belly with rice noodles, herbs and a warm, sweet and sour sauce. ';

@Component({
  selector: 'app-photos-section',
  imports: [SharedModule, ImageItem, Piece, Video],
  template: `
    @for (count of [0, 1, 2, 3, 4, 7]; track count) {
      <app-piece [name]="'app-image-item: ' + count">
        <app-image-item [files]="files.slice(0, count)" (ClickImageIndex)="look($event, count)" />
      </app-piece>
    }
    <app-piece name="app-image-item: square corners">
      <app-image-item [files]="files.slice(0, 2)" [isRadius]="false" (ClickImageIndex)="look($event, 2)" />
    </app-piece>
    <app-piece name="app-photo-views-modal: one photo">
      <button class="button" type="button" (click)="look(0, 1)">Open the viewer</button>
    </app-piece>
    <app-piece name="app-video: a file">
      <app-video [sources]="[file]" [isAutoPlay]="true" [bannerHeight]="200" [controls]="['mute']" />
    </app-piece>
    <app-piece name="app-video: streams in a row">
      <app-video [sources]="[stream]" [isAutoPlay]="true" [controls]="['mute']" size="fixed-150" [isInline]="true" />
      <app-video [sources]="[stream]" [isAutoPlay]="true" [controls]="['mute']" size="fixed-150" [isInline]="true" />
    </app-piece>
    <app-piece name="app-collapsible-message: short"><app-collapsible-message [message]="short" /></app-piece>
    <app-piece name="app-collapsible-message: long"><app-collapsible-message [message]="long" /></app-piece>
    <app-piece name="app-collapsible-message: with pictures">
      <app-collapsible-message [message]="withPictures" />
    </app-piece>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotosSection {
  private readonly viewer = inject(PhotoViewsModalComponentService);

  protected readonly files = pictures.map((url) => ({ url }));
  protected readonly file = { src: '/videos/noodles.mp4', type: 'video/mp4' };
  protected readonly stream = { src: '/videos/pizza.m3u8', type: 'video' };
  protected readonly short = '<p>Grilled pork, rice noodles, herbs.</p>';
  protected readonly long = `<p>${sentence.repeat(9)}</p>`;
  protected readonly withPictures = `<p>${sentence}</p>${pictures.map((url) => `<img src="${url}" alt="">`).join('')}<p>${sentence}</p>`;

  protected look(index: number, count: number): void {
    const photos = pictures.slice(0, count).map((url, i) => ({
      url,
      title: i ? '' : 'Best noodles in An Thuong, and quick',
      selected: i === index,
    }));
    void this.viewer.presentPhotoViewsModal(photos, () => undefined, 'Bún Chả Cô Ba');
  }
}
