import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { OrderItem } from '@/core/records/order';

/** The first of several, and how many more there are. */
export function firstOf(name: string | undefined, all: number, translate: TranslateService): string {
  return name && all > 1 ? `${name}${translate.instant(' 외 ')}${all - 1}` : (name ?? '');
}

@Pipe({ name: 'itemNames' })
export class ItemNamesPipe implements PipeTransform {
  private readonly translate = inject(TranslateService);

  transform(items: readonly OrderItem[] | null | undefined): string {
    return firstOf(items?.[0]?.product?.name, items?.length ?? 0, this.translate);
  }
}
