import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** The photos of a review: up to four tiles, the last one telling how many more there are. */
@Component({
  selector: 'app-image-item',
  imports: [TranslatePipe],
  template: `
    @for (file of tiles(); track $index) {
      <button
        type="button"
        [attr.aria-label]="('사진 보기' | translate) + ' ' + ($index + 1)"
        (click)="ClickImageIndex.emit($index)"
      >
        <img [src]="file.url" alt="" loading="lazy" />
        @if ($index === 3) {
          <span>+{{ files().length - 3 }}</span>
        }
      </button>
    }
  `,
  styleUrl: './image-item.scss',
  host: { '[class]': "'of-' + tiles().length", '[class.rounded]': 'isRadius() && tiles().length' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ImageItem {
  readonly files = input<readonly { url?: string }[]>([]);
  readonly text = input('');
  readonly isRadius = input(true);
  readonly ClickImageIndex = output<number>();

  protected readonly tiles = computed(() => (this.files() ?? []).slice(0, 4));
}
