import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { chevronDown, informationCircleOutline } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { PaymentMethodToTextPipe } from '@/core/format/payment-method-to-text';
import { Icon } from '@/core/icon';
import { CourierQuotation } from '@/core/records/courier-quotation';
import { Shop } from '@/core/records/shop';
import { PopoverService } from '@/shared/popovers/popover-service';
import { Markup } from '@/shared/text/markup';
import { TranslateEtcPipe } from '@/shared/text/minutes';
import { Hours, HoursPipe } from '@/shop/menu/hours';

/** Delivery fee, least order and delivery time; unfolded, also hours, payment and the rest. */
@Component({
  selector: 'app-shop-sales-item',
  imports: [
    Hours,
    HoursPipe,
    Icon,
    IonSpinner,
    Markup,
    MycurrencyPipe,
    PaymentMethodToTextPipe,
    TranslateEtcPipe,
    TranslatePipe,
  ],
  templateUrl: './shop-sales-item.html',
  styleUrl: './shop-sales-item.scss',
  host: { '[class.loading]': 'loading()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopSalesItem {
  protected readonly popovers = inject(PopoverService);
  protected readonly icons = { chevronDown, informationCircleOutline };

  readonly shop = input.required<Shop>();
  readonly loading = input(false);
  readonly lalamoveQuotation = input<CourierQuotation>();
  readonly lalamoveQuotationLoading = input(false);
  readonly isOpen = model(true);
}
