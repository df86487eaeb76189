import {
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  computed,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { chatbubble } from 'ionicons/icons';

import { Icon } from '@/core/icon';
import { Id } from '@/core/records/common';
import { Product, ProductCategory } from '@/core/records/product';
import { sameId } from '@/core/records/same-id';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { VirtualRows } from '@/shared/lists/virtual-rows';
import { ShopScrollProducts } from '@/shop/page/shop-scroll-products';

import { ProductCartHeader, headerHeight } from './product-cart-header';
import { ProductCartItem } from './product-cart-item';
import { ProductCategoryItem } from './product-category-item';

interface Row {
  /** The part of the menu to which the row belongs. */
  category: ProductCategory;
  /** Undefined in the heading of a part. */
  product?: Product;
  /** The row in which the most wanted dishes lie side by side. */
  isBest?: boolean;
}

const rowHeight = 100;
const bestHeight = 300;
const chipBarHeight = 57;

/**
 * A shop's whole menu under a bar of its parts, which stays at the top, follows the scrolling and leads it. The most
 * wanted dishes come after the first part, so that the menu itself begins high up. It scrolls with the `ion-content`
 * that holds it; `top` is the height of what covers that.
 *
 *   <app-menu-list [shopId]="id" [categories]="categories()" [onlyCategory]="onlyCategory()" [top]="56" />
 */
@Component({
  selector: 'app-menu-list',
  imports: [
    Empty,
    Icon,
    ListSkeleton,
    NgTemplateOutlet,
    ProductCartHeader,
    ProductCartItem,
    ProductCategoryItem,
    RouterLink,
    ShopScrollProducts,
    TranslatePipe,
    VirtualRows,
  ],
  templateUrl: './menu-list.html',
  styleUrl: './menu-list.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuList {
  protected readonly icon = chatbubble;

  readonly shopId = input.required<Id>();
  /** Undefined while they load; some backends leave out an empty menu. */
  readonly categories = input.required<ProductCategory[] | undefined>();
  readonly onlyCategory = input(false);
  readonly featured = input<Product[]>();
  readonly featuredTitle = input<string>();
  /** Passes the featured dishes on, where that is possible. */
  readonly share = input<() => void>();
  readonly top = input(0);
  readonly isTest = input(false);

  protected readonly selectedCategoryId = signal<Id | undefined>(undefined);
  protected readonly inset = computed(() => this.top() + chipBarHeight);
  protected readonly hasBest = computed(() => !!this.featured()?.length);
  protected readonly rows = computed(() =>
    (this.categories() ?? []).flatMap((category, i): Row[] => [
      { category },
      ...(category.products ?? []).map((product) => ({ category, product })),
      ...(!i && this.hasBest() ? [{ category, isBest: true }] : []),
    ]),
  );
  protected readonly heightOf = ({ category, product, isBest }: Row) =>
    product ? rowHeight : isBest ? bestHeight : headerHeight(category);
  protected readonly isWide = ({ product }: Row) => !product;

  private readonly list = viewChild(VirtualRows);
  /** Until then a tapped chip is scrolling the list, which must not change the chip. */
  private ledUntil = 0;

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect(() => {
      const categories = this.categories();
      if (!untracked(() => categories?.some(this.isSelected))) this.selectedCategoryId.set(categories?.[0]?.id);
    });
    effect(() => {
      const chip = host.querySelector<HTMLElement>(`[data-category="${this.selectedCategoryId()}"]`);
      const bar = chip?.parentElement;
      if (bar) bar.scrollTo({ left: chip.offsetLeft - bar.offsetWidth / 2 + chip.offsetWidth / 2, behavior: 'smooth' });
    });
  }

  protected isSelected = ({ id }: ProductCategory) => sameId(id, this.selectedCategoryId());

  protected onCategoryClick({ id }: ProductCategory): void {
    this.selectedCategoryId.set(id);
    this.ledUntil = Date.now() + 500;
    this.list()?.scrollTo(this.rows().findIndex(({ category }) => sameId(category.id, id)));
  }

  /** Chooses the part of the next row, which counts as soon as it is about to begin. */
  protected productListScrollIndexChange(index: number): void {
    const now = Date.now();
    if (now < this.ledUntil) {
      // The list is still on its way: waits longer.
      this.ledUntil = Math.max(this.ledUntil, now + 200);
      return;
    }
    const row = this.rows()[index + 1] ?? this.rows()[index];
    if (row) this.selectedCategoryId.set(row.category.id);
  }
}
