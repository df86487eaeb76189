import { Injectable, inject } from '@angular/core';

import { ToastService } from '@/core/feedback/toast-service';
import { ProductOptionSet } from '@/core/records/product';

/** Checks a dish before it is saved. */
@Injectable({ providedIn: 'root' })
export class ValidService {
  private readonly toastService = inject(ToastService);

  /** Whether customers would find a name on everything that they can choose. */
  isProductOptionName(optionSets: ProductOptionSet[]): boolean {
    const isNamed = optionSets.every(({ name, type, options }) => name && type && options.every((one) => one.name));
    if (!isNamed) void this.toastService.warningTopToast('옵션 설정을 확인해주세요');
    return isNamed;
  }
}
