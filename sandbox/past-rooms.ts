import type { FastifyInstance } from 'fastify';

import type { PlacedOrder } from './api/tables';
import { announcement } from './api/orders';
import { writtenOut } from './api/order-record';
import { asked, minutes, talk, ways, write, type Line, type World } from './running-orders';

/** What customer and shop said, from the order to its end. */
function lines(world: World, order: PlacedOrder): Line[] {
  const { user_id, type, id, timestamp, status: last } = order;
  const owner = world.city.shops.get(order.shop_id)!.user_id;
  const steps = last === 0 ? [0 as const] : ways[type];
  const end = Date.parse(`${order.updated_at.replace(' ', 'T')}+07:00`);
  const ago = (Date.now() - end) / minutes(1);
  const pause = (end - timestamp) / minutes(1) / steps.length;
  const customer = asked(world, user_id, 0);
  return [
    [
      user_id,
      ago + pause * steps.length,
      writtenOut(customer, order, 'ko', customer.locale),
      { trx: 'orders', trx_status: 1, trx_id: id },
    ],
    ...steps.map((status, i): Line => {
      const text = announcement(customer, { ...order, status });
      return [owner, ago + pause * (steps.length - 1 - i), text, { trx: 'orders', trx_status: status, trx_id: id }];
    }),
  ];
}

/**
 * Every past order was talked about, too. Its room is written when somebody first looks at the order: thousands of
 * them would keep the city from starting.
 */
export function pastRooms(app: FastifyInstance, world: World): void {
  app.addHook('preHandler', (request, _reply, done) => {
    const { id } = request.params as { id?: string };
    const order = request.routeOptions.url === '/api/orders/:id' ? world.tables.orders.get(id) : undefined;
    const { city, realtime } = world;
    const shop = city.shops.get(order?.shop_id);
    if (order?.room_id.startsWith('past-') && shop && !realtime.tree.read(`chats/messages/${order.room_id}`)) {
      const members = [order.user_id, shop.user_id].map((one) => city.people.get(one)!);
      const room = { id: order.room_id, type: 'orders', type_id: order.id, shop_id: shop.id, members } as const;
      // Without the entries in lists of chats, which don't go back that far.
      const words = Object.entries(talk(world, room, lines(world, order)));
      write(world, Object.fromEntries(words.filter(([path]) => /^chats\/(rooms|users|messages)\//.test(path))));
    }
    done();
  });
}
