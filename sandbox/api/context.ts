import type { FastifyReply, FastifyRequest } from 'fastify';

import type { Locale } from '../../src/app/core/records/common';
import type { City } from '../city/city';
import type { Person } from '../city/records';
import { locales } from '../city/words';
import type { Realtime } from '../realtime/realtime';
import type { Tables } from './tables';

/** What a handler knows of the one who asks. */
export interface RequestContext {
  city: City;
  tables: Tables;
  realtime: Realtime;
  user?: Person | undefined;
  /** The bearer token with which they came. */
  token: string;
  locale: Locale;
  timezone: string;
  /** The phone's push token; empty without one. */
  device: string;
  /** The delivery address; An Thuong until one is chosen. */
  lat: number;
  lng: number;
  now: Date;
  params: Record<string, string | undefined>;
  query: Record<string, string | undefined>;
  body: Record<string, unknown>;
  request: FastifyRequest;
  reply: FastifyReply;
}

export type Handler = (context: RequestContext) => unknown;

/** "GET /shops/:id" and who answers it. Fixed paths win over those with parameters, in whatever order they stand. */
export type Routes = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Handler>;

/**
 * One file per family of resources, named like its path:
 *
 *   export const notices = routes({
 *     'GET /notices/:id': ({ city, params }) => {
 *       const notice = city.notices.get(params['id']);
 *       if (!notice) throw refuse(404, 'Not found.');
 *       return notice;
 *     },
 *   });
 */
export const routes = (table: Routes): Routes => table;

/** A refused request: thrown anywhere below a handler, it reaches the caller as `{ message, code }`. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code?: string,
  ) {
    super(message);
  }
}

export const refuse = (status: number, message: string, code?: string): Refusal => new Refusal(status, message, code);

export const invalid = 'The given data was invalid.';

export function signedIn({ user }: RequestContext): Person {
  if (!user) throw refuse(401, '');
  return user;
}

/** The token with which a request comes. */
export const bearer = ({ headers }: FastifyRequest): string =>
  /^Bearer (.+)$/.exec(headers.authorization ?? '')?.[1] ?? '';

const home = { lat: 16.0522, lng: 108.2449 };

const coordinate = (value: unknown, most: number): number | undefined => {
  const number = Number(value || NaN);
  return Math.abs(number) <= most ? number : undefined;
};

const texts = (record: unknown): Record<string, string> =>
  Object.fromEntries(
    Object.entries((record ?? {}) as Record<string, unknown>).map(([key, value]) => [
      key,
      Array.isArray(value) ? String(value.at(-1)) : String(value),
    ]),
  );

export function contextOf(
  request: FastifyRequest,
  reply: FastifyReply,
  { city, tables, realtime }: Pick<RequestContext, 'city' | 'tables' | 'realtime'>,
): RequestContext {
  const { headers, body } = request;
  const token = bearer(request);
  const lat = coordinate(headers['lat'], 90);
  const lng = coordinate(headers['lng'], 180);
  const locale = headers['locale'] as Locale;
  if (body !== undefined && body !== null && (typeof body !== 'object' || Array.isArray(body)))
    throw refuse(422, invalid);
  return {
    city,
    tables,
    realtime,
    token,
    user: city.people.get(tables.sessions.userOf(token)),
    locale: locales.includes(locale) ? locale : 'ko',
    timezone: String(headers['timezone'] ?? 'Asia/Ho_Chi_Minh'),
    device: String(headers['device'] ?? ''),
    ...(lat !== undefined && lng !== undefined ? { lat, lng } : home),
    now: new Date(),
    params: texts(request.params),
    query: texts(request.query),
    body: (body ?? {}) as Record<string, unknown>,
    request,
    reply,
  };
}
