import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { TranslatePipe } from '@ngx-translate/core';
import { addIcons } from 'ionicons';
import { volumeHigh, volumeMute } from 'ionicons/icons';

import { StreamingPlayer } from '@/platform/streaming-player';

export interface VideoSource {
  src: string;
  /** "video" is a stream; anything else is a file that the browser plays itself. */
  type: string;
}

const streamType = 'application/vnd.apple.mpegurl';
const enoughToPlay = 0.65;

/** A silent film in a loop, which plays while most of it is in view. */
@Component({
  selector: 'app-video',
  imports: [IonIcon, TranslatePipe],
  template: `
    <div class="frame" [class]="[cssClass(), size() ?? '']" [style.height.px]="bannerHeight()" (click)="playFull()">
      <video #film loop muted playsinline preload="auto" [muted]="isMuted()" [poster]="poster()"></video>
      @if (controls().includes('mute')) {
        <button type="button" [attr.aria-label]="(isMuted() ? '소리 켜기' : '소리 끄기') | translate" (click)="toggleSound($event)">
          <ion-icon [name]="isMuted() ? 'volume-mute' : 'volume-high'" aria-hidden="true" />
        </button>
      }
    </div>
  `,
  styleUrl: './video.scss',
  host: { '[class.inline]': 'isInline()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Video {
  private readonly player = inject(StreamingPlayer);
  private readonly film = viewChild.required<ElementRef<HTMLVideoElement>>('film');

  readonly sources = input<VideoSource[]>([]);
  readonly poster = input('');
  readonly isAutoPlay = input(false);
  readonly controls = input<string[]>(['mute']);
  readonly fullUrl = input<string>();
  readonly bannerHeight = input<number>();
  readonly cssClass = input('');
  readonly size = input<string | null>(null);
  readonly isInline = input(false);

  protected readonly isMuted = signal(true);
  private readonly endings: (() => void)[] = [];

  constructor() {
    addIcons({ volumeHigh, volumeMute });
    afterNextRender(() => {
      void this.attach(this.film().nativeElement);
      this.watch(this.film().nativeElement);
    });
    inject(DestroyRef).onDestroy(() => this.endings.forEach((end) => end()));
  }

  play(): void {
    // A browser may refuse to begin by itself; the poster stays then.
    this.film().nativeElement.play().catch(() => {});
  }

  pause(): void {
    this.film().nativeElement.pause();
  }

  protected toggleSound(event: Event): void {
    event.stopPropagation();
    this.isMuted.update((muted) => !muted);
  }

  protected playFull(): void {
    const url = this.fullUrl();
    if (url) this.player.play(url).catch((error: unknown) => console.info('full-screen film', error));
  }

  private async attach(film: HTMLVideoElement): Promise<void> {
    const [source] = this.sources();
    if (!source) return;
    if (source.type !== 'video' || film.canPlayType(streamType)) {
      film.src = source.src;
      this.endings.push(() => film.removeAttribute('src'));
      return;
    }
    const { default: Hls } = await import('hls.js');
    if (!Hls.isSupported()) return;
    const stream = new Hls();
    this.endings.push(() => stream.destroy());
    stream.loadSource(source.src);
    stream.attachMedia(film);
    // A stream doesn't loop by itself.
    const guard = setInterval(() => {
      if (film.duration > 0 && film.duration - film.currentTime < 0.5) {
        film.currentTime = 0;
        this.play();
      }
    }, 1000);
    this.endings.push(() => clearInterval(guard));
  }

  private watch(film: HTMLVideoElement): void {
    const observer = new IntersectionObserver(
      ([entry]) => {
        if (!this.isAutoPlay() || !entry.intersectionRatio) return;
        if (entry.intersectionRatio >= enoughToPlay) this.play();
        else this.pause();
      },
      { threshold: [0, enoughToPlay] },
    );
    observer.observe(film);
    this.endings.push(() => observer.disconnect());
  }
}
