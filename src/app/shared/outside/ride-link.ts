import { environment } from '@/core/environment';

export interface Point {
  lat: number;
  lng: number;
}

export interface PlacePoint extends Point {
  address?: string;
}

/** The link that opens Grab at a ride, or at its installation page. */
export function rideLink(screenType: string, dropOff: PlacePoint, pickUp: PlacePoint): string {
  const trip = new URLSearchParams({
    dropOffAddress: dropOff.address ?? '',
    dropOffLatitude: String(dropOff.lat),
    dropOffLongitude: String(dropOff.lng),
    pickUpAddress: pickUp.address ?? '',
    pickUpLatitude: String(pickUp.lat),
    pickUpLongitude: String(pickUp.lng),
    screenType,
    sourceID: '',
    taxiTypeId: '227',
  }).toString();
  // A plus sign stands for a blank only in forms.
  const deepLink = `grab://open?${trip.replaceAll('+', '%20')}`;
  return `${environment.grabLink}?af_dp=${encodeURIComponent(deepLink)}&c=&pid=`;
}
