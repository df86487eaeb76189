import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { OrderItem } from '@/core/records/order';

/** The first dish, and how many more there are. */
@Pipe({ name: 'itemNames' })
export class ItemNamesPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(items: readonly OrderItem[] | null | undefined): string {
    const name = items?.[0]?.product?.name ?? '';
    const more = (items?.length ?? 0) - 1;
    return name && more > 0 ? `${name}${this.translate.instant(' 외 ')}${more}` : name;
  }
}
