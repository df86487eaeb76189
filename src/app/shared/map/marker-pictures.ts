import type { MapMarker } from '@/platform/map-view';

type Picture = Pick<MapMarker, 'picture' | 'width' | 'height' | 'anchor'>;

const folder = 'assets/images/maps';
const written = ['en', 'vi', 'ko'];

/** The languages in which the marker pictures are written; the others see English. */
export const markerLanguage = (locale: string): string => (written.includes(locale) ? locale : 'en');

/** A sign with a word on it, as "delivery" or "shop". */
export const signMarker = (kind: 'delivery' | 'here' | 'order' | 'ship' | 'shop', locale: string): Picture =>
  fileMarker(`${kind}-${markerLanguage(locale)}.png`);

export const fileMarker = (file: string): Picture => ({ picture: `${folder}/${file}`, width: 65, height: 34 });

export const workerMarker: Picture = {
  picture: `${folder}/worker-web.png`,
  width: 44,
  height: 44,
  anchor: 'center',
};

export const meMarker: Picture = { picture: `${folder}/me-native.png`, width: 48, height: 48, anchor: 'center' };
