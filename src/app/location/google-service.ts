import { HttpClient } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, catchError, from, map, of } from 'rxjs';

import { environment } from '@/core/environment';
import { LazyLoadScriptService } from '@/core/language/lazy-load-script-service';

import { GeoPoint, zoomLevel } from './place-address';

interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string }[];
  geometry: { location: { lat(): number; lng(): number } };
}

/** The parts of the maps library that the app uses. */
export interface MapsLibrary {
  Geocoder: new () => {
    geocode(
      request: { location: GeoPoint } | { address: string },
      done: (results: GeocoderResult[] | null, status: string) => void,
    ): void;
  };
  Size: new (width: number, height: number) => object;
}

const maps = () => (window as { google?: { maps: MapsLibrary } }).google?.maps;

/** Maps of the browser. Without a key the city's own pictures and place search take their place. */
@Injectable({ providedIn: 'root' })
export class GoogleService {
  private readonly http = inject(HttpClient);
  private readonly scripts = inject(LazyLoadScriptService);
  private readonly key = environment.googlemapKey;
  private loaded?: Promise<MapsLibrary>;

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
  apiLoadThen(): Promise<MapsLibrary> {
    this.loaded ??= new Promise((resolve) => {
      const ready = 'toveloMapsReady';
      (window as unknown as Record<string, () => void>)[ready] = () => resolve(maps()!);
      const query = new URLSearchParams({ key: this.key, v: 'weekly', loading: 'async', callback: ready });
      this.scripts.loadScript(`https://maps.googleapis.com/maps/api/js?${query.toString()}`);
    });
    return this.loaded;
  }

  apiLoaded(): Observable<boolean> {
    return this.http.jsonp(`https://maps.googleapis.com/maps/api/js?key=${this.key}`, 'callback').pipe(
      map(() => true),
      catchError(() => of(false)),
    );
  }

  mapOptions(url: string, width: number, height: number, draggable: boolean) {
    const library = maps();
    return { draggable, icon: { url, scaledSize: library && new library.Size(width, height) } };
  }

  zoomLevel = zoomLevel;

  whenLoaded = () => from(this.apiLoadThen());
}
