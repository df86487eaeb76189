import { ChangeDetectionStrategy, Component, inject, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { add, closeOutline } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { ModalController } from '@/core/overlays/modal-controller';
import { sameId } from '@/core/records/same-id';
import { Shop } from '@/core/records/shop';
import { searchForShop } from '@/search/open-search-modals';

/** The shops to which the operator's people narrow the owners' home; the latest choice comes first. */
@Component({
  selector: 'app-shop-selection',
  imports: [Icon, TranslatePipe],
  template: `
    <div class="head">
      <button class="button text" type="button" (click)="presentShopSearchModal()">
        <app-icon [icon]="icons.add" />{{ '상점선택' | translate }}
      </button>
      <button class="button text quiet" type="button" (click)="reset()">Reset</button>
    </div>
    <ul class="rows">
      @for (shop of selected(); track shop.id) {
        <li class="row">
          [{{ shop.id }}]{{ shop.name }}
          <button class="round-button end" type="button" [attr.aria-label]="'삭제' | translate" (click)="remove(shop)">
            <app-icon [icon]="icons.closeOutline" />
          </button>
        </li>
      }
    </ul>
  `,
  styles: `
    :host {
      display: block;
      overflow: hidden;
    }

    .head {
      display: flex;
      justify-content: space-between;
    }

    .quiet {
      color: var(--muted);
    }

    .row {
      border-top: 1px solid var(--line);
    }
  `,
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSelection {
  private readonly modals = inject(ModalController);
  protected readonly icons = { add, closeOutline };

  readonly selected = model.required<Partial<Shop>[]>();

  protected async presentShopSearchModal(): Promise<void> {
    const { data } = await searchForShop(this.modals);
    if (data?.state !== 'selected') return;
    const { shop } = data;
    if (!this.selected().some(({ id }) => sameId(id, shop.id))) this.selected.update((shops) => [shop, ...shops]);
  }

  protected remove(shop: Partial<Shop>): void {
    this.selected.update((shops) => shops.filter((one) => one !== shop));
  }

  protected reset(): void {
    if (this.selected().length) this.selected.set([]);
  }
}
