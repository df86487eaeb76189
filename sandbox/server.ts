import type { AddressInfo } from 'node:net';
import { gzipSync } from 'node:zlib';

import fastify, { type FastifyError, type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify';

import { databaseRules } from './realtime/rules';
import { admin } from './admin';
import { accounts } from './api/accounts';
import { agencies } from './api/agencies';
import { appEvents } from './api/app-events';
import { appOrders, openPurchases } from './api/app-orders';
import { areas } from './api/areas';
import { Tables } from './api/tables';
import { checkout } from './api/checkout';
import { codeGroups } from './api/code-groups';
import { complaints, openComplaints } from './api/complaints';
import { Refusal, contextOf, invalid, refuse, type RequestContext, type Routes } from './api/context';
import { contacts } from './api/contacts';
import { couponEditing } from './api/coupon-editing';
import { coupons } from './api/coupons';
import { dashboard } from './api/dashboard';
import { deliverers, passPositionsOn, startShifts } from './api/deliverers';
import { deliveryOrders } from './api/delivery-orders';
import { home } from './api/home';
import { lalamoveApiOrders } from './api/lalamove-api-orders';
import { tellRights } from './api/live-rights';
import { openAccounts } from './api/ledger';
import { likes } from './api/likes';
import { manageTodos, openTodos } from './api/manage-todos';
import { managerDashboard } from './api/manager-dashboard';
import { maps } from './api/maps';
import { menuEditing } from './api/menu-editing';
import { messages } from './api/messages';
import { notices } from './api/notices';
import { notifications } from './api/notifications';
import { orderInvoices } from './api/order-invoices';
import { orders } from './api/orders';
import { openApplications, ownerJoins } from './api/owner-joins';
import { ownShops } from './api/own-shops';
import { payments } from './api/payments';
import { people } from './api/people';
import { pick } from './api/pick';
import { placing } from './api/place-order';
import { policyTexts } from './api/policies';
import { posts } from './api/posts';
import { products } from './api/products';
import { promotions } from './api/promotions';
import { pushes } from './api/pushes';
import { questions } from './api/questions';
import { openRequests, requestPoints } from './api/request-points';
import { reviewEditing } from './api/review-editing';
import { reviews } from './api/reviews';
import { saleAreas } from './api/sale-areas';
import { search } from './api/search';
import { indexSetups, searchIndex } from './api/search-index';
import { shopCustomers } from './api/shop-customers';
import { openSettlements, shopInvoices } from './api/shop-invoices';
import { shopManage } from './api/shop-manage';
import { shopStatistics } from './api/shop-statistics';
import { shopTasks } from './api/shop-tasks';
import { shopTransactions } from './api/shop-transactions';
import { shops } from './api/shops';
import { uploads } from './api/uploads';
import { userAddresses } from './api/user-addresses';
import { userOrderProducts } from './api/user-order-products';
import { userTransactions } from './api/user-transactions';
import { appFiles } from './app-files';
import { openBelongings } from './city/belongings';
import { createCity, type City } from './city/city';
import { media } from './city/media';
import { openPast } from './city/past-orders';
import { openVisits } from './city/past-visits';
import { openThanks } from './city/past-vouchers';
import { couriers } from './couriers';
import { gateway } from './gateway';
import { kakao } from './kakao';
import { pastRooms } from './past-rooms';
import { realtime, type Realtime } from './realtime/realtime';
import { play, sceneOf } from './scenes';

const families: Routes[] = [
  accounts,
  agencies,
  appEvents,
  appOrders,
  areas,
  checkout,
  codeGroups,
  complaints,
  contacts,
  couponEditing,
  coupons,
  dashboard,
  deliverers,
  deliveryOrders,
  home,
  indexSetups,
  lalamoveApiOrders,
  likes,
  manageTodos,
  managerDashboard,
  maps,
  menuEditing,
  messages,
  notices,
  notifications,
  orderInvoices,
  orders,
  ownerJoins,
  ownShops,
  payments,
  people,
  pick,
  placing,
  policyTexts,
  posts,
  products,
  promotions,
  questions,
  requestPoints,
  reviewEditing,
  reviews,
  saleAreas,
  search,
  shopCustomers,
  shopInvoices,
  shopManage,
  shopStatistics,
  shopTasks,
  shopTransactions,
  shops,
  userAddresses,
  userOrderProducts,
  userTransactions,
];

export interface RunningCity {
  origin: string;
  city: City;
  tables: Tables;
  realtime: Realtime;
  close(): Promise<void>;
}

interface Options {
  /** 0 for a free one. */
  port: number;
  /** The folder of the built app. */
  dist?: string | undefined;
}

/** One process, one port: the backend, the live database, the pictures and the app itself. */
export async function startCity({ port, dist }: Options): Promise<RunningCity> {
  const app = fastify({
    forceCloseConnections: true,
    bodyLimit: 2 * 1024 * 1024,
    // A cloud workspace shows the city at an address of its own, which its answers then name.
    trustProxy: true,
    routerOptions: { ignoreTrailingSlash: true },
  });
  const city = createCity();
  const tables = new Tables(city);
  openBelongings(tables, city);
  openPast(tables, city);
  openVisits(tables, city);
  openThanks(tables, city);
  openSettlements(tables);
  openAccounts(tables, city);
  openRequests(tables, city);
  openPurchases(tables, city);
  openTodos(tables, city);
  openComplaints(tables, city);
  openApplications(tables, city);
  const live = realtime(app, databaseRules);
  tellRights({ city, tables, realtime: live });
  startShifts(city, tables, live);
  passPositionsOn(city, live);

  readBodies(app);
  allowOtherOrigins(app);
  tellFailures(app);
  media(app);
  admin(app);
  kakao(app);
  gateway(app, { city, tables, realtime: live });
  couriers(app, { tables, realtime: live });
  pastRooms(app, { city, tables, realtime: live });
  pushes(app, tables);
  searchIndex(app, city);
  await app.register((own) => uploads(own, tables));
  backend(app, { city, tables, realtime: live });
  if (dist) {
    const file = appFiles(dist);
    app.setNotFoundHandler((request, reply) =>
      ['GET', 'HEAD'].includes(request.method) && !isBackend(request.url)
        ? file(request, reply)
        : notFound(request.method, request.url),
    );
  } else app.setNotFoundHandler(({ method, url }) => notFound(method, url));

  await app.listen({ port, host: '0.0.0.0' });
  const { port: taken } = app.server.address() as AddressInfo;
  return { origin: `http://localhost:${taken}`, city, tables, realtime: live, close: () => app.close() };
}

const isBackend = (url: string) => /^\/(api|sandbox)(\/|$)/.test(url);

const told = new Set<string>();

/** Prints each unknown path once, so that a missing one is noticed. */
function notFound(method: string, url: string): never {
  const asked = `${method} ${url.split('?')[0]?.replace(/\/\d+(?=\/|$)/g, '/…')}`;
  if (isBackend(url) && !told.has(asked)) console.warn(`404 ${asked}`);
  told.add(asked);
  throw refuse(404, 'Not found.');
}

function backend(app: FastifyInstance, world: Pick<RequestContext, 'city' | 'tables' | 'realtime'>): void {
  let scene = sceneOf('fresh')!;
  let shown = world.city;
  let end: (() => void) | undefined;
  app.addHook('onClose', () => end?.());
  app.post<{ Params: { name: string } }>('/sandbox/scene/:name', (request) => {
    const asked = sceneOf(request.params.name);
    if (!asked) throw refuse(404, 'Not found.');
    scene = asked;
    end?.();
    shown = scene.begin?.(world.city, world) ?? world.city;
    end = scene.live?.(world);
    return {};
  });
  // For developers, so without the rules of the live database.
  app.get<{ Querystring: { path?: string } }>('/sandbox/tree', ({ query: { path = '' } }, reply) =>
    reply.type('application/json').send(JSON.stringify(world.realtime.tree.read(path))),
  );

  for (const [route, answer] of families.flatMap((family) => Object.entries(family))) {
    const [method = 'GET', url = ''] = route.split(' ');
    app.route({
      method,
      url: `/api${url}`,
      handler: async (request, reply) => {
        await play(scene);
        const result = await answer(contextOf(request, reply, { ...world, city: shown }));
        if (reply.sent || reply.getHeader('content-type')) return result;
        const told = scene.tell?.(route, result) ?? result;
        return sendJson(request, reply, JSON.stringify(told ?? {}, scene.write));
      },
    });
  }
}

/** Lists travel packed: the menu of a big shop is a fifteenth of its size then. */
function sendJson(request: FastifyRequest, reply: FastifyReply, text: string): FastifyReply {
  void reply.type('application/json').header('vary', 'accept-encoding');
  const isPacked = text.length > 1400 && String(request.headers['accept-encoding'] ?? '').includes('gzip');
  return isPacked ? reply.header('content-encoding', 'gzip').send(gzipSync(text)) : reply.send(text);
}

function readBodies(app: FastifyInstance): void {
  app.removeAllContentTypeParsers();
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body ? JSON.parse(body as string) : undefined);
    } catch {
      done(refuse(422, invalid));
    }
  });
  app.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(body as string))),
  );
  // The app sends a single word, which is in the path as well.
  app.addContentTypeParser('text/plain', { parseAs: 'string' }, (_request, _body, done) => done(null));
}

function allowOtherOrigins(app: FastifyInstance): void {
  app.addHook('onRequest', async (request, reply) => {
    if (!isBackend(request.url)) return;
    void reply.headers({
      'access-control-allow-origin': '*',
      'access-control-allow-methods': 'GET, POST, PUT, DELETE',
      'access-control-allow-headers':
        'Authorization, Content-Type, Lat, Lng, Device, Version, locale, Timezone, Platform, Mode, X-Requested-With',
      'access-control-max-age': '86400',
    });
    if (request.method === 'OPTIONS') return reply.code(204).send();
  });
}

/** Every failure leaves as `{ message, code }`; one that nobody foresaw is printed and harms no other request. */
function tellFailures(app: FastifyInstance): void {
  app.setErrorHandler((error: FastifyError | Refusal, request, reply) => {
    if (error instanceof Refusal) {
      const { status, message, code } = error;
      return reply.code(status).send({ message, ...(code && { code }) });
    }
    const status = error.statusCode ?? 500;
    if (status < 500) return reply.code(422).send({ message: invalid });
    console.error(`${request.method} ${request.url}`, error);
    return reply.code(500).send({ message: 'Server Error' });
  });
}
