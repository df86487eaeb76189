import sharp from 'sharp';

import type { Locale } from '../../src/app/core/records/common';
import { distance } from '../city/delivery';
import type { Point } from '../city/records';
import { fullAddress, house, landmarks, nearestHouse, plain, streets, type Street } from '../city/streets';
import { drawMap, drawTile } from '../map/draw';
import { locales } from '../city/words';
import { refuse, routes, type Ask } from './context';

interface Place extends Point {
  id: string;
  description: string;
  main_text: string;
}

function place(ask: Ask, id: string, description: string, main: string, { lat, lng }: Point): Place {
  const said = (text: string) => (ask.locale === 'vi' ? text : plain(text));
  return { id, description: said(description), main_text: said(main), lat, lng };
}

function atHouse(ask: Ask, street: Street, number: number): Place {
  const id = `${streets.indexOf(street)}-${number}`;
  return place(ask, id, fullAddress(street, number), `${number} ${street.name}`, house(street, number));
}

/** Streets (with or without a house number) and well-known places whose names hold every word, the nearest first. */
function search(ask: Ask, text: string, near: Point): Place[] {
  const [, number, rest = ''] = /^(\d+)?\s*(.*)$/.exec(plain(text).toLowerCase().trim()) ?? [];
  const words = rest.split(/[\s,]+/).filter(Boolean);
  if (!words.length) return [];
  const holds = (name: string) => words.every((word) => plain(name).toLowerCase().includes(word));
  const known = landmarks
    .filter(({ name, english, address }) => !number && holds(`${name} ${english} ${address}`))
    .map((one, i) => {
      const name = ask.locale === 'vi' ? one.name : one.english;
      return place(ask, `place-${i}`, `${name}, ${one.address}`, name, one);
    });
  const houses = streets
    .filter((street) => holds(`${street.name} ${street.quarter} Đà Nẵng`))
    .map((street) => atHouse(ask, street, Math.min(Number(number ?? 1) || 1, street.numbers)));
  return [...known, ...houses].sort((a, b) => distance(a, near) - distance(b, near)).slice(0, 10);
}

const numberIn = (text: string | undefined, low: number, high: number, otherwise: number): number => {
  const value = Number(text || NaN);
  return Number.isFinite(value) ? Math.min(Math.max(value, low), high) : otherwise;
};

const pointIn = ({ query, lat, lng }: Ask): Point => ({
  lat: numberIn(query['lat'], -85, 85, lat),
  lng: numberIn(query['lng'], -180, 180, lng),
});

/** Pictures are asked for by address alone, without the app's headers. */
const language = ({ query }: Ask): Locale => locales.find((locale) => locale === query['locale']) ?? 'en';

/** One set for all cities of a process: journeys start many. */
const painted = new Map<string, Promise<Buffer>>();

/** Photos of the drawings: a phone would parse each drawing on the thread that also moves the map. */
function paint({ request, reply }: Ask, draw: () => string): Promise<Buffer> {
  void reply.type('image/webp').header('cache-control', 'public, max-age=604800');
  const picture = painted.get(request.url) ?? sharp(Buffer.from(draw())).webp({ quality: 85 }).toBuffer();
  if (painted.size < 2000) painted.set(request.url, picture);
  return picture;
}

export const maps = routes({
  'GET /place/addresses': (ask) => search(ask, ask.query['search_text'] ?? '', pointIn(ask)),

  /** The address of a point: the nearest house, or the bare position away from every street. */
  'GET /place/reverse': (ask) => {
    const point = pointIn(ask);
    const { street, number, off } = nearestHouse(point);
    if (Math.sqrt(off) < 0.01) return { ...atHouse(ask, street, number), ...point };
    const text = `${point.lat.toFixed(5)}, ${point.lng.toFixed(5)}`;
    return place(ask, '', text, text, point);
  },

  'GET /static-map': (ask) => {
    const { query } = ask;
    const [width, height] = [numberIn(query['width'], 50, 1280, 400), numberIn(query['height'], 50, 1280, 240)];
    const view = { ...pointIn(ask), zoom: Math.round(numberIn(query['zoom'], 3, 19, 16)), width, height };
    return paint(ask, () => drawMap(view, language(ask)));
  },

  'GET /map-tiles/:z/:x/:y': (ask) => {
    const [z = 0, x = 0, y = 0] = ['z', 'x', 'y'].map((name) => Math.trunc(numberIn(ask.params[name], 0, 2 ** 19, 0)));
    if (z > 18 || x >= 2 ** z || y >= 2 ** z) throw refuse(404, 'Not found.');
    return paint(ask, () => drawTile(z, x, y, language(ask)));
  },
});
