import {
  Injectable,
  Injector,
  Signal,
  WritableSignal,
  computed,
  inject,
  runInInjectionContext,
  signal,
} from '@angular/core';
import { firstValueFrom, of } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { Id } from '@/core/records/common';
import { sameId } from '@/core/records/same-id';
import { Shell } from '@/platform/shell';
import { GridList, gridList } from '@/shop/menu/grid-list';

import { ShopTab, ShopTabView } from './records';
import { ShopTabService } from './shop-tab-service';

/** A tab with what has been loaded of it, which it keeps for as long as the page lives. */
export interface OpenTab {
  readonly tab: Signal<ShopTab>;
  readonly state: WritableSignal<'named' | 'loading' | 'failed' | 'loaded'>;
  /** The place of the chosen part of the grid. */
  readonly category: WritableSignal<number>;
  readonly products: GridList;
}

/** The tabs of one shop and which of them is chosen. The page provides its own. */
@Injectable()
export class ShopTabs {
  private readonly injector = inject(Injector);
  private readonly shell = inject(Shell);
  private readonly shopService = inject(ShopService);
  private readonly shopTabService = inject(ShopTabService);

  readonly views = signal<OpenTab[]>([]);
  readonly selected = signal(0);
  readonly current = computed(() => this.views().at(this.selected()));

  /** After each answer for the whole page; the chosen tab stays, and so do the chosen parts. */
  take(shopId: Id, views: ShopTabView[]): void {
    this.views.set(views.map((view) => runInInjectionContext(this.injector, () => this.open(shopId, view))));
    void this.choose(Math.min(this.selected(), Math.max(0, views.length - 1)));
  }

  /** The first time, the tab's content is asked for. */
  async choose(index: number): Promise<void> {
    this.selected.set(index);
    const view = this.current();
    if (!view || view.state() === 'loading') return;
    if (view.state() !== 'loaded') await this.load(view);
    if (view.state() === 'loaded' && view.products.waiting()) await view.products.refresh();
  }

  private async load(view: OpenTab): Promise<void> {
    view.state.set('loading');
    try {
      const { shop_tab } = await firstValueFrom(this.shopTabService.getById(view.tab().id!));
      (view.tab as WritableSignal<ShopTab>).set(shop_tab);
      view.state.set('loaded');
    } catch {
      view.state.set('failed');
    }
  }

  private open(shopId: Id, { shop_tab, loaded }: ShopTabView): OpenTab {
    const tab = signal(shop_tab);
    const before = this.views().find((one) => sameId(one.tab().id, shop_tab.id));
    const category = before?.category ?? signal(0);
    const products = gridList((page) => {
      const { product_type, shop_tab_product_categories: parts } = tab();
      const part = parts?.[category()];
      if (!product_type || !part) return of({ data: [], total: 0 });
      const params = {
        // That of all goods may have none.
        category_id: String(part.id ?? 0),
        filter_product_type: product_type,
        filter_is_order: 'false',
        page,
        width: this.shell.width,
      };
      return this.shopService.getShopProductSearchV2(shopId, params);
    });
    return { tab, state: signal(loaded ? 'loaded' : 'named'), category, products };
  }
}
