import { Id } from './common';
import { OrderShip } from './user';

/** A country, a city or a street where the service is at work. */
export interface ServiceArea {
  id?: Id;
  code?: string;
  name: string;
  parent_id?: Id;
  timezone?: string;
  calling_code?: string;
  currency?: string;
  default_lat?: number;
  default_lng?: number;
  default_address?: string;
  default_short_address?: string;
}

export interface ServiceAreaGroup {
  name: string;
  children?: ServiceArea[];
}

/** The area's own point, as a place to deliver to. */
export function placeOf(area: ServiceArea): Pick<OrderShip, 'lat' | 'lng' | 'address' | 'short_address'> {
  return {
    lat: area.default_lat,
    lng: area.default_lng,
    address: area.default_address,
    short_address: area.default_short_address,
  };
}
