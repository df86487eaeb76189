import { Signal, computed, effect, signal } from '@angular/core';

import type { MapFrame, MapId, MapMarker } from '@/platform/map-view';

const prefix = 'cluster-';

export const isCluster = (id: MapId): boolean => String(id).startsWith(prefix);

const picture = 'assets/images/maps/cluster.png';

/** What to draw of the markers on a part of the map: all of them, or groups with their number. */
export function clusters(
  wanted: Signal<boolean>,
  markers: Signal<MapMarker[]>,
): (frame: MapFrame | undefined) => MapMarker[] {
  const library = signal<typeof import('supercluster') | undefined>(undefined);
  effect(() => {
    if (wanted()) void import('supercluster').then((file) => library.set(file));
  });
  const index = computed(() => {
    const loaded = library();
    if (!wanted() || !loaded) return undefined;
    return new loaded.default<{ marker: MapMarker }, object>({ radius: 44, maxZoom: 17 }).load(
      markers()
        .filter(({ alone }) => !alone)
        .map((marker) => ({
          type: 'Feature',
          properties: { marker },
          geometry: { type: 'Point', coordinates: [marker.lng, marker.lat] },
        })),
    );
  });
  return (frame) => {
    if (!wanted()) return markers();
    const known = index();
    if (!known || !frame) return [];
    const { west, south, east, north, zoom } = frame;
    const grouped = known
      .getClusters([west, south, east, north], Math.round(zoom))
      .map(({ properties, geometry }): MapMarker => {
        if ('marker' in properties) return properties.marker;
        const { cluster_id, point_count } = properties;
        const [lng, lat] = geometry.coordinates;
        return {
          // The number belongs to the id: the same place with other shops is another cluster.
          id: `${prefix}${cluster_id}-${point_count}`,
          lat,
          lng,
          picture,
          width: 40,
          height: 40,
          anchor: 'center',
          label: String(point_count),
          name: String(point_count),
        };
      });
    return [...markers().filter(({ alone }) => alone), ...grouped];
  };
}
