import { Injectable } from '@angular/core';

import { nativePlugin } from './native-plugin';

/** What the device knows of a place. Any field may be missing. */
export interface NativePlace {
  countryCode?: string;
  countryName?: string;
  postalCode?: string;
  administrativeArea?: string;
  subAdministrativeArea?: string;
  locality?: string;
  subLocality?: string;
  thoroughfare?: string;
  subThoroughfare?: string;
  latitude?: string;
  longitude?: string;
}

interface GeocoderPlugin {
  reverseGeocode(options: {
    latitude: number;
    longitude: number;
    useLocale: boolean;
    maxResults: number;
  }): Promise<{ places: NativePlace[] }>;
  forwardGeocode(options: {
    address: string;
    useLocale: boolean;
    maxResults: number;
  }): Promise<{ places: NativePlace[] }>;
}

@Injectable({ providedIn: 'root' })
export class NativeGeocoder {
  private readonly load = nativePlugin<GeocoderPlugin>('Geocoder');

  async reverse(latitude: number, longitude: number): Promise<NativePlace[]> {
    const plugin = await this.load();
    return (await plugin.reverseGeocode({ latitude, longitude, useLocale: true, maxResults: 5 })).places;
  }

  async forward(address: string): Promise<NativePlace[]> {
    const plugin = await this.load();
    return (await plugin.forwardGeocode({ address, useLocale: true, maxResults: 1 })).places;
  }
}
