import type { Point } from './records';
import { landmarks, streets } from './streets';

const tile = 256;

/** Where a point lies on the world at a zoom level, in pixels, as web maps project it. */
function project({ lat, lng }: Point, zoom: number): [x: number, y: number] {
  const scale = tile * 2 ** zoom;
  const sine = Math.sin((Math.min(Math.max(lat, -85), 85) * Math.PI) / 180);
  return [((lng + 180) / 360) * scale, (0.5 - Math.log((1 + sine) / (1 - sine)) / (4 * Math.PI)) * scale];
}

const at = (text: string): Point[] =>
  text.split(',').map((pair) => {
    const [lat = 0, lng = 0] = pair.trim().split(' ').map(Number);
    return { lat, lng };
  });

const rivers = [
  at(
    '16.1060 108.2180, 16.0960 108.2220, 16.0840 108.2245, 16.0722 108.2270, 16.0612 108.2264, 16.0500 108.2280, 16.0330 108.2330, 16.0100 108.2370, 15.9900 108.2320',
  ),
  at('15.8760 108.2900, 15.8748 108.3200, 15.8742 108.3340, 15.8790 108.3600, 15.8780 108.3950'),
];
const coast = at(
  '15.8800 108.3950, 15.9300 108.3150, 15.9700 108.2850, 16.0000 108.2640, 16.0200 108.2572, 16.0360 108.2524, 16.0500 108.2488, 16.0600 108.2470, 16.0702 108.2462, 16.0800 108.2478, 16.0920 108.2518, 16.1000 108.2592, 16.1060 108.2700, 16.1000 108.2900, 16.1200 108.3200',
);
const parks = [
  at('16.0480 108.2190, 16.0480 108.2215, 16.0450 108.2215, 16.0450 108.2190'),
  at('16.0712 108.2440, 16.0712 108.2454, 16.0692 108.2454, 16.0692 108.2440'),
];

const bridges = [
  '16.0610 108.2238, 16.0614 108.2290',
  '16.0720 108.2248, 16.0724 108.2292',
  '16.0500 108.2228, 16.0538 108.2340',
  '16.0330 108.2240, 16.0345 108.2385',
].map(at);

/** Lanes without a name between the streets, so that the quarters aren't bare. */
function lanes({ lat, lng, zoom, width }: View): Point[][] {
  if (zoom < 14) return [];
  const step = 0.0012;
  const reach = (width / (tile * 2 ** zoom)) * 360;
  const count = Math.ceil(reach / step / 2) + 1;
  const [row, column] = [Math.round(lat / step) * step, Math.round(lng / step) * step];
  const offsets = Array.from({ length: 2 * count + 1 }, (_, i) => (i - count) * step);
  return offsets.flatMap((off) => [
    [
      { lat: row + off, lng: lng - reach },
      { lat: row + off, lng: lng + reach },
    ],
    [
      { lat: lat - reach, lng: column + off * 1.5 + reach * 0.08 },
      { lat: lat + reach, lng: column + off * 1.5 - reach * 0.08 },
    ],
  ]);
}

export interface View extends Point {
  zoom: number;
  width: number;
  height: number;
}

/** A street map around a point, with a pin on it. */
export function drawMap(view: View): string {
  const { lat, lng, zoom, width, height } = view;
  const [centerX, centerY] = project({ lat, lng }, zoom);
  const spot = (point: Point): string => {
    const [x, y] = project(point, zoom);
    return `${(x - centerX + width / 2).toFixed(1)} ${(y - centerY + height / 2).toFixed(1)}`;
  };
  const way = (points: Point[]) => `M${points.map(spot).join('L')}`;
  // Streets keep about their real breadth from close by and stay visible from afar.
  const breadth = Math.max(1.5, 2 ** (zoom - 15) * 3);
  const sea = way([...coast, { lat: 16.3, lng: 108.6 }, { lat: 15.7, lng: 108.7 }]) + 'Z';
  const roads = [3, 2, 1].flatMap((size) => streets.filter((street) => street.width === size)).reverse();
  const stroke = (color: string, wider: number) =>
    [...roads, ...bridges.map((line) => ({ line, width: 3 }))]
      .map((road) => {
        const line = `stroke="${color}" stroke-width="${(breadth * (0.7 + road.width * 0.5) + wider).toFixed(1)}"`;
        return `<path d="${way(road.line)}" ${line}/>`;
      })
      .join('');
  const inView = (point: Point) => {
    const [x = 0, y = 0] = spot(point).split(' ').map(Number);
    return x > 12 && x < width - 12 && y > 12 && y < height - 12;
  };
  const font = `font-family="system-ui,Roboto,'Noto Sans',sans-serif" font-size="11"`;
  const halo = 'stroke="#fff" stroke-width="3" paint-order="stroke" stroke-linejoin="round"';
  const names =
    zoom < 15
      ? ''
      : streets
          .map((street, i) => {
            const [from, to] = street.line;
            if (!from || !to || !inView({ lat: (from.lat + to.lat) / 2, lng: (from.lng + to.lng) / 2 })) return '';
            const flat = Math.abs(to.lat - from.lat) < Math.abs(to.lng - from.lng);
            const course = way(flat === from.lng < to.lng ? [from, to] : [to, from]);
            return (
              `<path id="s${i}" d="${course}" fill="none"/><text ${font} fill="#716760" ${halo} text-anchor="middle" dy="4">` +
              `<textPath href="#s${i}" startOffset="50%">${street.name}</textPath></text>`
            );
          })
          .join('');
  const taken: [x: number, y: number][] = [[width / 2, height / 2 - 20]];
  const places = landmarks
    .filter((place) => zoom >= 14 && inView(place))
    .map((place) => {
      const [x = 0, y = 0] = spot(place).split(' ').map(Number);
      if (taken.some(([left, top]) => Math.abs(left - x) < 110 && Math.abs(top - y) < 34)) return '';
      taken.push([x, y]);
      return (
        `<circle cx="${x}" cy="${y}" r="4" fill="#2563C9" stroke="#fff" stroke-width="1.5"/>` +
        `<text x="${x}" y="${y - 9}" ${font} font-weight="600" fill="#2563C9" ${halo} text-anchor="middle">${place.name}</text>`
      );
    })
    .join('');
  const pin = `translate(${width / 2} ${height / 2})`;
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">` +
    `<rect width="${width}" height="${height}" fill="#F3EFEA"/>` +
    `<g fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="${(breadth * 0.5).toFixed(1)}">` +
    `${lanes(view)
      .map((lane) => `<path d="${way(lane)}"/>`)
      .join('')}</g>` +
    parks.map((park) => `<path d="${way(park)}Z" fill="#D5EBD8"/>`).join('') +
    `<path d="${sea}" fill="#BFE0EE"/>` +
    `<path d="${way(coast)}" fill="none" stroke="#F7E6BE" stroke-width="${(breadth * 4).toFixed(1)}" stroke-linejoin="round"/>` +
    rivers
      .map(
        (river) =>
          `<path d="${way(river)}" fill="none" stroke="#BFE0EE" stroke-width="${(breadth * 14).toFixed(1)}" stroke-linejoin="round"/>`,
      )
      .join('') +
    `<g fill="none" stroke-linecap="round" stroke-linejoin="round">${stroke('#E2DAD2', 1.5)}${stroke('#fff', 0)}</g>` +
    names +
    places +
    `<g transform="${pin}"><ellipse rx="7" ry="3" fill="#211B18" opacity=".25"/>` +
    `<path d="M0 0C-3-9-14-15-14-26a14 14 0 1 1 28 0C14-15 3-9 0 0Z" fill="#C93817" stroke="#fff" stroke-width="2"/>` +
    `<circle cy="-26" r="5" fill="#fff"/></g></svg>`
  );
}
