import type { FastifyInstance } from 'fastify';
import { WebSocketServer, type WebSocket } from 'ws';

import type { Tables } from './tables';

/** The push service of this city: an open page with a push token hears here what `tables.push` sends to its person. */
export function pushes(app: FastifyInstance, tables: Tables): void {
  const server = new WebSocketServer({ noServer: true });
  const pages = new Map<string, Set<WebSocket>>();

  app.server.on('upgrade', (request, socket, head) => {
    const { pathname, searchParams } = new URL(request.url ?? '/', 'http://city');
    if (pathname === '/.ws') return;
    if (pathname !== '/sandbox/push') {
      socket.destroy();
      return;
    }
    const token = searchParams.get('token') ?? '';
    server.handleUpgrade(request, socket, head, (page) => {
      const open = pages.get(token) ?? new Set();
      pages.set(token, open.add(page));
      page.on('close', () => open.delete(page));
      page.on('error', () => page.terminate());
    });
  });

  app.addHook('preClose', (done) => {
    for (const page of [...pages.values()].flatMap((open) => [...open])) page.terminate();
    done();
  });

  tables.deliver = (token, payload) => {
    for (const page of pages.get(token) ?? []) page.send(JSON.stringify(payload));
  };
}
