import { GoogleMarker, GooglePolygon, loadGoogleMaps } from './google-maps-library';
import { MapArea, MapId, MapMarker, MapOptions, MapPoint, MapView, follow, glide, infoElement } from './map-view';

const plain = (place: { lat(): number; lng(): number }): MapPoint => ({ lat: place.lat(), lng: place.lng() });

interface Standing {
  marker: GoogleMarker;
  stop: () => void;
}

/** Google's map behind `MapView`, for the browser. */
export async function openGoogleMap(
  element: HTMLElement,
  { camera, listener, googleKey }: Pick<MapOptions, 'camera' | 'listener' | 'googleKey'>,
): Promise<MapView> {
  const library = await loadGoogleMaps(googleKey);
  const map = new library.Map(element, {
    center: { lat: camera.lat, lng: camera.lng },
    zoom: camera.zoom ?? 14,
    disableDefaultUI: true,
    clickableIcons: false,
    gestureHandling: 'greedy',
  });
  const standing = new Map<MapId, { record: MapMarker; thing: Standing }>();
  const areas = new Map<MapId, { record: MapArea; thing: GooglePolygon }>();
  const info = new library.InfoWindow();
  let opened: MapId | undefined;
  let dragged = false;

  map.addListener('click', ({ latLng }) => listener.click(plain(latLng)));
  map.addListener('dragstart', () => {
    dragged = true;
    listener.dragStart();
  });
  map.addListener('idle', () => {
    const center = plain(map.getCenter());
    const bounds = map.getBounds();
    if (bounds) {
      const [high, low] = [bounds.getNorthEast(), bounds.getSouthWest()];
      listener.settled({
        center,
        zoom: map.getZoom(),
        west: low.lng(),
        south: low.lat(),
        east: high.lng(),
        north: high.lat(),
      });
    }
    if (!dragged) return;
    dragged = false;
    listener.dragEnd(center);
  });
  info.addListener('closeclick', () => {
    opened = undefined;
    listener.infoClosed();
  });

  const optionsOf = ({ picture, width, height, anchor, label, name, info: lines }: MapMarker) => {
    const [first] = lines ?? [];
    const size = width && height ? new library.Size(width, height) : undefined;
    return {
      icon: {
        url: picture,
        scaledSize: size,
        ...(size && { anchor: new library.Point(width! / 2, anchor === 'center' ? height! / 2 : height!) }),
      },
      label: label ? { text: label, color: '#ffffff', fontSize: '19px', fontWeight: 'bold' } : null,
      title: name ?? (typeof first === 'object' ? first.strong : first),
    };
  };
  const showInfo = () => {
    const known = opened === undefined ? undefined : standing.get(opened);
    if (!known?.record.info?.length) {
      info.close();
      return;
    }
    info.setContent(infoElement(known.record.info));
    info.open({ map, anchor: known.thing.marker });
  };

  return {
    move({ lat, lng, zoom, time }) {
      if (time) map.panTo({ lat, lng });
      else map.setCenter({ lat, lng });
      if (zoom !== undefined) map.setZoom(zoom);
    },

    setMarkers(markers) {
      follow(standing, markers, {
        add(record) {
          const marker = new library.Marker({
            map,
            position: { lat: record.lat, lng: record.lng },
            ...optionsOf(record),
          });
          marker.addListener('click', () => listener.markerClick(record.id));
          return { marker, stop: () => {} };
        },
        change(thing, record) {
          thing.marker.setOptions(optionsOf(record));
          thing.stop();
          thing.stop = glide(plain(thing.marker.getPosition()), record, (place) => thing.marker.setPosition(place));
        },
        remove({ marker, stop }) {
          stop();
          marker.setMap(null);
        },
      });
      if (opened !== undefined) showInfo();
    },

    setAreas(records) {
      const optionsFor = ({ path, color, outline = 0 }: MapArea) => ({
        paths: path,
        fillColor: color,
        fillOpacity: 0.35,
        strokeColor: color,
        strokeWeight: outline,
        clickable: false,
      });
      follow(areas, records, {
        add: (record) => new library.Polygon({ map, ...optionsFor(record) }),
        change: (thing, record) => thing.setOptions(optionsFor(record)),
        remove: (thing) => thing.setMap(null),
      });
    },

    openInfo(id) {
      opened = id;
      showInfo();
    },

    allowDragging: (allowed) => map.setOptions({ draggable: allowed }),

    close() {
      for (const { thing } of standing.values()) thing.stop();
      library.event.clearInstanceListeners(map);
      element.replaceChildren();
    },
  };
}
