import { describe, expect, it } from 'vitest';

import { distance } from './delivery';
import { nearestStreet } from './streets';
import { lengthOf, pointOn, wayBetween } from './ways';

const cathedral = { lat: 16.0667, lng: 108.2232 };
const beach = { lat: 16.0522, lng: 108.2449 };

describe('ways through the city', () => {
  it('cross the river on a bridge and keep to the streets', () => {
    const way = wayBetween(cathedral, beach);
    expect([way[0], way.at(-1)]).toEqual([cathedral, beach]);
    const km = lengthOf(way);
    expect(km).toBeGreaterThan(distance(cathedral, beach));
    expect(km).toBeLessThan(distance(cathedral, beach) * 1.8);
    // No long gaps: the way crosses the river only on bridges.
    const farthest = Math.max(...way.map((point, i) => (i ? distance(way[i - 1], point) : 0)));
    expect(farthest).toBeLessThan(0.2);
    expect(nearestStreet(pointOn(way, km / 4)).km).toBeLessThan(0.6);
  });

  it('are ridden from one end to the other', () => {
    const way = wayBetween(cathedral, beach);
    expect(pointOn(way, 0)).toEqual(cathedral);
    expect(pointOn(way, 99)).toEqual(beach);
    expect(distance(pointOn(way, 1), pointOn(way, 1.1))).toBeLessThan(0.11);
  });

  it('lead straight on where the city has no streets', () => {
    expect(wayBetween(cathedral, cathedral).length).toBeGreaterThan(1);
    expect(wayBetween(beach, { lat: 15.8771, lng: 108.326 }).at(-1)).toEqual({ lat: 15.8771, lng: 108.326 });
  });
});
