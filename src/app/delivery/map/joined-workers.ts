import { Id } from '@/core/records/common';
import { pointOf } from '@/location/place-address';
import { DeliveryWorker } from '@/realtime/records';

/**
 * The deliverers of several shops, each once, in the order of the shops: with their latest position, and the orders of
 * all shops added up.
 */
export function joinWorkers(shops: ReadonlyMap<Id, DeliveryWorker[]>): DeliveryWorker[] {
  const joined = new Map<string, DeliveryWorker>();
  for (const [, workers] of [...shops].sort(([a], [b]) => Number(a) - Number(b))) {
    // An entry without a name is no deliverer, but left over from an order.
    for (const worker of workers.filter((one) => one.name)) {
      const known = joined.get(String(worker.id));
      joined.set(String(worker.id), known ? merge(known, worker) : { ...worker });
    }
  }
  return [...joined.values()];
}

function merge(a: DeliveryWorker, b: DeliveryWorker): DeliveryWorker {
  const isNewer = (b.timestamp ?? 0) > (a.timestamp ?? 0);
  const [older, newer] = isNewer ? [a, b] : [b, a];
  const { lat, lng, timestamp } = pointOf(newer) ? newer : older;
  return {
    ...older,
    ...newer,
    lat,
    lng,
    timestamp,
    order_id: newer.order_id || older.order_id,
    order_count: (a.order_count ?? 0) + (b.order_count ?? 0),
  };
}
