import type { Locale } from '../../src/app/core/records/common';
import type { Point } from '../city/records';
import { landmarks, nearestStreet, streets, type Street } from '../city/streets';
import { airfield, bridges, coast, farSea, greens, quarters, rivers, runways, towns } from './world';

const world = 256;

type Spot = [x: number, y: number];

/** Where a point lies on the world at a zoom level, in pixels, as web maps project it. */
function project({ lat, lng }: Point, zoom: number): Spot {
  const scale = world * 2 ** zoom;
  const sine = Math.sin((Math.min(Math.max(lat, -85), 85) * Math.PI) / 180);
  return [((lng + 180) / 360) * scale, (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * scale];
}

/** A piece of the world as it is drawn at a zoom level, in its pixels. */
interface Frame {
  zoom: number;
  left: number;
  top: number;
  width: number;
  height: number;
}

const isNear = ({ left, top, width, height }: Frame, [x, y]: Spot, reach: number) =>
  x > left - reach && x < left + width + reach && y > top - reach && y < top + height + reach;

/** Streets keep about their real breadth from close by and stay visible from afar. */
const breadth = (zoom: number) => Math.max(1.2, 2 ** (zoom - 15) * 3);

const round = (value: number) => Math.round(value * 10) / 10;

interface Label {
  spot: Spot;
  angle: number;
  text: string;
  kind: 'street' | 'place' | 'town';
  width: number;
}

const sizes = { street: 11, place: 12, town: 14 };

/** Room that a label needs; letters of the east are as wide as high. */
const widthOf = (text: string, size: number) =>
  [...text].reduce((sum, letter) => sum + size * (letter > '\u2e7f' ? 1 : 0.56), 0);

/** A street bears its name where a straight part is long enough, on long streets again and again. */
function namesOf(street: Street, zoom: number): Label[] {
  const width = widthOf(street.name, sizes.street);
  const line = street.line.map((point) => project(point, zoom));
  return line.slice(1).flatMap((to, i) => {
    const from = line[i];
    const [dx, dy] = [to[0] - from[0], to[1] - from[1]];
    const length = Math.hypot(dx, dy);
    const count = Math.floor(length / Math.max(width + 40, 260)) || (length > width + 12 ? 1 : 0);
    const angle = (Math.atan(dy / (dx || 1e-9)) * 180) / Math.PI;
    return Array.from({ length: count }, (_, j): Label => {
      const share = (j + 0.5) / count;
      return { spot: [from[0] + dx * share, from[1] + dy * share], angle, text: street.name, kind: 'street', width };
    });
  });
}

/** The points along a label that no other may come close to. */
function trace({ spot: [x, y], angle, width, kind }: Label): Spot[] {
  const turn = (angle * Math.PI) / 180;
  const steps = Math.ceil(width / 14);
  const low = kind === 'place' ? y - 5 : y;
  return Array.from({ length: steps + 1 }, (_, i) => {
    const off = (i / steps - 0.5) * width;
    return [x + Math.cos(turn) * off, low + Math.sin(turn) * off];
  });
}

const placed = new Map<string, Label[]>();

/** Chosen once for the whole map, so that a name is never cut where two tiles meet. */
function labels(zoom: number, locale: Locale): Label[] {
  const key = `${zoom} ${locale}`;
  const known = placed.get(key);
  if (known) return known;
  const local = (one: { name: string; english: string; korean: string }) =>
    locale === 'vi' ? one.name : locale === 'ko' ? one.korean : one.english;
  const sign = (one: Parameters<typeof local>[0] & Point, kind: 'place' | 'town'): Label => {
    const text = local(one);
    return { spot: project(one, zoom), angle: 0, text, kind, width: widthOf(text, sizes[kind]) };
  };
  const wanted = [
    ...(zoom < 14 ? towns.map((town) => sign(town, 'town')) : []),
    ...(zoom >= 14 ? landmarks.map((place) => sign(place, 'place')) : []),
    ...(zoom >= 14
      ? [3, 2, 1].flatMap((size) =>
          streets.filter(({ width }) => width === size && zoom + size > 15).flatMap((street) => namesOf(street, zoom)),
        )
      : []),
  ];
  const taken: Spot[] = [];
  const kept = wanted.filter((label) => {
    const way = trace(label);
    if (way.some(([x, y]) => taken.some(([left, top]) => Math.abs(left - x) < 16 && Math.abs(top - y) < 16))) {
      return false;
    }
    taken.push(...way);
    return true;
  });
  placed.set(key, kept);
  return kept;
}

/** Lanes between the streets, where people live close together. */
function lanes(frame: Frame): [Point, Point][] {
  if (frame.zoom < 14) return [];
  const step = 0.0011;
  return quarters.flatMap(({ south, north, west, east, lean }) => {
    const rows = Array.from({ length: Math.floor((north - south) / step) }, (_, i): [Point, Point] => {
      const lat = south + i * step;
      return [
        { lat, lng: west },
        { lat: lat - (east - west) * lean, lng: east },
      ];
    });
    const columns = Array.from({ length: Math.floor((east - west) / step / 1.4) }, (_, i): [Point, Point] => {
      const lng = west + i * step * 1.4;
      return [
        { lat: south, lng },
        { lat: north, lng: lng + (north - south) * lean },
      ];
    });
    return [...rows, ...columns];
  });
}

/** The point of another street that lies just ahead of this one's end. The street is drawn up to there. */
function meeting([before, end]: [Point, Point], own: Street): Point[] {
  const { at, km } = nearestStreet(end, (street) => street !== own);
  const [x, y, toX, toY] = [end.lng - before.lng, end.lat - before.lat, at.lng - end.lng, at.lat - end.lat];
  const isAhead = x * toX + y * toY > 0.7 * Math.hypot(x, y) * Math.hypot(toX, toY);
  return isAhead && km < 0.13 ? [at] : [];
}

/** The small streets first: the wide ones are drawn over them. */
const joined = [...streets]
  .sort((a, b) => a.width - b.width)
  .map((street) => ({
    width: street.width,
    line: [
      ...meeting([street.line[1], street.line[0]], street),
      ...street.line,
      ...meeting([street.line.at(-2)!, street.line.at(-1)!], street),
    ],
  }));

function ground(frame: Frame): string {
  const { zoom, left, top, width, height } = frame;
  const spot = (point: Point): string => {
    const [x, y] = project(point, zoom);
    return `${round(x - left)} ${round(y - top)}`;
  };
  const way = (points: Point[]) => `M${points.map(spot).join('L')}`;
  const area = (points: Point[], color: string) => `<path d="${way(points)}Z" fill="${color}"/>`;
  const broad = breadth(zoom);
  const roads = joined.filter((street) => zoom + street.width > 13);
  const stroke = (color: string, wider: number) =>
    [...roads, ...(zoom > 11 ? bridges.map((line) => ({ line, width: 3 })) : [])]
      .map(({ line, width: size }) => {
        const pen = `stroke="${color}" stroke-width="${round(broad * (0.7 + size * 0.5) + wider)}"`;
        return `<path d="${way(line)}" ${pen}/>`;
      })
      .join('');
  return (
    `<rect width="${width}" height="${height}" fill="#F3EFEA"/>` +
    `<path d="${lanes(frame).map(way).join('')}" fill="none" stroke="#fff" stroke-opacity="${zoom > 14 ? 0.75 : 0.5}" stroke-width="${round(broad * 0.6)}"/>` +
    (zoom > 11
      ? area(airfield, '#E9E4EC') +
        `<path d="${runways.map(way).join('')}" fill="none" stroke="#D6CFDB" stroke-width="${round(broad * 3)}"/>`
      : '') +
    greens.map((green) => area(green, '#D5EBD8')).join('') +
    area([...coast, ...farSea], '#BFE0EE') +
    `<g fill="none" stroke-linejoin="round">` +
    (zoom > 12 ? `<path d="${way(coast)}" stroke="#F7E6BE" stroke-width="${round(broad * 4)}"/>` : '') +
    `<path d="${rivers.map(way).join('')}" stroke="#BFE0EE" stroke-width="${round(Math.max(2 ** (zoom - 15) * 42, 1.5))}"/></g>` +
    `<g fill="none" stroke-linecap="round" stroke-linejoin="round">${stroke('#E2DAD2', 1.5)}${stroke('#fff', 0)}</g>`
  );
}

function writing(frame: Frame, locale: Locale): string {
  const halo = 'stroke="#fff" stroke-width="3" paint-order="stroke" stroke-linejoin="round"';
  const written = labels(frame.zoom, locale)
    .filter((label) => isNear(frame, label.spot, label.width / 2 + 20))
    .map(({ spot, angle, text, kind }) => {
      const [x, y] = [round(spot[0] - frame.left), round(spot[1] - frame.top)];
      if (kind === 'street') {
        return `<text transform="translate(${x} ${y}) rotate(${round(angle)})" font-size="${sizes.street}" fill="#716760" dy="4">${text}</text>`;
      }
      const bold = `font-weight="600" font-size="${sizes[kind]}"`;
      if (kind === 'town') return `<text x="${x}" y="${y}" ${bold} fill="#211B18">${text}</text>`;
      return (
        `<circle cx="${x}" cy="${y}" r="4" fill="#2563C9" stroke="#fff" stroke-width="1.5"/>` +
        `<text x="${x}" y="${y - 9}" ${bold} fill="#2563C9">${text}</text>`
      );
    });
  return `<g font-family="Roboto,'Noto Sans','Noto Sans CJK KR',sans-serif" text-anchor="middle" ${halo}>${written.join('')}</g>`;
}

function drawing(frame: Frame, locale: Locale, over = ''): string {
  const { width, height } = frame;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width * 2}" height="${height * 2}">` +
    `${ground(frame)}${writing(frame, locale)}${over}</svg>`
  );
}

export interface View extends Point {
  zoom: number;
  width: number;
  height: number;
}

/** A street map around a point, with a pin on it, at twice its size for sharp screens. */
export function drawMap({ lat, lng, zoom, width, height }: View, locale: Locale): string {
  const [x, y] = project({ lat, lng }, zoom);
  const pin =
    `<g transform="translate(${width / 2} ${height / 2})"><ellipse rx="7" ry="3" fill="#211B18" opacity=".25"/>` +
    `<path d="M0 0C-3-9-14-15-14-26a14 14 0 1 1 28 0C14-15 3-9 0 0Z" fill="#C93817" stroke="#fff" stroke-width="2"/>` +
    `<circle cy="-26" r="5" fill="#fff"/></g>`;
  return drawing({ zoom, left: x - width / 2, top: y - height / 2, width, height }, locale, pin);
}

const tile = 512;

/** One square of the map; as large as four of the usual ones, so its numbers are those of a zoom level lower. */
export const drawTile = (z: number, x: number, y: number, locale: Locale): string =>
  drawing({ zoom: z + 1, left: x * tile, top: y * tile, width: tile, height: tile }, locale);
