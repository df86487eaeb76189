import { divIcon, map as createMap, marker, point, polygon, popup, tileLayer } from 'leaflet/dist/leaflet-src.esm.js';
import type { LatLng, Marker, Polygon } from 'leaflet';
import css from 'leaflet/dist/leaflet.css' with { loader: 'text' };

import { MapArea, MapId, MapMarker, MapOptions, MapPoint, MapView, follow, glide, infoElement } from './map-view';

let styled = false;

function addStyles(): void {
  if (styled) return;
  styled = true;
  const style = document.createElement('style');
  style.textContent = css;
  // Before the app's own styles, which win.
  document.head.prepend(style);
}

const plain = ({ lat, lng }: LatLng): MapPoint => ({ lat, lng });

interface Standing {
  marker: Marker;
  stop: () => void;
}

function iconOf({ picture, width, height, anchor, round, label }: MapMarker) {
  const html = document.createElement('span');
  html.className = `map-marker ${anchor ?? 'bottom'} ${round ? 'round' : ''}`;
  const image = document.createElement('img');
  image.src = picture;
  image.alt = '';
  if (width) image.width = width;
  if (height) image.height = height;
  html.append(image);
  if (label) {
    const text = document.createElement('b');
    text.textContent = label;
    html.append(text);
  }
  return divIcon({ html, className: '', iconSize: [0, 0] });
}

const look = ({ picture, width, height, anchor, label }: MapMarker) =>
  [picture, width, height, anchor, label].join('|');

export function openLeafletMap(
  element: HTMLElement,
  { camera, listener, tiles, pinned }: Pick<MapOptions, 'camera' | 'listener' | 'tiles' | 'pinned'>,
): MapView {
  addStyles();
  const zooming = pinned ? 'center' : true;
  const map = createMap(element, {
    attributionControl: false,
    // The observer below does that.
    trackResize: false,
    zoomControl: false,
    doubleClickZoom: zooming,
    scrollWheelZoom: zooming,
    touchZoom: zooming,
    minZoom: 3,
    maxZoom: 19,
  });
  // Few large pictures: a phone moves them with less work than many small ones.
  tileLayer(tiles, { tileSize: 512, zoomOffset: -1, minZoom: 3, maxZoom: 19, keepBuffer: 1 }).addTo(map);

  const standing = new Map<MapId, { record: MapMarker; thing: Standing }>();
  const areas = new Map<MapId, { record: MapArea; thing: Polygon }>();
  const info = popup({ className: 'map-info', closeButton: false, autoPanPadding: [16, 16] });
  let opened: MapId | undefined;
  let shown: MapId | undefined;
  let hiding = false;
  let byApp = true;
  let zooms = false;
  let dragged = false;

  const settle = () => {
    const bounds = map.getBounds();
    listener.settled({
      center: plain(map.getCenter()),
      zoom: map.getZoom(),
      west: bounds.getWest(),
      south: bounds.getSouth(),
      east: bounds.getEast(),
      north: bounds.getNorth(),
    });
  };
  const drag = () => {
    byApp = false;
    if (dragged) return;
    dragged = true;
    listener.dragStart();
  };

  map.setView(camera, camera.zoom ?? 14, { animate: false });
  byApp = false;

  map
    .on('click', ({ latlng }) => listener.click(plain(latlng)))
    .on('zoomstart', () => (zooms = true))
    .on('zoomend', () => (zooms = false))
    // Also for moves by keyboard.
    .on('movestart', () => void (byApp || zooms || drag()))
    .on('dragstart', drag)
    .on('moveend', () => {
      byApp = false;
      settle();
      if (!dragged) return;
      dragged = false;
      listener.dragEnd(plain(map.getCenter()));
    })
    .on('popupclose', () => {
      if (hiding) return;
      opened = shown = undefined;
      listener.infoClosed();
    });

  const showInfo = () => {
    const known = opened === undefined ? undefined : standing.get(opened);
    if (!known?.record.info?.length) {
      hiding = true;
      map.closePopup(info);
      hiding = false;
      shown = undefined;
      return;
    }
    const { record, thing } = known;
    // The map moves to show a window that opens, but not while that follows a marker, nor while the app moves the map.
    info.options.autoPan = record.id !== shown && !byApp;
    shown = record.id;
    info.options.offset = point(0, record.anchor === 'center' ? -(record.height ?? 0) / 2 : -(record.height ?? 34));
    info.setContent(infoElement(record.info!)).setLatLng(thing.marker.getLatLng());
    if (!info.isOpen()) info.openOn(map);
    info.options.autoPan = false;
  };

  const resized = new ResizeObserver(() => {
    if (!element.clientWidth) return;
    // What the page writes during a drag may change the map's height: Leaflet tells that as the end of a move.
    const wasDragged = dragged;
    dragged = false;
    map.invalidateSize({ animate: false });
    dragged = wasDragged;
  });
  resized.observe(element);
  queueMicrotask(settle);

  return {
    move({ lat, lng, zoom = map.getZoom(), time }) {
      byApp = true;
      dragged = false;
      if (!time) map.setView([lat, lng], zoom, { animate: false });
      else if (zoom === map.getZoom()) map.panTo([lat, lng], { duration: time / 1000 });
      else map.flyTo([lat, lng], zoom, { duration: time / 1000 });
    },

    setMarkers(markers) {
      follow(standing, markers, {
        add(record) {
          const one = marker(record, { icon: iconOf(record), alt: '' }).addTo(map);
          one.on('click', () => listener.markerClick(record.id));
          name(one, record);
          return { marker: one, stop: () => {} };
        },
        change(thing, record, before) {
          if (look(record) !== look(before)) thing.marker.setIcon(iconOf(record));
          name(thing.marker, record);
          thing.stop();
          thing.stop = glide(plain(thing.marker.getLatLng()), record, (place) => {
            thing.marker.setLatLng(place);
            if (record.id === opened) info.setLatLng(place);
          });
        },
        remove({ marker: one, stop }) {
          stop();
          one.remove();
        },
      });
      if (opened !== undefined) showInfo();
    },

    setAreas(records) {
      const style = ({ color, outline }: MapArea) => ({
        color,
        stroke: !!outline,
        weight: outline ?? 0,
        fillOpacity: 0.35,
        interactive: false,
      });
      follow(areas, records, {
        add: (record) => polygon(record.path, style(record)).addTo(map),
        change: (thing, record) => thing.setLatLngs(record.path).setStyle(style(record)),
        remove: (thing) => thing.remove(),
      });
    },

    openInfo(id) {
      opened = id;
      showInfo();
    },

    allowDragging(allowed) {
      if (allowed) map.dragging.enable();
      else map.dragging.disable();
    },

    close() {
      resized.disconnect();
      for (const { thing } of standing.values()) thing.stop();
      hiding = true;
      // Removing the map ends its last move, of which nobody needs to hear.
      dragged = false;
      map.remove();
    },
  };
}

function name(one: Marker, { name: said, info }: MapMarker): void {
  const [first] = info ?? [];
  const text = said ?? (typeof first === 'object' ? first.strong : first);
  if (text) one.getElement()?.setAttribute('aria-label', text);
}
