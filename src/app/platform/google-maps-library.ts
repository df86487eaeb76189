import type { MapPoint } from './map-view';

interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string }[];
  geometry: { location: Place };
}

interface Place {
  lat(): number;
  lng(): number;
}

interface Speaker {
  addListener(event: string, heard: (event: { latLng: Place }) => void): void;
}

export interface GoogleMap extends Speaker {
  getCenter(): Place;
  getZoom(): number;
  getBounds(): { getNorthEast(): Place; getSouthWest(): Place } | undefined;
  setCenter(point: MapPoint): void;
  panTo(point: MapPoint): void;
  setZoom(zoom: number): void;
  setOptions(options: object): void;
}

export interface GoogleMarker extends Speaker {
  setMap(map: GoogleMap | null): void;
  setOptions(options: object): void;
  setPosition(point: MapPoint): void;
  getPosition(): Place;
}

export interface GooglePolygon {
  setMap(map: GoogleMap | null): void;
  setOptions(options: object): void;
}

/** The parts of the maps library that the app uses. */
export interface MapsLibrary {
  Geocoder: new () => {
    geocode(
      request: { location: MapPoint } | { address: string },
      done: (results: GeocoderResult[] | null, status: string) => void,
    ): void;
  };
  InfoWindow: new () => {
    setContent(content: HTMLElement): void;
    open(at: { map: GoogleMap; anchor: GoogleMarker }): void;
    close(): void;
    addListener(event: string, heard: () => void): void;
  };
  Map: new (element: HTMLElement, options: object) => GoogleMap;
  Marker: new (options: object) => GoogleMarker;
  Point: new (x: number, y: number) => object;
  Polygon: new (options: object) => GooglePolygon;
  Size: new (width: number, height: number) => object;
  event: { clearInstanceListeners(speaker: object): void };
}

export const googleMaps = () => (window as { google?: { maps: MapsLibrary } }).google?.maps;

let loading: Promise<MapsLibrary> | undefined;

/** Loads the library once per run; after a failure the next call tries again. */
export function loadGoogleMaps(key: string): Promise<MapsLibrary> {
  loading ??= new Promise<MapsLibrary>((resolve, reject) => {
    const ready = 'toveloMapsReady';
    (window as unknown as Record<string, () => void>)[ready] = () => resolve(googleMaps()!);
    const query = new URLSearchParams({ key, v: 'weekly', loading: 'async', callback: ready });
    const script = document.createElement('script');
    script.src = `https://maps.googleapis.com/maps/api/js?${query.toString()}`;
    script.onerror = () => {
      loading = undefined;
      script.remove();
      reject(new Error('The maps library did not load.'));
    };
    document.head.append(script);
  });
  return loading;
}
