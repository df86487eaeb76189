import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, catchError, from, map, of } from 'rxjs';

import { environment } from '@/core/environment';
import { MapsLibrary, googleMaps, loadGoogleMaps } from '@/platform/google-maps-library';

import { zoomLevel } from './place-address';

/** Maps for the browser. Without a key, the backend's own pictures and place search are used. */
@Injectable({ providedIn: 'root' })
export class GoogleService {
  private readonly http = inject(HttpClient);
  private readonly key = environment.googlemapKey;

  readonly hasKey = !!this.key;

  mapSrc(lat: number | string, lng: number | string, size = '310x200'): string {
    if (!this.key) {
      const [width, height] = size.split('x');
      return `${environment.apiUrl}/static-map?${new URLSearchParams({ lat: `${lat}`, lng: `${lng}`, width, height }).toString()}`;
    }
    const parts = [
      `center=${lat},${lng}`,
      'zoom=13',
      'maptype=roadmap',
      `size=${size}`,
      `markers=color:blue%7Clabel:S%7C${lat},${lng}`,
      'path=fillcolor:0xE85F0E33|color:0x91A93A00|enc:',
      `key=${this.key}`,
    ];
    return `https://maps.googleapis.com/maps/api/staticmap?${parts.join('&')}`;
  }

  /** Loads the library once per run. */
  apiLoadThen = (): Promise<MapsLibrary> => loadGoogleMaps(this.key);

  apiLoaded(): Observable<boolean> {
    return this.http.jsonp(`https://maps.googleapis.com/maps/api/js?key=${this.key}`, 'callback').pipe(
      map(() => true),
      catchError(() => of(false)),
    );
  }

  mapOptions(url: string, width: number, height: number, draggable: boolean) {
    const library = googleMaps();
    return { draggable, icon: { url, scaledSize: library && new library.Size(width, height) } };
  }

  zoomLevel = zoomLevel;

  whenLoaded = () => from(this.apiLoadThen());
}
