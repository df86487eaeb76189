import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

import { ModalController } from '@/core/overlays/modal-controller';
import { Shop } from '@/core/records/shop';
import { searchForShop } from '@/search/open-search-modals';

/** The shop a record is for, which the operator's people choose among all there are. */
@Component({
  selector: 'app-shop-search-row',
  imports: [TranslatePipe],
  template: `
    <button class="row" type="button" [disabled]="disabled()" (click)="search()">
      {{ '상점선택' | translate }}
      <span class="end">{{ chosen() || ('선택' | translate) }}</span>
    </button>
  `,
  styles: `
    :host {
      display: block;
    }

    .end {
      overflow-wrap: anywhere;
    }

    // A disabled row must stay readable.
    .row:disabled {
      color: var(--muted);
      opacity: 1;
    }
  `,
  host: { class: 'card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSearchRow {
  private readonly modals = inject(ModalController);
  readonly chosen = input<string>();
  readonly disabled = input(false);
  readonly picked = output<Partial<Shop>>();

  protected async search(): Promise<void> {
    const { data } = await searchForShop(this.modals);
    if (data?.state === 'selected') this.picked.emit(data.shop);
  }
}
