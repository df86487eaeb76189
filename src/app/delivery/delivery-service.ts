import { Injectable } from '@angular/core';

import { Place, distanceFromLatLng, pointOf } from '@/location/place-address';

type Deliverer = Place & { status?: string; is_approve?: boolean; is_unknown?: boolean };

export type StatusIcon = 'circle-yellow' | 'circle-green' | 'circle-gray' | 'circle-red';

export function distanceText(from: Place | null | undefined, to: Place | null | undefined): string {
  const [start, end] = [pointOf(from), pointOf(to)];
  if (!start || !end) return '';
  return `${(Math.round(distanceFromLatLng(start, end, 'K') * 10) / 10).toFixed(1)} Km`;
}

/** Status icon and distance of a deliverer. */
@Injectable({ providedIn: 'root' })
export class DeliveryService {
  workerStatusIcon(worker: Deliverer | null | undefined): StatusIcon {
    if (worker?.is_unknown) return 'circle-yellow';
    if (worker?.status === 'ready') return 'circle-green';
    return worker?.is_approve ? 'circle-gray' : 'circle-red';
  }

  workerShopDistance(worker: Place | null | undefined, shop: Place | null | undefined): string {
    return distanceText(shop, worker) || '알수없음';
  }
}
