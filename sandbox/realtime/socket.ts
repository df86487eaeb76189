import type { EventEmitter } from 'node:events';
import type { IncomingHttpHeaders, Server } from 'node:http';
import type { Socket } from 'node:net';

import { WebSocketServer } from 'ws';

import { Denied, type Guard, type Uid } from './guard';
import { hashOf, Refused } from './node';
import type { Question } from './query';
import type { Tokens, Visitor } from './tokens';
import type { Check, Tree } from './tree';
import type { Change } from './view';

/** The body of a request. Which of these it has depends on the action. */
interface Body {
  /** The path. */
  p?: string;
  /** The value to write, or the values of an update by their paths. */
  d?: unknown;
  /** The fingerprint of the value that the client has seen. */
  h?: string;
  /** A query, and the number by which the client knows it. */
  q?: Question;
  t?: number;
  /** A token. */
  cred?: string;
}

/** Either something about the connection itself ('c') or a numbered request to the database ('d'). */
type Message = { t: 'c'; d: { t: string } } | { t: 'd'; d: { r: number; a: string; b: Body } };

interface Answer {
  s: string;
  d: unknown;
}

const control = (t: string) => JSON.stringify({ t: 'c', d: { t, d: {} } });
const ok = (d: unknown = {}): Answer => ({ s: 'ok', d });
const denied: Answer = { s: 'permission_denied', d: 'Permission denied' };
const largest = 16 * 1024 * 1024;

/** A socket, or what stands in for one. */
interface Line extends EventEmitter {
  send(text: string): void;
  close(code?: number): void;
  terminate(): void;
  ping(): void;
}

export type Enter = (line: Line, headers: IncomingHttpHeaders, lastSession?: string | null) => void;

/** One client at its line. */
class Client {
  /** Whether it has shown a sign of life since the last round. */
  alive = true;
  private visitor: Visitor | undefined;
  private readonly listening = new Map<string, { body: Body; stop: () => void }>();
  /** Writes that the client has ordered for when its socket drops. */
  private farewell: { path: string; write: () => void }[] = [];
  private pieces = '';
  private missing = 0;
  /** Ends the polls of a client that goes on with a socket. */
  private goOver?: () => void;

  constructor(
    public socket: Line,
    session: string,
    host: string,
    private readonly tree: Tree,
    private readonly tokens: Tokens,
    private readonly guard: Guard,
    private readonly gone: () => void,
  ) {
    this.take(socket);
    this.send({ t: 'c', d: { t: 'h', d: { ts: Date.now(), v: '5', h: host, s: session } } });
  }

  private take(socket: Line): void {
    this.socket = socket;
    socket.on('message', (data) => this.receive(String(data)));
    socket.on('pong', () => (this.alive = true));
    socket.on('close', () => this.socket === socket && this.left());
  }

  /** A client that began with polls tries a socket beside them. What it says there counts once it has ended the polls. */
  offer(socket: Line): void {
    const early: string[] = [];
    const hold = (data: unknown) => {
      if (String(data) === control('p')) socket.send(control('o'));
      else early.push(String(data));
    };
    socket.on('message', hold);
    socket.on('close', () => (this.goOver = () => this.socket.close()));
    socket.send(control('a'));
    this.goOver = () => {
      const polls = this.socket;
      polls.send(control('n'));
      socket.off('message', hold);
      this.take(socket);
      polls.close();
      early.forEach((frame) => this.receive(frame));
    };
  }

  /** A long message comes in pieces after a frame with their number; a lone 0 keeps the socket open. */
  private receive(frame: string): void {
    this.alive = true;
    if (this.visitor && this.visitor.until <= Date.now()) return this.expire();
    if (this.missing) {
      this.pieces += frame;
      if (this.pieces.length > largest) return this.socket.close(1009);
      if (--this.missing) return;
      frame = this.pieces;
      this.pieces = '';
    } else if (/^\d{1,6}$/.test(frame)) {
      this.missing = Number(frame);
      return;
    }
    try {
      const message = JSON.parse(frame) as Message;
      if (message.t === 'c') return message.d.t === 'n' ? this.goOver?.() : this.socket.send(control('o'));
      const { r, a, b } = message.d;
      this.send({ t: 'd', d: { r, b: this.answer(a, b) } });
    } catch (error) {
      console.error('A realtime client sent what it should not:', error);
      this.socket.close(1002);
    }
  }

  private answer(action: string, body: Body): Answer {
    switch (action) {
      case 's':
      case 'appcheck':
      case 'unappcheck':
        return ok();
      case 'auth':
        this.admit(this.tokens.check('id', body.cred));
        return this.visitor ? ok({ auth: { uid: this.visitor.userId } }) : { s: 'invalid_token', d: 'Invalid token' };
      case 'unauth':
        this.admit(undefined);
        return ok();
    }
    try {
      return this.act(action, body, this.visitor?.userId);
    } catch (error) {
      if (error instanceof Denied) return denied;
      if (error instanceof Refused) return { s: 'invalid_data', d: error.message };
      throw error;
    }
  }

  /** After a change of user, ends the listening to what the new one may not read. */
  private admit(visitor: Visitor | undefined): void {
    this.visitor = visitor;
    for (const { body } of [...this.listening.values()]) if (!this.mayHear(body)) this.turnAway(body);
  }

  private mayHear = ({ p: path = '', q }: Body) => this.guard.mayRead(this.visitor?.userId, path, q);

  private act(action: string, body: Body, user: Uid): Answer {
    const { guard, tree } = this;
    const { p: path = '', d: value, h: hash } = body;
    const set = (check = guard.writer(user)) => tree.set(path, value, check);
    const update = (check = guard.writer(user)) => tree.update(path, value as Record<string, unknown>, check);
    if (action === 'q' || action === 'g') {
      if (!guard.mayRead(user, path, body.q)) return denied;
      guard.checkIndex(path, body.q);
    }
    switch (action) {
      case 'q':
        this.listen(path, body);
        return ok();
      case 'n':
        this.unlisten(body);
        return ok();
      case 'g':
        return ok(tree.read(path, body.q));
      case 'p':
        if (hash !== undefined && hash !== hashOf(tree.read(path))) return { s: 'datastale', d: 'Changed meanwhile' };
        set();
        return ok();
      case 'm':
        update();
        return ok();
      case 'o':
      case 'om': {
        const write = action === 'o' ? set : update;
        rehearse(write, guard.writer(user));
        this.farewell.push({ path, write });
        return ok();
      }
      case 'oc':
        this.farewell = this.farewell.filter((one) => !`${one.path}/`.startsWith(`${path}/`));
        return ok();
      default:
        return { s: 'error', d: `Unknown action ${action}` };
    }
  }

  private listen(path: string, body: Body): void {
    this.unlisten(body);
    const tell = (change: Change) => (this.mayHear(body) ? this.push(change, body.t) : this.turnAway(body));
    const { seen, stop } = this.tree.listen(path, body.q, tell);
    this.listening.set(nameOf(body), { body, stop });
    // After a lost connection the client may still hold what it would get.
    if (body.h && body.h === hashOf(seen)) return;
    tell({ path, merge: false, data: JSON.stringify(seen) });
  }

  /** Ends one listening, and tells the client. */
  private turnAway(body: Body): void {
    this.unlisten(body);
    const { p, q } = body;
    this.send({ t: 'd', d: { a: 'c', b: { p, q: q && [q] } } });
  }

  private unlisten(body: Body): void {
    const name = nameOf(body);
    this.listening.get(name)?.stop();
    this.listening.delete(name);
  }

  private silence(): void {
    for (const { stop } of this.listening.values()) stop();
    this.listening.clear();
  }

  /** The client comes back with a new token, and with all that it had asked for. */
  private expire(): void {
    this.send({ t: 'd', d: { a: 'ac', b: { s: 'expired_token', d: 'Auth token is expired' } } });
    this.socket.close();
  }

  private left(): void {
    this.gone();
    this.silence();
    for (const { write } of this.farewell) {
      try {
        write();
      } catch (error) {
        if (!(error instanceof Denied)) console.error('A farewell could not be written:', error);
      }
    }
  }

  /** Changes come as JSON already: the same text goes to everyone who listens. */
  private push({ path, merge, data }: Change, tag: number | undefined): void {
    const end = tag === undefined ? '' : `,"t":${tag}`;
    const body = `{"p":${JSON.stringify(path)},"d":${data}${end}}`;
    this.socket.send(`{"t":"d","d":{"a":"${merge ? 'm' : 'd'}","b":${body}}}`);
  }

  private send(message: unknown): void {
    this.socket.send(JSON.stringify(message));
  }
}

class Rehearsed extends Error {}

/** Checks a write without doing it. */
function rehearse(write: (check: Check) => void, check: Check): void {
  try {
    write((writes, root) => {
      check(writes, root);
      throw new Rehearsed();
    });
  } catch (error) {
    if (!(error instanceof Rehearsed)) throw error;
  }
}

const nameOf = ({ p, q }: Body) => JSON.stringify([p, q]);

const round = 30_000;

/** The door at `/.ws` through which the clients come. */
export function sockets(server: Server, tree: Tree, tokens: Tokens, guard: Guard) {
  const door = new WebSocketServer({ noServer: true, maxPayload: largest });
  const clients = new Map<string, Client>();

  const enter: Enter = (line, { host = '', 'x-forwarded-host': shown = host }, lastSession) => {
    // A client that returns with a new line has lost the old one, even if that wasn't noticed here.
    clients.get(lastSession ?? '')?.socket.terminate();
    const session = tree.pushKey();
    // Where the client comes again after a lost line: to the proxy, if there is one.
    const gone = () => clients.delete(session);
    clients.set(session, new Client(line, session, String(shown), tree, tokens, guard, gone));
  };

  server.on('upgrade', (request, socket: Socket, head) => {
    const [path, asked] = (request.url ?? '').split('?');
    if (path !== '/.ws') return;
    const query = new URLSearchParams(asked);
    const begun = query.get('s');
    door.handleUpgrade(request, socket, head, (ws) => {
      ws.on('error', () => ws.terminate());
      if (!begun) enter(ws, request.headers, query.get('ls'));
      else if (clients.has(begun)) clients.get(begun)!.offer(ws);
      else ws.terminate();
    });
  });

  // A phone that lost its network says nothing any more; its farewell shouldn't wait for ever.
  const rounds = setInterval(() => {
    for (const client of clients.values()) {
      if (!client.alive) client.socket.terminate();
      client.alive = false;
      client.socket.ping();
    }
  }, round).unref();

  return {
    enter,
    count: () => clients.size,
    close() {
      clearInterval(rounds);
      for (const { socket } of clients.values()) socket.terminate();
    },
  };
}
