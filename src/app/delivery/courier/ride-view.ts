import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { callOutline, chevronDown } from 'ionicons/icons';

import { MycurrencyPipe } from '@/core/format/mycurrency';
import { Icon } from '@/core/icon';
import { CourierOrder } from '@/core/records/courier';
import { tick } from '@/shared/once/tick';
import { LalamoveStatusColorPipe, LalamoveStatusMessagePipe } from '@/shared/status/courier-status';
import { Datetime } from '@/shared/status/datetime';
import { IsoDatePipe } from '@/shared/text/date-to-day';

import { callLink } from './ride-page';
import { RideRights, driverWait } from './ride-rules';

/** A ride that runs: how far it is, what it costs, where it goes and who drives. */
@Component({
  selector: 'app-ride-view',
  imports: [
    Icon,
    IonSpinner,
    IsoDatePipe,
    LalamoveStatusColorPipe,
    LalamoveStatusMessagePipe,
    MycurrencyPipe,
    TranslatePipe,
  ],
  templateUrl: './ride-view.html',
  styleUrl: './ride-view.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RideView {
  private readonly datetime = inject(Datetime);
  private readonly now = tick();
  protected readonly icons = { callOutline, chevronDown };
  protected readonly callLink = callLink;

  readonly ride = input.required<CourierOrder>();
  readonly can = input.required<RideRights>();
  readonly disabled = input(false);
  readonly addFee = output();
  readonly changeDriver = output();

  /** The time left until another driver can be requested; empty once that was done. */
  protected readonly driverLeft = computed(() => {
    this.now();
    const { lalamove_status: status, driver_change_count: count, driver_assigned_at_timestamp: assigned } = this.ride();
    return status === 'ON_GOING' && !count && assigned ? this.datetime.formatedLessTimer(assigned + driverWait) : '';
  });
}
