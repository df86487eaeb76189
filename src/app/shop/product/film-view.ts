import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';

import { Film } from '@/core/records/product';
import { Video, VideoSource, canStream } from '@/shared/photos/video';

/** The short cut of a film, silent and in a loop; a tap shows the whole. */
@Component({
  selector: 'app-film',
  imports: [Video],
  template: `
    <app-video
      [key]="film().id ?? ''"
      [bannerHeight]="height()"
      [size]="size()"
      [controls]="controls()"
      [isAutoPlay]="true"
      [fullUrl]="film().hls_url"
      [sources]="sources()"
      [poster]="film().poster_thumb_url ?? ''"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FilmView {
  readonly film = input.required<Film>();
  readonly height = input<number>();
  readonly size = input<string | null>(null);
  readonly controls = input(['mute']);

  protected readonly sources = computed<VideoSource[]>(() => {
    const { hls_thumb_url, mp_thumb_url } = this.film();
    return canStream && hls_thumb_url
      ? [{ src: hls_thumb_url, type: 'video' }]
      : [{ src: mp_thumb_url ?? '', type: 'video/mp4' }];
  });
}
