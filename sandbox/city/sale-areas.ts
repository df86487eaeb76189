import { distance } from './delivery';
import { clock } from './hours';
import type { Point, SaleArea, Shop } from './records';

const path = (...corners: [lat: number, lng: number][]): Point[] => corners.map(([lat, lng]) => ({ lat, lng }));

export interface AreaTemplate {
  id: number;
  /** A key of the text tables. */
  name: string;
  country_code: string;
  city_code: string;
  path_array: Point[];
}

const template = (id: number, name: string, city_code: string, path_array: Point[]): AreaTemplate => ({
  id,
  name,
  country_code: 'VN',
  city_code,
  path_array,
});

const anThuong = path(
  [16.0602, 108.2382],
  [16.0606, 108.2468],
  [16.0512, 108.2492],
  [16.0418, 108.2522],
  [16.0402, 108.2428],
  [16.0496, 108.2372],
);
const haiChau = path(
  [16.0868, 108.2148],
  [16.0842, 108.2242],
  [16.0704, 108.2252],
  [16.0558, 108.2238],
  [16.0436, 108.2262],
  [16.0422, 108.2118],
  [16.0602, 108.2088],
  [16.0748, 108.2098],
);
const sonTra = path(
  [16.0972, 108.2322],
  [16.1002, 108.2562],
  [16.0822, 108.2478],
  [16.0612, 108.2468],
  [16.0606, 108.2302],
  [16.0798, 108.2296],
);
const daNang = path(
  [16.1068, 108.2212],
  [16.1108, 108.2548],
  [16.0818, 108.2488],
  [16.0508, 108.2508],
  [16.0148, 108.2668],
  [15.9948, 108.2668],
  [15.9968, 108.2218],
  [16.0268, 108.1908],
  [16.0688, 108.1868],
  [16.0888, 108.2008],
);
const hoiAn = path(
  [15.8948, 108.3108],
  [15.9088, 108.3388],
  [15.8868, 108.3618],
  [15.8688, 108.3488],
  [15.8668, 108.3148],
);

/** What the operator has drawn, for shops to take. */
export const areaTemplates = [
  template(1, '다낭', 'danang', daNang),
  template(2, '안트엉', 'danang', anThuong),
  template(3, '하이쩌우', 'danang', haiChau),
  template(4, '손짜', 'danang', sonTra),
  template(5, '호이안', 'hoian', hoiAn),
];

/** Where the agencies' people ride. */
export const agencyAreas = [
  { id: 1, agency_id: 1, name: '손짜', path_array: sonTra },
  { id: 2, agency_id: 1, name: '안트엉', path_array: anThuong },
  { id: 3, agency_id: 2, name: '하이쩌우', path_array: haiChau },
];

export const newSaleArea: Omit<SaleArea, 'id' | 'shop_id' | 'lat' | 'lng'> = {
  name: 'New',
  radius: 2,
  short_address: '',
  delivery_type: 'app',
  path_array: null,
  shop_area_option_id: null,
  agency_area_id: null,
  is_display: true,
  is_approve: false,
  is_default: false,
  is_door_to_door: false,
  no_door_price: null,
  ship_price: null,
  add_delivery_distance: null,
  each_distance: null,
  each_distance_price: null,
  min_ship_price: null,
  max_ship_price: null,
  limit_price: null,
  limit_free_price: null,
  sales_time_start: null,
  sales_time_end: null,
};

/** The area that a new shop in Da Nang begins with, at the shop's own fees. */
export const defaultArea = (shop: Shop, id: number): SaleArea => ({
  ...newSaleArea,
  id,
  shop_id: shop.id,
  lat: shop.lat,
  lng: shop.lng,
  name: 'Đà Nẵng',
  path_array: daNang,
  shop_area_option_id: 1,
  delivery_type: shop.delivery_type === 'etc' ? 'etc' : 'app',
  is_approve: true,
  is_default: true,
  is_door_to_door: shop.is_door_to_door,
});

/** Counts how often a line to the east crosses the border: an odd number of times from within. */
export const isInside = ({ lat, lng }: Point, border: Point[]): boolean =>
  border.filter((a, i) => {
    const b = border.at(i - 1)!;
    return a.lat > lat !== b.lat > lat && lng < ((b.lng - a.lng) * (lat - a.lat)) / (b.lat - a.lat) + a.lng;
  }).length %
    2 ===
  1;

/** Of an area's hours only the clock counts, and it is the shop's. */
function isOpen({ sales_time_start, sales_time_end }: SaleArea, now: Date, timezone: string): boolean {
  const shown = (at: string | null) => (at ? clock(new Date(at), timezone).minute : 0);
  const [from, to, minute] = [shown(sales_time_start), shown(sales_time_end), clock(now, timezone).minute];
  if (!sales_time_start || !sales_time_end || from === to) return true;
  return from < to ? minute >= from && minute < to : minute >= from || minute < to;
}

export const fees = [
  'ship_price',
  'add_delivery_distance',
  'each_distance',
  'each_distance_price',
  'min_ship_price',
  'max_ship_price',
  'limit_price',
  'limit_free_price',
] as const;

/** What an area leaves open is as the shop has it. */
export const feesIn = (shop: Shop, area: SaleArea) =>
  Object.fromEntries(fees.map((fee) => [fee, area[fee] ?? shop[fee]])) as Pick<Shop, (typeof fees)[number]>;

/**
 * The shop on the terms of the area in which somebody stands; nothing where it doesn't deliver. One without approved
 * areas delivers around itself.
 */
export function soldAt(shop: Shop, here: Point & { now: Date }): Shop | undefined {
  const areas = shop.sale_areas.filter(({ is_approve }) => is_approve);
  if (!areas.length) return distance(shop, here) <= Number(shop.radius) ? shop : undefined;
  const around = areas.filter(
    (area) => area.is_display && isInside(here, area.path_array ?? []) && isOpen(area, here.now, shop.timezone),
  );
  const area = around.find(({ is_default }) => !is_default) ?? around[0];
  if (!area) return undefined;
  return {
    ...shop,
    ...feesIn(shop, area),
    is_door_to_door: area.is_door_to_door,
    // A courier asks its own price in every area.
    delivery_type: shop.delivery_type === 'lalamove' ? 'lalamove' : area.delivery_type === 'etc' ? 'etc' : 'app',
  };
}
