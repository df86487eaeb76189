import type { NativePlace } from '@/platform/native-geocoder';

export interface GeoPoint {
  lat: number;
  lng: number;
}

/** Positions come as numbers or as decimal text, and from people as anything. */
export interface Place {
  lat?: number | string | null;
  lng?: number | string | null;
}

/** The coordinates; undefined if they are missing, 0 or off the earth, where a map would load pictures without end. */
export function pointOf(place: Place | null | undefined): GeoPoint | undefined {
  const [lat, lng] = [Number(place?.lat), Number(place?.lng)];
  return lat && lng && Math.abs(lat) <= 90 && Math.abs(lng) <= 180 ? { lat, lng } : undefined;
}

export interface ReverseGeocodeResult {
  address: string;
  /** For headers and lists. */
  short_address: string;
  sub_thoroughfare: string;
}

/** The address of a place as its country writes it: Korea from the large to the small, the others the other way. */
export function nativeAddress(place: NativePlace): ReverseGeocodeResult {
  const text = (field: keyof NativePlace) => place[field] ?? '';
  const joined = (...parts: string[]) => parts.join(' ');
  const number = text('subThoroughfare');
  const street = text('thoroughfare');
  if (place.countryCode !== 'KR') {
    return {
      address: joined(
        number,
        street,
        text('subLocality'),
        text('locality'),
        text('subAdministrativeArea'),
        text('administrativeArea'),
        text('postalCode'),
        text('countryName'),
      ),
      short_address: joined(number, street),
      sub_thoroughfare: number,
    };
  }
  return {
    address: joined(
      text('countryName'),
      text('administrativeArea'),
      text('subAdministrativeArea'),
      text('locality'),
      text('subLocality'),
      street === text('subLocality') ? '' : street,
      number,
      text('postalCode'),
    ),
    short_address: joined(street, number),
    sub_thoroughfare: number,
  };
}

/** A result of the maps geocoder, whose parts begin with the smallest. */
export function mapsAddress(result: {
  formatted_address: string;
  address_components: { long_name: string }[];
}): ReverseGeocodeResult {
  const [first, second] = result.address_components.map((part) => part.long_name);
  return {
    address: result.formatted_address,
    short_address: second === undefined ? (first ?? '') : `${second} ${first}`,
    sub_thoroughfare: first ?? '',
  };
}

const earthRadius = 6371;
const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Along the great circle; unit "K" gives kilometres, any other metres. */
export function distanceFromLatLng(from: GeoPoint, to: GeoPoint, unit: string): number {
  const lat = radians(to.lat - from.lat);
  const lng = radians(to.lng - from.lng);
  const a = Math.sin(lat / 2) ** 2 + Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * Math.sin(lng / 2) ** 2;
  const kilometres = earthRadius * 2 * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
  return unit === 'K' ? kilometres : kilometres * 1000;
}

const zooms: [number, number][] = [
  [21, 8],
  [11, 9],
  [7, 10],
  [4, 11],
  [2.4, 12],
  [1.5, 13],
];

/** The zoom of a map that shows two points so many kilometres apart. */
export function zoomLevel(kilometres: number): number {
  return zooms.find(([above]) => kilometres > above)?.[1] ?? 14;
}
