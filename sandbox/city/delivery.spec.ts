import { describe, expect, it } from 'vitest';
import { courierFee, deliveryFee, distance, limitPrice } from './delivery';

const dragonBridge = { lat: 16.0612, lng: 108.2268 };
const beach = { lat: 16.06, lng: 108.247 };

const fees = {
  ship_price: 15_000,
  add_delivery_distance: 2,
  each_distance: 1,
  each_distance_price: 4_000,
  min_ship_price: 0,
  max_ship_price: 30_000,
};

describe('the way to the customer', () => {
  it('is measured over ground', () => {
    expect(distance(dragonBridge, beach)).toBeCloseTo(2.16, 1);
    expect(distance(beach, beach)).toBe(0);
  });

  it.each([
    [0, fees, 15_000],
    [2, fees, 15_000],
    [2.01, fees, 19_000],
    [3, fees, 19_000],
    [4.5, fees, 27_000],
    [12, fees, 30_000],
    [1, { ...fees, min_ship_price: 18_000 }, 18_000],
    [9, { ...fees, max_ship_price: 0 }, 43_000],
    [9, { ...fees, each_distance: 0 }, 15_000],
  ])('costs, over %s km', (km, shop, fee) => {
    expect(deliveryFee(shop, km)).toBe(fee);
  });

  it('costs what the courier asks', () => {
    expect([1, 2, 2.5, 6].map(courierFee)).toEqual([16_000, 16_000, 21_000, 36_000]);
  });

  it('raises the least order where that depends on the distance', () => {
    const near = { limit_price: 100_000, is_distance_limit_price: false };
    expect([1, 7].map((km) => limitPrice(near, km))).toEqual([100_000, 100_000]);
    expect([1, 4, 7].map((km) => limitPrice({ ...near, is_distance_limit_price: true }, km))).toEqual([
      100_000, 150_000, 200_000,
    ]);
  });
});
