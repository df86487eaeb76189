import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

import { Carousel } from '@/shared/lists/carousel';

/** Words that people look for, one after the other. */
@Component({
  selector: 'app-tag-banner',
  imports: [Carousel, RouterLink, TranslatePipe],
  template: `
    <app-carousel
      class="upright"
      [items]="tagWords()"
      [every]="4000"
      [stopsAtTouch]="true"
      [dots]="false"
      [label]="'태그' | translate"
    >
      <ng-template let-word>
        <a class="cut" routerLink="/tag-shops" [queryParams]="{ filterTag: word }">#{{ word }}</a>
      </ng-template>
    </app-carousel>
  `,
  styles: `
    :host {
      display: block;
      height: 40px;
    }

    app-carousel {
      height: 100%;
    }

    a {
      display: block;
      color: var(--brand);
      font-weight: var(--weight-strong);
      line-height: 40px;
      text-decoration: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TagBanner {
  readonly tagWords = input<string[]>([]);
}
