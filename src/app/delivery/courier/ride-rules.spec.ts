import { CourierOrder, CourierStatus } from '@/core/records/courier';

import { RideRights, rideRights } from './ride-rules';

const now = Date.now();
const minutesAgo = (count: number) => now - count * 60_000;

describe('what a shop may change about a ride', () => {
  const cases: [CourierStatus, Partial<CourierOrder>, (keyof RideRights)[]][] = [
    ['ASSIGNING_DRIVER', {}, ['fee', 'cancel']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(4) }, ['cancel', 'destination']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(5) }, ['destination']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(14) }, ['destination']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(15) }, ['destination', 'driver']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(15), driver_change_count: 1 }, ['destination']],
    ['ON_GOING', { driver_assigned_at_timestamp: minutesAgo(15), order_change_count: 1 }, ['driver']],
    ['PICKED_UP', { driver_assigned_at_timestamp: minutesAgo(1) }, []],
    ['COMPLETED', { driver_assigned_at_timestamp: minutesAgo(20) }, []],
  ];
  it.each(cases)('%s %o: %j', (lalamove_status, ride, allowed) => {
    const rights = rideRights({ lalamove_status, ...ride }, now);
    expect(Object.entries(rights).flatMap(([name, may]) => (may ? [name] : []))).toEqual(allowed);
  });
});
