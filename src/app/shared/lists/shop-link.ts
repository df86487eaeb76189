import { Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';

import { ShopEventService } from '@/core/events/shop-event-service';
import { Shop } from '@/core/records/shop';

/** Leads to a shop's page, and hands it what the list knows already, so that the page isn't empty while it loads. */
@Directive({
  selector: 'a[appShopLink]',
  host: { '[attr.href]': "'/shops/' + shop().id", '(click)': 'open($event)' },
})
export class ShopLink {
  private readonly router = inject(Router);
  private readonly shopEventService = inject(ShopEventService);

  readonly shop = input.required<Partial<Shop>>({ alias: 'appShopLink' });

  protected async open(event: MouseEvent): Promise<void> {
    // With one of these keys the browser opens another tab.
    if (event.ctrlKey || event.metaKey || event.shiftKey) return;
    event.preventDefault();
    const shop = this.shop();
    await this.router.navigate(['/shops', shop.id]);
    this.shopEventService.publishShopSelected(shop);
  }
}
