import { servedCity } from '../city/areas';
import type { Area } from '../city/records';
import { word } from '../city/save';
import { plain } from '../city/streets';
import { invalid, refuse, routes, type Ask } from './context';

function view(area: Area, { locale }: Ask) {
  const said = (text: string) => (locale === 'vi' ? text : plain(text));
  return {
    id: area.id,
    code: area.code,
    name: area.name,
    parent_id: area.parent_id,
    timezone: area.timezone,
    calling_code: area.calling_code,
    currency: area.currency,
    default_lat: area.lat,
    default_lng: area.lng,
    default_address: said(area.address),
    default_short_address: said(area.short_address),
  };
}

const level = (ask: Ask, depth: number, parent?: string) =>
  ask.city.areas
    .all()
    .filter((area) => area.depth === depth && (!parent || String(area.parent_id) === parent))
    .map((area) => view(area, ask));

export const areas = routes({
  'GET /service-areas-public': (ask) =>
    level(ask, 0)
      .map((country) => ({ name: country.name, children: level(ask, 1, String(country.id)) }))
      .filter(({ children }) => children.length),

  'GET /service-areas-info': (ask) => ({ countries: level(ask, 0), cities: level(ask, 1), streets: level(ask, 2) }),

  'GET /service-areas-parent': (ask) => level(ask, Number(ask.query['depth'] ?? 0), ask.query['parent_id']),

  'GET /check-service-area/:lat/:lng': ({ city, params }) => ({
    service_able: !!servedCity(city, { lat: Number(params['lat']), lng: Number(params['lng']) }),
  }),

  /** Nothing where nobody delivers. */
  'GET /service-areas-location': ({ city, query }) => {
    const area = servedCity(city, { lat: Number(query['lat'] || NaN), lng: Number(query['lng'] || NaN) });
    if (!area) return {};
    const { timezone, calling_code, currency } = area;
    return { city: area.code, country: city.areas.get(area.parent_id)?.code, timezone, calling_code, currency };
  },

  'POST /service-area-demands': ({ body }) => {
    const message = word(body['message']);
    if (!message || message.length > 191) throw refuse(422, invalid);
    return {};
  },
});
