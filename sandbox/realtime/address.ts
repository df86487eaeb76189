import type { FastifyInstance } from 'fastify';

import { Denied, type Guard } from './guard';
import { Refused, toPlain } from './node';
import { highestKey, lowestKey, type Question } from './query';
import type { Tokens } from './tokens';
import type { Check, Tree } from './tree';

type Asked = Record<string, string | undefined>;

/** The app has JSON files of its own, at the top and under assets/, and fetches them without a sign-in. */
function isNode(method = '', url = ''): boolean {
  const [path, asked = ''] = url.split('?');
  if (!path.endsWith('.json')) return false;
  const appFile = /^\/(assets\/.*|[^/]+)\.json$/.test(path) && ['GET', 'HEAD'].includes(method);
  return !appFile || /(^|&)(auth|ns)=/.test(asked);
}

/** Each node's own address, `/path/of/the/node.json?auth=…`, for those who can't hold a socket open. */
export function addresses(app: FastifyInstance, tree: Tree, tokens: Tokens, guard: Guard): void {
  app.addConstraintStrategy({
    name: 'node',
    storage() {
      const handlers = new Map<unknown, never>();
      return {
        get: (value: unknown) => handlers.get(value) ?? null,
        set: (value: unknown, handler: never) => void handlers.set(value, handler),
      };
    },
    deriveConstraint: ({ method, url }) => isNode(method, url),
  });

  app.route<{ Body: string; Querystring: Asked; Params: { '*': string } }>({
    method: ['GET', 'PUT', 'PATCH', 'POST', 'DELETE', 'OPTIONS'],
    url: '/*',
    constraints: { node: true },
    handler({ method, params, query, body }, reply) {
      if (method === 'OPTIONS') return reply.code(204).send();
      const denied = () => reply.code(401).send({ error: 'Permission denied' });
      const visitor = tokens.check('id', query.auth);
      if (query.auth && !visitor) return denied();
      const user = visitor?.userId;
      const path = params['*'].replace(/\.json$/, '');
      try {
        if (method !== 'GET') return reply.send(write(tree, method, path, body, guard.writer(user)));
        const asked = question(query);
        if (!guard.mayRead(user, path, asked)) return denied();
        guard.checkIndex(path, asked);
        return reply.send(json(toPlain(tree.read(path, asked))));
      } catch (error) {
        if (error instanceof Denied) return denied();
        if (!(error instanceof Refused || error instanceof SyntaxError)) throw error;
        return reply.code(400).send({ error: error.message });
      }
    },
  });
}

const json = (value: unknown) => JSON.stringify(value);

function write(tree: Tree, method: string, path: string, body: string, check: Check): string {
  if (method === 'DELETE') {
    tree.set(path, null, check);
    return json(null);
  }
  const value: unknown = JSON.parse(body);
  if (method === 'POST') {
    const name = tree.pushKey();
    tree.set(`${path}/${name}`, value, check);
    return json({ name });
  }
  if (method === 'PUT') tree.set(path, value, check);
  else tree.update(path, value as Record<string, unknown>, check);
  return json(value);
}

function question({ orderBy, startAt, startAfter, endAt, endBefore, equalTo, ...limits }: Asked): Question {
  const value = (text: string) => JSON.parse(text) as string;
  const asked: Question = orderBy ? { i: value(orderBy).replace(/^\$/, '.') } : {};
  const start = startAt ?? startAfter ?? equalTo;
  const end = endAt ?? endBefore ?? equalTo;
  if (start !== undefined) asked.sp = value(start);
  if (end !== undefined) asked.ep = value(end);
  if (startAfter !== undefined) Object.assign(asked, { sn: highestKey, sin: false });
  if (endBefore !== undefined) Object.assign(asked, { en: lowestKey, ein: false });
  const limit = limits.limitToFirst ?? limits.limitToLast;
  if (limit !== undefined) Object.assign(asked, { l: Number(limit), vf: limits.limitToLast ? 'r' : 'l' });
  return asked;
}
