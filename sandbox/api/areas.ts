import { servedCity } from '../city/areas';
import type { Area } from '../city/records';
import { word } from '../city/save';
import { plain } from '../city/words';
import { invalid, refuse, routes, type RequestContext } from './context';

function view(area: Area, { locale }: RequestContext) {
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

const level = (context: RequestContext, depth: number, parent?: string) =>
  context.city.areas
    .all()
    .filter((area) => area.depth === depth && (!parent || String(area.parent_id) === parent))
    .map((area) => view(area, context));

export const areas = routes({
  'GET /service-areas-public': (context) =>
    level(context, 0)
      .map((country) => ({ name: country.name, children: level(context, 1, String(country.id)) }))
      .filter(({ children }) => children.length),

  'GET /service-areas-info': (context) => ({
    countries: level(context, 0),
    cities: level(context, 1),
    streets: level(context, 2),
  }),

  'GET /service-areas-parent': (context) =>
    level(context, Number(context.query['depth'] ?? 0), context.query['parent_id']),

  'GET /check-service-area/:lat/:lng': ({ city, params }) => ({
    service_able: !!servedCity(city, { lat: Number(params['lat']), lng: Number(params['lng']) }),
  }),

  /** Empty where nobody delivers. */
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
