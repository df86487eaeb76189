import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import { heart, heartOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';

/** The heart of a like button. It beats when something becomes liked; the button around it does the rest. */
@Component({
  selector: 'app-animated-like',
  imports: [Icon],
  template: `
    <app-icon [icon]="icons.heartOutline" />
    <app-icon [icon]="icons.heart" class="full" [class.beats]="beats()" />
  `,
  styles: `
    :host {
      display: inline-grid;
      place-items: center;
      width: 75px;
      height: 40px;
      color: var(--brand);
      font-size: 28px;
    }

    :host(.small) {
      width: 60px;
      height: 20px;
      font-size: 18px;
    }

    app-icon {
      grid-area: 1 / 1;
    }

    .full {
      opacity: 0;
    }

    :host(.liked) .full {
      opacity: 1;
    }

    @media (hover: hover) {
      :host(:hover) .full {
        opacity: 1;
      }
    }

    .beats {
      animation: beat 0.8s ease-out;
    }

    @keyframes beat {
      0% {
        transform: scale(0.2);
      }

      35% {
        transform: scale(1.45);
      }

      60% {
        transform: scale(0.9);
      }

      80% {
        transform: scale(1.08);
      }
    }
  `,
  host: { '[class]': 'size()', '[class.liked]': 'isLiked()', '(click)': 'toggle()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AnimatedLike {
  protected readonly icons = { heart, heartOutline };

  readonly size = input<'medium' | 'small'>('medium');
  readonly liked = input(false);
  readonly likeState = input<'liked' | 'unliked' | ''>('');

  protected readonly isLiked = linkedSignal(() => (this.likeState() ? this.likeState() === 'liked' : this.liked()));
  /** Animates only a change to "liked", not a heart that is red from the start. */
  protected readonly beats = linkedSignal<boolean, boolean>({
    source: this.isLiked,
    computation: (now, before) => now && before?.source === false,
  });

  /** Shows the change at once, unless `likeState` decides. */
  protected toggle(): void {
    if (!this.likeState()) this.isLiked.update((liked) => !liked);
  }
}
