import {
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
import { TranslatePipe } from '@ngx-translate/core';
import { volumeHigh, volumeMute } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { StreamingPlayer } from '@/platform/streaming-player';

export interface VideoSource {
  src: string;
  /** "video" is a stream; anything else is a file that the browser plays itself. */
  type: string;
}

/** Without this a poster or a plain file takes the stream's place. */
export const canStream = 'MediaSource' in window || 'ManagedMediaSource' in window;

const streamType = 'application/vnd.apple.mpegurl';
const enoughToPlay = 0.65;
const allControls = 'play-large play progress current-time mute volume captions settings pip airplay fullscreen'.split(
  ' ',
);

/** A silent film in a loop, which plays while most of it is in view. */
@Component({
  selector: 'app-video',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="frame {{ cssClass() }} {{ size() }}" [style.height.px]="bannerHeight()">
      <video
        #film
        loop
        muted
        playsinline
        preload="auto"
        [controls]="hasFullControls()"
        [muted]="isMuted()"
        [poster]="poster()"
      ></video>
      @if (fullUrl() && !hasFullControls()) {
        <button
          class="whole"
          type="button"
          [attr.aria-label]="'전체 화면으로 보기' | translate"
          (click)="playFull()"
        ></button>
      }
      @if (!hasFullControls() && controls().includes('mute')) {
        <button
          class="sound"
          type="button"
          [attr.aria-label]="(isMuted() ? '소리 켜기' : '소리 끄기') | translate"
          (click)="toggleSound($event)"
        >
          <app-icon [icon]="isMuted() ? icons.volumeMute : icons.volumeHigh" />
        </button>
      }
    </div>
  `,
  styleUrl: './video.scss',
  host: { '[class.inline]': 'isInline()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Video {
  private readonly destroyRef = inject(DestroyRef);
  private readonly player = inject(StreamingPlayer);
  protected readonly icons = { volumeHigh, volumeMute };
  private readonly film = viewChild.required<ElementRef<HTMLVideoElement>>('film');

  readonly sources = input<VideoSource[]>([]);
  readonly poster = input('');
  readonly isAutoPlay = input(false);
  readonly controls = input<string[]>(allControls);
  readonly fullUrl = input<string>();
  readonly bannerHeight = input<number>();
  readonly cssClass = input('');
  readonly size = input<string | null>(null);
  readonly isInline = input(false);
  /** Has no effect: the browser's own player hides its controls by itself. */
  readonly hideControls = input(false);
  readonly isHls = input<boolean>();
  readonly key = input<Id>('');

  /** Anything but a mute button comes from the browser. */
  protected readonly hasFullControls = computed(() => this.controls().some((control) => control !== 'mute'));
  protected readonly isMuted = signal(true);
  private readonly endings: (() => void)[] = [];

  constructor() {
    afterNextRender(() => {
      void this.attach(this.film().nativeElement);
      this.watch(this.film().nativeElement);
    });
    this.destroyRef.onDestroy(() => this.endings.forEach((end) => end()));
  }

  play(): void {
    // A browser may refuse to begin by itself; the poster stays then.
    this.film()
      .nativeElement.play()
      .catch(() => {});
  }

  pause(): void {
    this.film().nativeElement.pause();
  }

  protected toggleSound(event: Event): void {
    event.stopPropagation();
    this.isMuted.update((muted) => !muted);
  }

  protected playFull(): void {
    this.player.play(this.fullUrl()!).catch((error: unknown) => console.info('full-screen film', error));
  }

  private async attach(film: HTMLVideoElement): Promise<void> {
    const [source] = this.sources();
    if (!source) return;
    if (source.type !== 'video' || film.canPlayType(streamType)) {
      film.src = source.src;
      this.endings.push(() => {
        film.removeAttribute('src');
        // Or the browser would keep the film, and the whole page that it was part of.
        film.load();
      });
      return;
    }
    const { default: Hls } = await import('hls.js');
    if (!Hls.isSupported() || this.destroyRef.destroyed) return;
    const stream = new Hls();
    this.endings.push(() => stream.destroy());
    stream.loadSource(source.src);
    stream.attachMedia(film);
    // A stream doesn't loop by itself.
    const guard = setInterval(() => {
      if (!film.paused && film.duration > 0 && film.duration - film.currentTime < 0.5) {
        film.currentTime = 0;
        this.play();
      }
    }, 1000);
    this.endings.push(() => clearInterval(guard));
  }

  private watch(film: HTMLVideoElement): void {
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!this.isAutoPlay()) return;
        if (entry.intersectionRatio >= enoughToPlay) this.play();
        else this.pause();
      },
      { threshold: [0, enoughToPlay] },
    );
    observer.observe(film);
    this.endings.push(() => observer.disconnect());
  }
}
