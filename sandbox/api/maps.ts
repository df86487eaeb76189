import sharp from 'sharp';

import type { Locale } from '../../src/app/core/records/common';
import type { Point } from '../city/records';
import { drawMap, drawTile } from '../map/draw';
import { findPlaces, placeAt } from '../map/find';
import { locales } from '../city/words';
import { refuse, routes, type RequestContext } from './context';

const numberIn = (text: string | undefined, low: number, high: number, otherwise: number): number => {
  const value = Number(text || NaN);
  return Number.isFinite(value) ? Math.min(Math.max(value, low), high) : otherwise;
};

const pointIn = ({ query, lat, lng }: RequestContext): Point => ({
  lat: numberIn(query['lat'], -85, 85, lat),
  lng: numberIn(query['lng'], -180, 180, lng),
});

/** Pictures are asked for by address alone, without the app's headers. */
const language = ({ query }: RequestContext): Locale => locales.find((locale) => locale === query['locale']) ?? 'en';

/** One set for all cities of a process: journeys start many. */
const painted = new Map<string, Promise<Buffer>>();

/** As bitmaps: a phone would parse drawings on the thread that also moves the map. */
function paint({ request, reply }: RequestContext, draw: () => string): Promise<Buffer> {
  void reply.type('image/webp').header('cache-control', 'public, max-age=604800');
  const picture = painted.get(request.url) ?? sharp(Buffer.from(draw())).webp({ quality: 85 }).toBuffer();
  if (painted.size < 2000) painted.set(request.url, picture);
  return picture;
}

function missing(): never {
  throw refuse(404, 'Not found.');
}

export const maps = routes({
  'GET /place/addresses': (context) =>
    findPlaces(context.city, context.query['search_text'] ?? '', pointIn(context), context.locale),

  'GET /place/reverse': (context) => placeAt(pointIn(context), context.locale) ?? missing(),

  'GET /static-map': (context) => {
    const { query } = context;
    const [width, height] = [numberIn(query['width'], 50, 1280, 400), numberIn(query['height'], 50, 1280, 240)];
    const view = { ...pointIn(context), zoom: Math.round(numberIn(query['zoom'], 3, 19, 16)), width, height };
    return paint(context, () => drawMap(view, language(context)));
  },

  'GET /map-tiles/:z/:x/:y': (context) => {
    const [z = 0, x = 0, y = 0] = ['z', 'x', 'y'].map((name) =>
      Math.trunc(numberIn(context.params[name], 0, 2 ** 19, 0)),
    );
    if (z > 18 || x >= 2 ** z || y >= 2 ** z) missing();
    return paint(context, () => drawTile(z, x, y, language(context)));
  },
});
