import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, from, map, of, switchMap, throwError } from 'rxjs';

import { api } from '@/core/http/api';
import type { MapsLibrary } from '@/platform/google-maps-library';
import { NativeGeocoder } from '@/platform/native-geocoder';
import { Shell } from '@/platform/shell';

import { GoogleService } from './google-service';
import { GeoPoint, ReverseGeocodeResult, mapsAddress, nativeAddress } from './place-address';

/** A house or well-known place of the backend's own search. */
interface CityPlace extends GeoPoint {
  description: string;
  main_text: string;
}

/** Callers get a text, as from every failed request. */
const nothing = (reason: string) => throwError(() => reason);

/** Addresses for positions and positions for addresses: by the device, the maps library, or the backend. */
@Injectable({ providedIn: 'root' })
export class GeocodeService {
  private readonly googleService = inject(GoogleService);
  private readonly http = inject(HttpClient);
  private readonly native = inject(NativeGeocoder);
  private readonly shell = inject(Shell);

  geocodeLatLng({ lat, lng }: GeoPoint): Observable<ReverseGeocodeResult> {
    if (this.shell.isNative) {
      return from(this.native.reverse(lat, lng)).pipe(
        switchMap(([place]) => (place ? of(nativeAddress(place)) : nothing('reverseGeocode length 0'))),
      );
    }
    if (this.googleService.hasKey) return this.ask({ location: { lat, lng } }).pipe(map(mapsAddress));
    return this.http.get<CityPlace>(api`/place/reverse`, { params: { lat, lng } }).pipe(
      map(({ description, main_text }) => ({
        address: description,
        short_address: main_text,
        sub_thoroughfare: main_text.split(' ')[0],
      })),
    );
  }

  geocodeAddress(address: string): Observable<GeoPoint> {
    if (this.shell.isNative) {
      return from(this.native.forward(address)).pipe(
        switchMap(([place]) =>
          place ? of({ lat: place.latitude, lng: place.longitude }) : nothing('coordinates length 0'),
        ),
      );
    }
    if (this.googleService.hasKey) {
      return this.ask({ address }).pipe(
        map(({ geometry: { location } }) => ({ lat: location.lat(), lng: location.lng() })),
      );
    }
    return this.http
      .get<CityPlace[]>(api`/place/addresses`, { params: { search_text: address } })
      .pipe(switchMap(([place]) => (place ? of({ lat: place.lat, lng: place.lng }) : nothing('ZERO_RESULTS'))));
  }

  waitForMapsToLoad(): Observable<true> {
    return this.googleService.whenLoaded().pipe(map(() => true as const));
  }

  private ask(request: Parameters<InstanceType<MapsLibrary['Geocoder']>['geocode']>[0]) {
    return this.googleService.whenLoaded().pipe(
      switchMap(
        ({ Geocoder }) =>
          new Observable<
            Parameters<typeof mapsAddress>[0] & { geometry: { location: { lat(): number; lng(): number } } }
          >((subscriber) => {
            new Geocoder().geocode(request, (results, status) => {
              if (status !== 'OK' || !results?.length) subscriber.error(status);
              else {
                subscriber.next(results[0]);
                subscriber.complete();
              }
            });
          }),
      ),
    );
  }
}
