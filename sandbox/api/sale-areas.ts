import { isManager } from '../city/product-view';
import type { Point, SaleArea, Shop } from '../city/records';
import { agencyAreas, areaTemplates, fees, feesIn, newSaleArea } from '../city/sale-areas';
import { list, word } from '../city/save';
import { said } from '../city/words';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { runsShop } from './rights';
import { ownShop } from './shops';

/** What an agency asks in its areas. */
function agencyArea(context: RequestContext, { agency_id, ...area }: (typeof agencyAreas)[number]) {
  const agency = context.city.agencies.get(agency_id)!;
  return {
    ...area,
    agency: { name: said(agency, 'name', context.locale) },
    is_door_to_door: true,
    ship_price: agency.base_ship_price,
    add_delivery_distance: agency.add_delivery_distance,
    each_distance: agency.each_distance,
    each_distance_price: agency.each_distance_price,
    min_ship_price: 0,
    max_ship_price: 0,
  };
}

const usable = (context: RequestContext, shop: Shop) =>
  agencyAreas.filter(({ agency_id }) => context.city.agencies.get(agency_id)?.city === shop.city);

const amounts = [...fees, 'no_door_price', 'shop_area_option_id', 'agency_area_id'] as const;

function amount(value: unknown): number | null {
  const text = word(value).trim();
  if (text && !Number.isFinite(Number(text))) throw refuse(422, invalid);
  return text ? Number(text) : null;
}

function moment(value: unknown): string | null {
  const text = word(value);
  if (text && Number.isNaN(Date.parse(text))) throw refuse(422, invalid);
  return text ? new Date(text).toISOString() : null;
}

const border = (value: unknown): Point[] =>
  list(value).map(({ lat, lng }) => {
    const point = { lat: Number(lat), lng: Number(lng) };
    if (!Number.isFinite(point.lat + point.lng)) throw refuse(422, invalid);
    return point;
  });

/**
 * The area as it will be. Fees that aren't sent stay, as 0 is none and null what the shop asks elsewhere. An agency's
 * borders and prices are the agency's, whatever the request says.
 */
function asked(context: RequestContext, shop: Shop, before: SaleArea): SaleArea {
  const { body } = context;
  const area: SaleArea = {
    ...before,
    ...Object.fromEntries(amounts.filter((name) => name in body).map((name) => [name, amount(body[name])])),
    name: word(body['name']).trim().slice(0, 50),
    short_address: word(body['short_address']),
    delivery_type: word(body['delivery_type']),
    path_array: border(body['path_array']),
    is_display: body['is_display'] === true,
    is_door_to_door: body['is_door_to_door'] === true,
  };
  if (area.delivery_type === 'agency') {
    const source = usable(context, shop).find(({ id }) => id === area.agency_area_id);
    if (!source) throw refuse(422, invalid);
    const { id: _, name: __, agency: ___, ...terms } = agencyArea(context, source);
    Object.assign(area, terms);
  }
  if (!area.name || !['app', 'etc', 'agency'].includes(area.delivery_type) || (area.path_array?.length ?? 0) < 3) {
    throw refuse(422, invalid);
  }
  if (isManager(context.user)) {
    area.is_approve = body['is_approve'] === true;
    area.sales_time_start = moment(body['sales_time_start']);
    area.sales_time_end = moment(body['sales_time_end']);
    return area;
  }
  // The operator has to approve other borders, and fees that are agreed in the room from now on.
  const isElsewhere = JSON.stringify(area.path_array) !== JSON.stringify(before.path_array);
  const isAgreed = area.delivery_type === 'etc' && before.delivery_type !== 'etc';
  return { ...area, is_approve: before.is_approve && !isElsewhere && !isAgreed };
}

function ownArea(context: RequestContext): { shop: Shop; area: SaleArea } {
  const user = signedIn(context);
  for (const shop of context.city.shops.all()) {
    const area = shop.sale_areas.find(({ id }) => String(id) === context.params['id']);
    if (!area) continue;
    if (!runsShop(shop, user)) throw refuse(403, 'This action is unauthorized.');
    return { shop, area };
  }
  throw refuse(404, 'Not found.');
}

/** Where shops deliver. The operator draws the areas; shops take them and say on which terms. */
export const saleAreas = routes({
  'GET /shop-area-options': (context) => {
    const shop = ownShop({ ...context, params: { id: context.query['shop_id'] } });
    return areaTemplates
      .filter(({ country_code }) => country_code === shop.country)
      .map(({ path_array, ...template }) => ({
        ...template,
        items: [{ path_array }],
      }));
  },

  'GET /agency-areas/shops/:id': (context) => {
    const shop = ownShop(context);
    return { agency_areas: usable(context, shop).map((area) => agencyArea(context, area)) };
  },

  'GET /shop-areas/shops/:id': (context) => {
    const shop = ownShop(context);
    return shop.sale_areas.map((area) => ({ ...area, ...feesIn(shop, area) }));
  },

  'POST /shop-areas': (context) => {
    const shop = ownShop({ ...context, params: { id: word(context.body['shop_id']) } });
    const { lat, lng } = shop;
    const area = asked(context, shop, { ...newSaleArea, id: context.city.nextId(), shop_id: shop.id, lat, lng });
    context.city.shops.change(shop, { sale_areas: [...shop.sale_areas, area] });
    return area;
  },

  'PUT /shop-areas/:id': (context) => {
    const { shop, area } = ownArea(context);
    const changed = asked(context, shop, area);
    context.city.shops.change(shop, { sale_areas: shop.sale_areas.map((one) => (one === area ? changed : one)) });
    return changed;
  },

  'DELETE /shop-areas/:id': (context) => {
    const { shop, area } = ownArea(context);
    if (area.is_default) throw refuse(422, invalid);
    context.city.shops.change(shop, { sale_areas: shop.sale_areas.filter((one) => one !== area) });
    return {};
  },
});
