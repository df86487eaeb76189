import {
  CUSTOM_ELEMENTS_SCHEMA,
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { GestureController } from '@ionic/angular/gesture-controller';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { closeOutline, shareOutline } from 'ionicons/icons';
import type { SwiperContainer } from 'swiper/element';
import { register } from 'swiper/element/bundle';

import { SoundService } from '@/core/feedback/sound-service';

import type { KakaoFeedTemplate } from '../share/kakao-service';
import { openSocialSharing } from '../share/open-social-sharing';
import { PhotoView, closesViewer } from './photo-view';

register();

/** Photos over the whole screen, to look at closely and to pass on. */
@Component({
  selector: 'app-photo-views-modal',
  imports: [IonIcon, TranslatePipe],
  templateUrl: './photo-views-modal.html',
  styleUrl: './photo-views-modal.scss',
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewsModal {
  private readonly gestures = inject(GestureController);
  private readonly modals = inject(ModalController);
  private readonly popovers = inject(PopoverController);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  private readonly body = viewChild.required<ElementRef<HTMLElement>>('body');
  private readonly photos = viewChild.required<ElementRef<SwiperContainer>>('photos');

  readonly name = input<string>();
  readonly photoViews = input<PhotoView[]>([]);
  readonly kakaoFeedTemplate = input<KakaoFeedTemplate>();

  protected readonly first = computed(() => Math.max(0, this.photoViews().findIndex(({ selected }) => selected)));
  protected readonly index = signal(0);

  constructor() {
    addIcons({ closeOutline, shareOutline });
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const { nativeElement: photos } = this.photos();
      this.index.set(this.first());
      photos.swiper.on('slideChange', ({ activeIndex }) => this.index.set(activeIndex));

      const swipe = this.gestures.create({
        el: this.body().nativeElement,
        gestureName: 'swipe-down-to-close',
        direction: 'y',
        threshold: 15,
        onMove: (move) => {
          if (closesViewer(move, photos.swiper.zoom?.scale)) this.close();
        },
      });
      swipe.enable();
      // Zoomed in, the finger moves the photo.
      photos.swiper.on('zoomChange', (_swiper, scale) => swipe.enable(scale <= 1));
      destroyRef.onDestroy(() => swipe.destroy());
    });
  }

  protected show(index: number): void {
    this.photos().nativeElement.swiper.slideTo(index);
  }

  protected close(): void {
    void this.modals.dismiss();
  }

  protected share(event: Event): void {
    void this.soundService.playSelection();
    void openSocialSharing(this.popovers, event, {
      title: this.name() ?? '',
      desc: '',
      kakaoFeedTemplate: this.kakaoFeedTemplate(),
      routerUrl: this.router.url,
      imageUrl: (this.photoViews()[this.index()] ?? this.photoViews()[0])?.url ?? '',
    });
  }
}
