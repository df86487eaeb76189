import { DestroyRef, Injectable, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { filter, firstValueFrom } from 'rxjs';

import { environment } from '@/core/environment';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { Id } from '@/core/records/common';
import { Order } from '@/core/records/order';
import { OrderService } from '@/core/transactions/order-service';
import { UserService } from '@/core/user/user-service';
import { distanceFromLatLng, pointOf, zoomLevel } from '@/location/place-address';
import type { InfoLine, MapCamera, MapId, MapMarker } from '@/platform/map-view';
import { WorkerLocation } from '@/realtime/records';
import { WorkerRealtimeService } from '@/realtime/worker-realtime-service';
import { signMarker, workerMarker } from '@/shared/map/marker-pictures';

const start = { lat: environment.defaultLat, lng: environment.defaultLng };
/** How long the map moves, in milliseconds: as long as a marker. */
const time = 800;

export type OrderPlaceOnMap = 'shop' | 'ship' | 'worker';

/**
 * The markers and the view of an order's map. In a browser it follows the deliverer; on a device it moves to them once.
 */
@Injectable()
export class OrderMap {
  private readonly destroyed = inject(DestroyRef);
  private readonly language = inject(TranslateService);
  private readonly orderService = inject(OrderService);
  private readonly timestampToDate = inject(TimestampToDatePipe);
  private readonly userService = inject(UserService);
  private readonly workerRealtimeService = inject(WorkerRealtimeService);

  private isDevice = false;
  /** While a finger moves the map, nothing else does. */
  isHeld = false;

  private readonly locale = signal('en');
  readonly order = signal<Order | undefined>(undefined);
  readonly worker = signal<WorkerLocation | undefined>(undefined);
  readonly camera = signal<MapCamera>({ ...start, zoom: 13 });
  readonly opened = signal<MapId | undefined>(undefined);

  /** Whether the order goes to the customer, rather than the customer to the shop. */
  readonly isBrought = computed(() => {
    const { type, is_pickup } = this.order() ?? {};
    return type === 'delivery' || (type === 'reservation' && !!is_pickup);
  });

  private readonly places = computed((): MapMarker[] => {
    const { shop, ship } = this.order() ?? {};
    const destination = signMarker(this.isDevice ? 'order' : 'ship', this.locale());
    return [
      ...marker('shop', shop, signMarker('shop', this.locale()), [{ strong: shop?.name ?? '' }, shop?.address ?? '']),
      ...(this.isBrought()
        ? marker('ship', ship, destination, [{ strong: ship?.buyer_name ?? '' }, ship?.address ?? ''])
        : []),
    ];
  });

  readonly markers = computed((): MapMarker[] => {
    const worker = this.worker();
    const info = this.isDevice
      ? [worker?.name ?? '', `ORDER ID ${this.order()?.id}`]
      : [
          this.language.instant('배달원 위치 업데이트') as string,
          { strong: String(this.timestampToDate.transform(Number(worker?.timestamp))) },
        ];
    return [...this.places(), ...marker('worker', worker, { ...workerMarker, name: worker?.name }, info)];
  });

  async open(orderId: Id, isDevice: boolean): Promise<void> {
    this.isDevice = isDevice;
    this.locale.set(await this.userService.getLocale());
    const order = await firstValueFrom(this.orderService.getByIdLocation(orderId));
    this.order.set(order);
    const [shop, ship] = [pointOf(order.shop), pointOf(order.ship)];
    const zoom = shop && ship ? zoomLevel(distanceFromLatLng(ship, shop, 'K')) : 14;
    this.camera.set({ ...(ship ?? shop ?? start), zoom });
    if (!isDevice && this.isBrought()) this.opened.set('ship');
    if (order.worker_id) this.follow(order.worker_id);
  }

  /** Shows one of them, with its info window. Answers whether it is on the map. */
  center(place: OrderPlaceOnMap): boolean {
    const found = this.markers().find(({ id }) => id === place);
    if (!found) return false;
    this.camera.set({ lat: found.lat, lng: found.lng, time });
    this.opened.set(place);
    return true;
  }

  private follow(workerId: Id): void {
    const places = this.workerRealtimeService.getWorkerLocation(workerId);
    places.pipe(filter(Boolean), takeUntilDestroyed(this.destroyed)).subscribe({
      next: (worker) => {
        const isFirst = !this.worker();
        this.worker.set(worker);
        const point = pointOf(worker);
        // Closes the destination's info window, which would hide the deliverer.
        if (isFirst && this.opened() === 'ship') this.opened.set(undefined);
        if (point && (isFirst || !this.isDevice) && !this.isHeld) this.camera.set({ ...point, time });
      },
      error: (error: unknown) => console.warn('deliverer', error),
    });
  }
}

function marker(
  id: OrderPlaceOnMap,
  place: Parameters<typeof pointOf>[0],
  look: Omit<MapMarker, 'id' | 'lat' | 'lng'>,
  info: InfoLine[],
): MapMarker[] {
  const point = pointOf(place);
  return point ? [{ ...look, ...point, id, info }] : [];
}
