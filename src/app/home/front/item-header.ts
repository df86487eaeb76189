import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Params, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';

/** The heading of a row on the home tab, with the way to the whole list. */
@Component({
  selector: 'app-item-header',
  imports: [RouterLink, TranslatePipe],
  template: `
    <h2 class="section-title">{{ title() | translate }}</h2>
    @if (link()) {
      <a class="muted" [routerLink]="link()" [queryParams]="queryParams()">{{ '전체보기' | translate }}</a>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: space-between;
      min-height: var(--target);
      padding: 0 var(--edge);
    }

    a {
      display: flex;
      align-items: center;
      min-height: var(--target);
      font-size: var(--text-s);
      text-decoration: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ItemHeader {
  readonly title = input.required<string>();
  readonly link = input('');
  readonly queryParams = input<Params>();
}
