import { Pipe, PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Product } from '@/core/records/product';

/** From which order on a dish's lower price holds. Nothing once `ordered` reaches that, or where it always does. */
@Pipe({ name: 'discountFrom' })
export class DiscountFromPipe implements PipeTransform {
  private readonly mycurrency = inject(MycurrencyPipe);
  private readonly translate = inject(TranslateService);

  transform(product: Product | undefined, ordered = 0): string {
    const limit = product?.shop_discount_limit ?? 0;
    if (!product?.discount_price || limit <= ordered) return '';
    const price = this.mycurrency.transform(limit, product.currency) ?? '';
    const key = 'price 이상 주문 시';
    return this.translate.getCurrentLang() === 'ko'
      ? key.replace('price', () => price)
      : (this.translate.instant(key, { price }) as string);
  }
}
