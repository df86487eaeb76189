import { ChangeDetectionStrategy, Component, OnInit, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';

import { ViewEventService } from '@/core/market/view-event-service';
import { ViewContent, ViewService } from '@/core/market/view-service';
import { Product } from '@/core/records/product';
import { Shop } from '@/core/records/shop';
import { Empty } from '@/shared/lists/empty';
import { justMoved } from '@/shared/once/just-moved';
import { pageTop } from '@/shared/once/page-top';
import { pullToRefresh } from '@/shared/once/pull';
import { ProductItem } from '@/shop/product/product-item';

import { KeptList, KeptLists, renewed } from './kept-lists';
import { ShopItem } from './shop-item';

/** Shops and dishes that this device remembers: seen or liked, the route says which. */
@Component({
  selector: 'app-kept',
  imports: [
    Empty,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonRefresher,
    IonRefresherContent,
    IonToolbar,
    ProductItem,
    ShopItem,
    TranslatePipe,
  ],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><ion-back-button defaultHref="/myinfo" /></ion-buttons>
        <div class="segments">
          @for (segment of segments; track segment.id) {
            <button
              class="chip"
              type="button"
              [attr.aria-pressed]="segId() === segment.id"
              (click)="segId.set(segment.id); toTop()"
            >
              {{ segment.text | translate }}
            </button>
          }
        </div>
      </ion-toolbar>
    </ion-header>
    <ion-content>
      <ion-refresher slot="fixed" (ionRefresh)="pull($event)"><ion-refresher-content /></ion-refresher>
      <h1 class="section-title">{{ shown().heading | translate }}</h1>
      @if (!loading() && !count()) {
        <app-empty [empty]="shown().empty" />
      }
      <div class="kept" role="list" [style.pointer-events]="isMoving() ? 'none' : null">
        @if (segId() === 'shop') {
          @for (shop of shops(); track shop.id) {
            <app-shop-item role="listitem" [shop]="shop" [isRemoveStoreShop]="!!lists.isLiked" />
          }
        } @else {
          @for (product of products(); track product.id) {
            <app-product-item role="listitem" [product]="product" [isRemoveStoreProduct]="!!lists.isLiked" />
          }
        }
      </div>
    </ion-content>
  `,
  styles: `
    :host {
      --page: 1120px;
    }

    .segments {
      display: flex;
      gap: var(--space-2);
    }

    .section-title {
      padding: var(--space-4) var(--edge) var(--space-2);
    }

    .kept {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(min(340px, 100%), 1fr));
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KeptPage implements OnInit {
  private readonly viewService = inject(ViewService);
  protected readonly lists = inject(ActivatedRoute).snapshot.data['lists'] as KeptLists;

  protected readonly segments = [
    { id: 'shop', text: '업소' },
    { id: 'product', text: '메뉴' },
  ] as const;
  protected readonly toTop = pageTop();
  protected readonly segId = signal<'shop' | 'product'>('shop');
  protected readonly shown = computed(() => this.lists[this.segId()]);
  protected readonly shops = signal<Shop[]>([]);
  protected readonly products = signal<Product[]>([]);
  protected readonly isMoving = justMoved(() => [...this.shops(), ...this.products()].map(({ id }) => id));
  protected readonly count = computed(() => (this.segId() === 'shop' ? this.shops() : this.products()).length);
  protected readonly loading = signal(true);

  protected readonly pull = pullToRefresh(async (event) => {
    await this.getContent();
    await (event.target as HTMLIonRefresherElement).complete();
  });

  constructor() {
    const events = inject(ViewEventService);
    const { shop, product } = this.lists;
    shop
      .changed(events)
      .pipe(takeUntilDestroyed())
      .subscribe((shops) => this.shops.set(shops));
    product
      .changed(events)
      .pipe(takeUntilDestroyed())
      .subscribe((products) => this.products.set(products));
  }

  async ngOnInit(): Promise<void> {
    const { shop, product } = this.lists;
    const [shops, products] = await Promise.all([shop.read(this.viewService), product.read(this.viewService)]);
    this.shops.set(shops);
    this.products.set(products);
    this.loading.set(false);
    if (shops.length || products.length) await this.getContent();
  }

  private async getContent(): Promise<void> {
    const { shop, product } = this.lists;
    const [shops, products] = [this.shops(), this.products()];
    const ids = (rows: { id?: unknown }[]) => rows.map(({ id }) => id).join(',');
    const params = { [shop.ids]: ids(shops), [product.ids]: ids(products) };
    try {
      const content = await firstValueFrom(this.viewService.getContentV2(params));
      await this.renew(shop, shops, content);
      await this.renew(product, products, content);
    } catch {
      // The user has seen the error; what is kept stays.
    }
  }

  private async renew<T extends Shop | Product>(list: KeptList<T>, asked: T[], content: ViewContent): Promise<void> {
    const current = content[list.records] as T[] | undefined;
    if (current) await list.save(this.viewService, renewed(await list.read(this.viewService), asked, current));
  }
}
