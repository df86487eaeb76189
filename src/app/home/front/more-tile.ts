import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** The last tile of a row that has more than fit. */
@Component({
  selector: 'app-more-tile',
  imports: [RouterLink, TranslatePipe],
  template: `
    @if (total() > 9 && link()) {
      <a [routerLink]="link()" [queryParams]="queryParams()" [attr.aria-label]="'전체보기' | translate">
        <img src="assets/images/more-view.png" alt="" width="125" height="125" loading="lazy" />
      </a>
    }
  `,
  styles: `
    img {
      border-radius: var(--radius-picture);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MoreTile {
  readonly total = input(0);
  readonly link = input('');
  readonly queryParams = input<Params>();
}
