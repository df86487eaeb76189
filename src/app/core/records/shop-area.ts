import { Id } from './common';

export interface AreaPoint {
  lat: number;
  lng: number;
}

/** An area in which a shop delivers, with its fees, its limits and perhaps its own hours. */
export interface ShopArea {
  id?: Id;
  shop_id?: Id;
  name?: string;
  lat?: number | null;
  lng?: number | null;
  radius?: number;
  short_address?: string;
  delivery_type?: string;
  path_array?: AreaPoint[] | null;
  shop_area_option_id?: Id | null;
  agency_area_id?: Id | null;
  ship_price?: number | null;
  add_delivery_distance?: number | null;
  each_distance?: number | null;
  each_distance_price?: number | null;
  min_ship_price?: number | null;
  max_ship_price?: number | null;
  limit_price?: number | null;
  limit_free_price?: number | null;
  is_display?: boolean;
  is_approve?: boolean;
  is_default?: boolean;
  is_door_to_door?: boolean;
  no_door_price?: number | null;
  /** ISO date-times in UTC of which only hour and minute count. */
  sales_time_start?: string | null;
  sales_time_end?: string | null;
}

/** A ready-made area that the operator keeps for shops to take. */
export interface ShopAreaOption {
  id?: Id;
  name?: string;
  country_code?: string;
  city_code?: string;
  street_code?: string;
  items?: { path_array?: AreaPoint[] }[];
}

/** Where a delivery agency works, and what it asks there. */
export interface AgencyArea extends Pick<
  ShopArea,
  | 'is_door_to_door'
  | 'ship_price'
  | 'add_delivery_distance'
  | 'each_distance'
  | 'each_distance_price'
  | 'min_ship_price'
  | 'max_ship_price'
> {
  id?: Id;
  name?: string;
  agency?: { name?: string };
  path_array?: AreaPoint[];
}
