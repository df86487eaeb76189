import { Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { Product } from '@/core/records/product';

import { ProductEventService } from './product-event-service';

/** Leads to a product's page, and hands it what the list knows already. */
@Directive({
  selector: 'a[appProductLink]',
  host: { '[attr.href]': "'/products/' + product().id + '/shop/' + product().shop_id", '(click)': 'open($event)' },
})
export class ProductLink {
  private readonly productEventService = inject(ProductEventService);
  private readonly router = inject(Router);

  readonly product = input.required<Product>({ alias: 'appProductLink' });

  protected async open(event: MouseEvent): Promise<void> {
    if (event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const product = this.product();
    await this.router.navigate(['/products', product.id, 'shop', product.shop_id]);
    this.productEventService.publishProductSelected(product);
  }
}
