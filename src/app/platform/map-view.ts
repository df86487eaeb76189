export interface MapPoint {
  lat: number;
  lng: number;
}

export interface MapCamera extends MapPoint {
  /** Stays as it is when left out. */
  zoom?: number;
  /** How long the move takes, in milliseconds; without it the map jumps. */
  time?: number;
}

export type MapId = string | number;

/** A line of an info window. Always text: names come from people. */
export type InfoLine = string | { strong: string };

export interface MapMarker extends MapPoint {
  id: MapId;
  picture: string;
  /** In pixels; the picture's own size when left out. */
  width?: number;
  height?: number;
  /** What of the picture stands on the place: its lower end, unless it says otherwise. */
  anchor?: 'bottom' | 'center';
  /** Cut to a circle with a border, as people and shops are shown. */
  round?: boolean;
  /** Never becomes part of a cluster. */
  alone?: boolean;
  /** Drawn over the picture, as the number on a cluster. */
  label?: string;
  /** What a screen reader says; the info window's first line when left out. */
  name?: string;
  info?: InfoLine[];
}

export interface MapArea {
  id: MapId;
  path: MapPoint[];
  color: string;
  /** Width of the line around it; none when left out. */
  outline?: number;
}

/** The part of the world that a map shows. */
export interface MapFrame {
  center: MapPoint;
  zoom: number;
  west: number;
  south: number;
  east: number;
  north: number;
}

/** Events of a map. Drags are only those of people, not moves by the app. */
export interface MapListener {
  click(point: MapPoint): void;
  dragStart(): void;
  dragEnd(center: MapPoint): void;
  /** The map has stopped after any move; also called once at the start. */
  settled(frame: MapFrame): void;
  markerClick(id: MapId): void;
  infoClosed(): void;
}

export interface MapOptions {
  camera: MapCamera;
  listener: MapListener;
  /** Google Maps draws the map when there is one. */
  googleKey: string;
  /** Where the pictures of the free map come from, with {z}, {x} and {y}. */
  tiles: string;
  /** A pin stands over the middle, so zooming keeps the middle where it is. */
  pinned: boolean;
}

/** One map on a page, whoever draws it. */
export interface MapView {
  move(camera: MapCamera): void;
  /** Markers with a known id are updated, and move to their new place. */
  setMarkers(markers: MapMarker[]): void;
  setAreas(areas: MapArea[]): void;
  /** Shows this marker's info window and no other. */
  openInfo(id: MapId | undefined): void;
  allowDragging(allowed: boolean): void;
  close(): void;
}

/** The shell's own map, Google's with a key, the free one otherwise. Only the code of the one that is needed loads. */
export async function openMap(element: HTMLElement, isNative: boolean, options: MapOptions): Promise<MapView> {
  const native = isNative && (await import('./map-native'));
  const plugin = native && (await native.mapPlugin());
  if (native && plugin) return native.openNativeMap(plugin, element, options);
  if (options.googleKey) return (await import('./map-google')).openGoogleMap(element, options);
  return (await import('./map-leaflet')).openLeafletMap(element, options);
}

interface Tools<R, T> {
  add(record: R): T;
  change(thing: T, record: R, before: R): void;
  remove(thing: T): void;
}

/** Brings what stands on a map in line with a list of records. */
export function follow<R extends { id: MapId }, T>(
  shown: Map<MapId, { record: R; thing: T }>,
  records: R[],
  { add, change, remove }: Tools<R, T>,
): void {
  const wanted = new Set(records.map(({ id }) => id));
  for (const [id, { thing }] of shown) {
    if (wanted.has(id)) continue;
    remove(thing);
    shown.delete(id);
  }
  for (const record of records) {
    const known = shown.get(record.id);
    if (!known) shown.set(record.id, { record, thing: add(record) });
    else if (known.record !== record) {
      change(known.thing, record, known.record);
      known.record = record;
    }
  }
}

const walk = 800;
/** Markers that move farther than this, in degrees, jump. */
const jump = 0.03;

/** Moves a marker step by step. Call the returned function to stop it. */
export function glide(from: MapPoint, to: MapPoint, put: (point: MapPoint) => void): () => void {
  const lat = to.lat - from.lat;
  const lng = to.lng - from.lng;
  const calm = globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches;
  if (calm || Math.abs(lat) + Math.abs(lng) > jump || (!lat && !lng)) {
    put(to);
    return () => {};
  }
  const start = performance.now();
  const step = () => {
    const share = Math.min((performance.now() - start) / walk, 1);
    put({ lat: from.lat + lat * share, lng: from.lng + lng * share });
    if (share < 1) frame = requestAnimationFrame(step);
  };
  let frame = requestAnimationFrame(step);
  return () => cancelAnimationFrame(frame);
}

/** The text of an info window as an element. */
export function infoElement(lines: InfoLine[]): HTMLElement {
  const box = document.createElement('div');
  for (const line of lines) {
    const row = document.createElement(typeof line === 'string' ? 'div' : 'strong');
    row.textContent = typeof line === 'string' ? line : line.strong;
    box.append(row);
  }
  return box;
}

export const plainInfo = (lines: InfoLine[] = []): string =>
  lines.map((line) => (typeof line === 'string' ? line : line.strong)).join('\n');
