import { randomBytes } from 'node:crypto';

import type { CourierStop } from '../../src/app/core/records/courier';
import { distance } from '../city/delivery';
import type { Point } from '../city/records';
import { list, record, word } from '../city/save';
import { said } from '../city/words';
import type { PlacedOrder, Ride } from './tables';
import { invalid, refuse, routes, type RequestContext } from './context';
import { hasEnded } from './orders';
import { changeRide, extras, kmBetween, placeOf, prices, rideNow, rideRecord } from './rides';
import { theirOrder } from './rights';
import { say } from './texts';

const minute = 60_000;
const farthest = 40;

const reasons = ['DRIVER_LATE', 'DRIVER_ASKED_CHANGE', 'DRIVER_UNRESPONSIVE', 'DRIVER_RUDE'];

const shopsOrder = (context: RequestContext, id: string | number): PlacedOrder =>
  theirOrder({ ...context, params: { id: String(id) } }, ['shop']);

/** The ride in the path, as long as it can be changed like this. */
function theirRide(context: RequestContext, canChange: (ride: Ride) => boolean): Ride {
  const ride = context.tables.rides.get(context.params['id']);
  if (!ride) throw refuse(404, 'Not found.');
  shopsOrder(context, ride.order_id);
  if (ride.is_over || !canChange(ride)) throw refuse(422, '변경할 수 없는 주문상태입니다');
  return ride;
}

const minutesWithDriver = ({ now }: RequestContext, ride: Ride) =>
  (now.getTime() - (ride.driver_assigned_at_timestamp ?? 0)) / minute;

const international = (callingCode: string, number: string) =>
  `+${callingCode}${number.replace(/\D/g, '').replace(/^0/, '')}`;

/**
 * Where the courier brings the order: to the place that the shop names, or else to the customer. Null keeps the place
 * of the last offer.
 */
function destination(
  { body, tables }: RequestContext,
  { id, ship }: PlacedOrder,
): (Point & { address: string }) | undefined {
  const other = record(body['change_order_ship']);
  if (body['change_order_ship'] === null) {
    const last = [...tables.quotes.values()].filter(({ order_id }) => order_id === id).at(-1);
    if (last) return last.to;
  }
  const { lat, lng, address, address_detail } = other['lat'] ? other : ship;
  if (!Number(lat) || !Number(lng)) return undefined;
  const full = [word(address_detail), word(address)].filter(Boolean).join(', ');
  return { lat: Number(lat), lng: Number(lng), address: full };
}

const changed = (context: RequestContext, ride: Ride, fields: Partial<Ride>) => ({
  progress_lalamove_api_order: rideRecord(changeRide(context, ride, fields)),
});

export const lalamoveApiOrders = routes({
  'POST /lalamove-api-orders/order-quotation/create': (context) => {
    const { body, tables, city, locale, now } = context;
    const order = shopsOrder(context, word(body['order_id']));
    const running = rideNow(tables, order.id);
    if (running) return { progress_lalamove_api_order: rideRecord(running) };

    const shop = city.shops.get(order.shop_id)!;
    const to = destination(context, order);
    // The room only wants a price, and shows a refusal as one line.
    const isPage = 'service_type' in body;
    const refused = (error_id: string, message: string, sub_message = '') => ({
      error_id,
      error_message: isPage ? { message, sub_message } : message,
    });
    if (hasEnded(order)) return refused('ERR_ORDER_ENDED', say('courierClosed', locale));
    if (!to || distance(shop, to) > farthest)
      return refused(
        'ERR_OUT_OF_SERVICE_AREA',
        say('courierTooFar', locale),
        say('courierTooFarHint', locale, farthest),
      );

    const asked = Array.isArray(body['special_requests']) ? body['special_requests'].map(word) : [];
    const special_requests = extras.map(({ value }) => value).filter((value) => asked.includes(value));
    const km = kmBetween(shop, to);
    const quotationId = randomBytes(8).toString('hex');
    const expires_timestamp = now.getTime() + 5 * minute;
    tables.quotes.set(quotationId, { order_id: order.id, to, special_requests, expires_timestamp });
    const { ship } = order;
    return {
      form: {
        quotationId,
        sender: {
          stopId: '1',
          name: said(shop, 'name', locale),
          phone: international(shop.calling_code, shop.telephone),
        },
        recipients: [
          {
            stopId: '2',
            name: ship.buyer_name,
            phone: international(ship.calling_code, ship.telephone),
            remarks: order.comment,
          },
        ],
        isPODEnabled: true,
        isRecipientSMSEnabled: true,
        partner: 'Tovelo',
        metadata: { order_id: order.id },
      },
      quotation: {
        delivery_price: prices(km, special_requests).total_price,
        currency: order.currency,
        service_type: 'MOTORCYCLE',
        distance: Math.round(km * 1000),
        expires_timestamp,
        warring_message: km > 10 ? '거리가 멀어 드라이버를 찾는 데 시간이 걸릴 수 있습니다' : null,
        special_requests,
      },
      sender_stop: { stopId: '1', address: shop.address, lat: shop.lat, lng: shop.lng },
      recipient_stops: [{ stopId: '2', ...to }],
      special_request_options: extras.map(({ value, label, desc }) => ({
        value,
        label,
        desc,
        selected: special_requests.includes(value),
        disabled: value === 'ROUND_TRIP' && km > 10,
        is_display: true,
      })),
    };
  },

  'POST /lalamove-api-orders': (context) => {
    const { body, tables, city, now } = context;
    const order = shopsOrder(context, word(body['order_id']));
    const running = rideNow(tables, order.id);
    if (running) return { progress_lalamove_api_order: rideRecord(running) };
    if (hasEnded(order)) throw refuse(422, '변경할 수 없는 주문상태입니다');

    const form = record(body['lalamove_api_order_form']);
    const quote = tables.quotes.get(word(form['quotationId']));
    const [sender, recipient] = [record(form['sender']), list(form['recipients'])[0] ?? {}];
    const words = (contact: Record<string, unknown>) => ['name', 'phone'].map((name) => word(contact[name]).trim());
    const needed = [...words(sender), ...words(recipient), word(recipient['remarks']).trim()];
    if (quote?.order_id !== order.id || needed.some((text) => !text)) throw refuse(422, invalid);
    if (quote.expires_timestamp < now.getTime()) throw refuse(422, '견적시간이 만료되었습니다');
    const shop = city.shops.get(order.shop_id)!;
    const stop = (contact: Record<string, unknown>, { lat, lng }: Point, address: string): CourierStop => {
      const [name, phone] = words(contact);
      return { name, phone, send_phone: phone, address, lat, lng };
    };
    const key = randomBytes(8).toString('hex');
    const ride = tables.rides.add({
      order_id: order.id,
      lalamove_order_id: String(190_000_000_000 + (Math.floor(now.getTime() / 100) % 1_000_000_000)),
      key,
      share_link: `/sandbox/courier/${key}`,
      lalamove_status: 'ASSIGNING_DRIVER',
      currency: order.currency,
      special_requests: quote.special_requests,
      priority_fee: 0,
      stops: [
        { ...stop(sender, shop, shop.address), send_lat: String(shop.lat), send_lng: String(shop.lng) },
        {
          ...stop(recipient, quote.to, quote.to.address),
          remarks: word(recipient['remarks']),
          lalamove_pod_status: 'PENDING',
        },
      ],
      driver: null,
      driver_assigned_at_timestamp: null,
      driver_change_count: 0,
      order_change_count: 0,
      since: now.getTime(),
      way: [],
      is_over: false,
    });
    tables.quotes.delete(word(form['quotationId']));
    return changed(context, ride, {});
  },

  'PUT /lalamove-api-orders/:id': (context) => {
    const ride = theirRide(
      context,
      ({ lalamove_status, order_change_count }) => lalamove_status === 'ON_GOING' && !order_change_count,
    );
    const [, stop] = list(context.body['stop_forms']);
    const to = placeOf(record(stop?.['coordinates']));
    const [from, before] = ride.stops;
    if (!stop || !to.lat || !to.lng || !word(stop['remarks']).trim()) throw refuse(422, invalid);
    if (distance(placeOf(from), to) > farthest) throw refuse(422, say('courierTooFar', context.locale));
    const after = { ...before, ...to, address: word(stop['address']), remarks: word(stop['remarks']) };
    return changed(context, ride, { stops: [from, after], order_change_count: 1 });
  },

  'DELETE /lalamove-api-orders/:id': (context) => {
    const ride = theirRide(
      context,
      (one) =>
        one.lalamove_status === 'ASSIGNING_DRIVER' ||
        (one.lalamove_status === 'ON_GOING' && minutesWithDriver(context, one) < 5),
    );
    changeRide(context, ride, { lalamove_status: 'CANCELED', is_over: true });
    return {};
  },

  'POST /lalamove-api-orders/:id/priority-fee': (context) => {
    const ride = theirRide(context, ({ lalamove_status }) => lalamove_status === 'ASSIGNING_DRIVER');
    const priority_fee = Number(word(record(context.body['add_priority_fee_form'])['priorityFee']) || NaN);
    if (!(priority_fee > ride.priority_fee) || priority_fee > 1_000_000) throw refuse(422, invalid);
    return changed(context, ride, { priority_fee });
  },

  'PUT /lalamove-api-orders/:id/change-driver': (context) => {
    const ride = theirRide(
      context,
      (one) => one.lalamove_status === 'ON_GOING' && !one.driver_change_count && minutesWithDriver(context, one) >= 15,
    );
    if (!reasons.includes(word(record(context.body['change_driver_form'])['reason']))) throw refuse(422, invalid);
    return changed(context, ride, {
      lalamove_status: 'ASSIGNING_DRIVER',
      driver: null,
      driver_assigned_at_timestamp: null,
      driver_change_count: 1,
      since: context.now.getTime(),
    });
  },
});
