import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, storefrontOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { Shop } from '@/core/records/shop';
import { CallLink } from '@/shared/outside/call-link';

/** To the shop, by telephone and by its page; what else a card offers goes inside. */
@Component({
  selector: 'app-shop-buttons',
  imports: [CallLink, Icon, RouterLink, TranslatePipe],
  template: `
    <a class="button" [appCall]="shop()"> <app-icon [icon]="icons.callOutline" />{{ '전화' | translate }} </a>
    <a class="button" [routerLink]="['/shops', shopId()]">
      <app-icon [icon]="icons.storefrontOutline" />{{ '가게보기' | translate }}
    </a>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-2);
    }

    :host ::ng-deep .button {
      position: relative;
      z-index: 2;
      flex: 1 1 auto;
      gap: var(--space-1);
      padding-inline: var(--space-1);
      font-size: var(--text-s);
      line-height: 1.2;
    }

    :host ::ng-deep app-icon {
      font-size: 20px;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopButtons {
  protected readonly icons = { callOutline, storefrontOutline };
  readonly shop = input.required<Shop | undefined>();
  readonly shopId = input.required<Id | undefined>();
}
