import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  effect,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { Router } from '@angular/router';
import { GestureController } from '@ionic/angular/gesture-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronBack, chevronForward, closeOutline, shareOutline } from 'ionicons/icons';
import Swiper from 'swiper';
import { Keyboard, Zoom } from 'swiper/modules';

import { SoundService } from '@/core/feedback/sound-service';
import { Icon } from '@/core/icon';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { PopoverController } from '@/core/overlays/popover-controller';

import type { KakaoFeedTemplate } from '../share/kakao-service';
import { openSocialSharing } from '../share/open-social-sharing';
import { PhotoView, closesViewer } from './photo-view';

/** Photos over the whole screen, to look at closely and to pass on. */
@Component({
  selector: 'app-photo-views-modal',
  imports: [Icon, TranslatePipe],
  templateUrl: './photo-views-modal.html',
  styleUrl: './photo-views-modal.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewsModal {
  private readonly gestures = inject(GestureController);
  private readonly overlay = inject(OwnOverlay);
  private readonly popovers = inject(PopoverController);
  private readonly router = inject(Router);
  private readonly soundService = inject(SoundService);
  protected readonly icons = { chevronBack, chevronForward, closeOutline, shareOutline };
  private readonly stage = viewChild.required<ElementRef<HTMLElement>>('stage');
  private readonly strip = viewChild<ElementRef<HTMLElement>>('strip');
  private swiper?: Swiper;
  /** A pull goes on for a while after it has closed the viewer, and mustn't close what lies below. */
  private isClosing = false;

  readonly name = input<string>();
  readonly photoViews = input<PhotoView[]>([]);
  readonly kakaoFeedTemplate = input<KakaoFeedTemplate>();

  protected readonly index = signal(0);
  protected readonly isLast = computed(() => this.index() >= this.photoViews().length - 1);
  /** How far the finger has pulled the photo down. */
  protected readonly pulled = signal(0);

  constructor() {
    const destroyRef = inject(DestroyRef);

    afterNextRender(() => {
      const { nativeElement: stage } = this.stage();
      const swipe = this.gestures.create({
        el: stage,
        gestureName: 'swipe-down-to-close',
        direction: 'y',
        threshold: 15,
        onMove: (move) => {
          if (this.isClosing || (move.event as TouchEvent).touches?.length > 1) return;
          this.pulled.set(Math.max(0, move.deltaY));
          if (closesViewer(move, this.swiper?.zoom.scale)) this.close();
        },
        onEnd: () => this.isClosing || this.pulled.set(0),
      });
      swipe.enable();

      this.swiper = new Swiper(stage, {
        modules: [Keyboard, Zoom],
        initialSlide: this.photoViews().findIndex(({ selected }) => selected),
        keyboard: true,
        zoom: true,
        on: {
          afterInit: ({ activeIndex }) => this.index.set(activeIndex),
          slideChange: ({ activeIndex }) => this.index.set(activeIndex),
          // Zoomed in, the finger moves the photo.
          zoomChange: (_swiper, scale) => swipe.enable(scale <= 1),
        },
      });
      destroyRef.onDestroy(() => {
        swipe.destroy();
        this.swiper?.destroy();
      });
    });

    effect(() => {
      const thumbnail = this.strip()?.nativeElement.children[this.index()];
      thumbnail?.scrollIntoView({ behavior: 'smooth', block: 'nearest', inline: 'center' });
    });
  }

  protected show(index: number): void {
    this.swiper?.slideTo(index);
  }

  protected close(): void {
    if (this.isClosing) return;
    this.isClosing = true;
    void this.overlay.close();
  }

  protected share(event: Event): void {
    void this.soundService.playSelection();
    void openSocialSharing(this.popovers, event, {
      title: this.name() ?? '',
      desc: '',
      kakaoFeedTemplate: this.kakaoFeedTemplate(),
      routerUrl: this.router.url,
      imageUrl: this.photoViews()[this.index()]?.url ?? '',
    });
  }
}
