import { DecimalPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { carOutline, copyOutline, navigateOutline } from 'ionicons/icons';
import { firstValueFrom, timeout } from 'rxjs';

import { environment } from '@/core/environment';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { TelephonePipe } from '@/core/format/telephone';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Icon } from '@/core/icon';
import { Shop } from '@/core/records/shop';
import { Auth } from '@/core/user/auth';
import { UserService } from '@/core/user/user-service';
import { LocationService } from '@/location/location-service';
import { ConnectionStatus } from '@/realtime/records';
import { CallLink } from '@/shared/outside/call-link';
import { CopyService } from '@/shared/outside/copy-service';
import { GrabService } from '@/shared/outside/grab-service';
import { NavigatorService } from '@/shared/outside/navigator-service';
import { Point } from '@/shared/outside/ride-link';
import { TranslateEtcPipe } from '@/shared/text/minutes';
import { SafePipe } from '@/shared/text/safe';

import { Hours } from '@/shop/menu/hours';

/** Everything there is to know about a shop. */
@Component({
  selector: 'app-shop-add-info-item',
  imports: [
    CallLink,
    DateToTimePipe,
    DecimalPipe,
    Hours,
    Icon,
    SafePipe,
    TelephonePipe,
    TimestampToDatePipe,
    TranslateEtcPipe,
    TranslatePipe,
  ],
  templateUrl: './shop-add-info-item.html',
  styleUrl: './shop-add-info-item.scss',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShopAddInfoItem implements OnInit {
  private readonly auth = inject(Auth);
  private readonly grabService = inject(GrabService);
  private readonly locationService = inject(LocationService);
  private readonly navigatorService = inject(NavigatorService);
  private readonly userService = inject(UserService);
  protected readonly copyService = inject(CopyService);
  protected readonly icons = { carOutline, copyOutline, navigateOutline };

  readonly shop = input.required<Shop>();
  readonly ownerStatus = input<ConnectionStatus | null>();
  readonly loading = input(false);

  protected readonly isManager = signal(false);
  protected readonly showStats = computed(
    () => this.isManager() || !environment.shopsWithoutStatistics.includes(String(this.shop().id)),
  );

  async ngOnInit(): Promise<void> {
    this.isManager.set(await this.auth.isManager());
  }

  protected gotoMap(): void {
    const { lat, lng } = this.shop();
    if (lat !== undefined && lng !== undefined) void this.navigatorService.goto(this.findStart(), { lat, lng });
  }

  private async findStart(): Promise<Point | undefined> {
    const here = firstValueFrom(this.locationService.getPositionAndAddress().pipe(timeout(3000)));
    const start = await here.catch(() => this.userService.getOrderShip());
    return start?.lat && start.lng ? { lat: Number(start.lat), lng: Number(start.lng) } : undefined;
  }

  protected openRiderGrab(): void {
    const { lat, lng, address } = this.shop();
    if (lat !== undefined && lng !== undefined) void this.grabService.openGrab({ lat, lng, address: address ?? '' });
  }
}
