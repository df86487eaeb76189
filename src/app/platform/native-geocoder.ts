import { Injectable } from '@angular/core';

import { nativePlugin } from './native-plugin';
import { DevicePosition } from './position';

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
}

interface GeocoderPlugin {
  reverseGeocode(options: {
    latitude: number;
    longitude: number;
    useLocale: boolean;
    maxResults: number;
  }): Promise<{ addresses: NativePlace[] }>;
  forwardGeocode(options: {
    addressString: string;
    useLocale: boolean;
    maxResults: number;
  }): Promise<{ addresses: DevicePosition['coords'][] }>;
}

@Injectable({ providedIn: 'root' })
export class NativeGeocoder {
  private readonly load = nativePlugin<GeocoderPlugin>('NativeGeocoder');

  async reverse(latitude: number, longitude: number): Promise<NativePlace[]> {
    const plugin = await this.load();
    return (await plugin.reverseGeocode({ latitude, longitude, useLocale: true, maxResults: 5 })).addresses;
  }

  async forward(address: string): Promise<DevicePosition['coords'][]> {
    const plugin = await this.load();
    return (await plugin.forwardGeocode({ addressString: address, useLocale: true, maxResults: 1 })).addresses;
  }
}
