import type { FastifyInstance } from 'fastify';

import { addresses } from './address';
import { Guard, type Rules } from './guard';
import { polls } from './polls';
import { signIn } from './sign-in';
import { sockets } from './socket';
import { Tokens } from './tokens';
import { Tree } from './tree';

/** The live database and the sign-in to it, as the rest of the sandbox sees them. */
export interface Realtime {
  /** What every client sees; a write here reaches their listeners like any other. */
  readonly tree: Tree;
  /** The token with which this user signs in: the answer of GET /firebase-custom-token. */
  customToken(userId: number | string): string;
  /** Whether the rules let this user read there. */
  mayRead(userId: number, path: string): boolean;
  /** How many clients are connected. */
  connections(): number;
  /** Cuts every client off. Happens by itself when the server closes. */
  close(): void;
}

/** Puts the realtime socket, the sign-in endpoints and the nodes' addresses on this server. */
export function realtime(app: FastifyInstance, rules: Rules): Realtime {
  const tree = new Tree();
  const guard = new Guard(rules, tree);
  const tokens = new Tokens();
  const { enter, count, close } = sockets(app.server, tree, tokens, guard);

  app.addHook('preClose', (done) => {
    close();
    done();
  });
  void app.register((own, _options, done) => {
    own.removeAllContentTypeParsers();
    own.addContentTypeParser('*', { parseAs: 'string' }, (_request, body, parsed) => parsed(null, body));
    own.addHook('onRequest', (request, reply, next) => {
      void reply.headers({
        'access-control-allow-origin': '*',
        'access-control-allow-methods': 'GET, PUT, PATCH, POST, DELETE',
        'access-control-allow-headers': request.headers['access-control-request-headers'] ?? '*',
      });
      next();
    });
    signIn(own, tokens);
    polls(own, enter);
    addresses(own, tree, tokens, guard);
    done();
  });

  return {
    tree,
    customToken: (userId) => tokens.issue('custom', String(userId)),
    mayRead: (userId, path) => guard.mayRead(String(userId), path),
    connections: count,
    close,
  };
}
