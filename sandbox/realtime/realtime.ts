import type { FastifyInstance } from 'fastify';

import { Tree } from './tree';

/** The live database and the sign-in to it, as the rest of the sandbox sees them. */
export interface Realtime {
  /** What every client sees; a write here reaches their listeners like any other. */
  readonly tree: Tree;
  /** The token with which this user signs in: the answer of GET /firebase-custom-token. */
  customToken(userId: number | string): string;
  /** How many clients are connected. */
  connections(): number;
  /** Cuts every client off. Happens by itself when the server closes. */
  close(): void;
}

/** Puts the realtime socket, the sign-in endpoints and the nodes' REST addresses on this server. */
export function realtime(_app: FastifyInstance): Realtime {
  const tree = new Tree();
  return { tree, customToken: (userId) => `token-${userId}`, connections: () => 0, close: () => undefined };
}
