import { CourierOrder } from '@/core/records/courier';

const minute = 60_000;
/** Once there is a driver, the shop may cancel a ride for five minutes, and ask for another driver after fifteen. */
export const cancelWindow = 5 * minute;
export const driverWait = 15 * minute;

export interface RideRights {
  fee: boolean;
  cancel: boolean;
  destination: boolean;
  driver: boolean;
}

/** What the courier lets a shop change about a ride. */
export function rideRights(ride: CourierOrder, now: number): RideRights {
  const { lalamove_status: status, driver_assigned_at_timestamp: assigned } = ride;
  const isOnGoing = status === 'ON_GOING';
  const secondsUntil = (wait: number) => (assigned ? Math.floor((assigned + wait - now) / 1000) : 0);
  return {
    fee: status === 'ASSIGNING_DRIVER',
    cancel: status === 'ASSIGNING_DRIVER' || (isOnGoing && secondsUntil(cancelWindow) > 0),
    destination: isOnGoing && !ride.order_change_count,
    driver: isOnGoing && !ride.driver_change_count && secondsUntil(driverWait) <= 0,
  };
}
