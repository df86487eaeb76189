import { randomUUID } from 'node:crypto';
import { EventEmitter } from 'node:events';

import type { FastifyInstance, FastifyReply } from 'fastify';

import type { Enter } from './socket';

/**
 * A line without a socket. The client loads one script after the other: the address brings what the client says, and
 * the script comes once there is something to tell.
 */
class Polls extends EventEmitter {
  private waiting?: FastifyReply | undefined;
  private told = 0;
  private heard = 0;
  private readonly pieces = new Map<number, { text: string; count: number }>();
  private message: string[] = [];

  constructor(private script: string) {
    super();
  }

  /** One script waits at a time: the one before comes now, be it empty. */
  wait(reply: FastifyReply): void {
    this.tell();
    this.waiting = reply;
    reply.raw.on('close', () => reply === this.waiting && this.close());
    if (this.script) this.tell();
  }

  /** A message comes in numbered pieces, of which a later one may be here first. */
  hear(asked: Record<string, string>): void {
    this.emit('pong');
    for (let i = 0, text; (text = asked[`d${i}`]); i++) {
      this.pieces.set(Number(asked[`seg${i}`]), { text, count: Number(asked[`ts${i}`]) });
    }
    for (let piece; (piece = this.pieces.get(this.heard)); this.pieces.delete(this.heard++)) {
      this.message.push(piece.text);
      if (this.message.length < piece.count) continue;
      this.emit('message', Buffer.from(this.message.join(''), 'base64'));
      this.message = [];
    }
  }

  send(text: string): void {
    this.script += `pRTLPCB(${this.told++},[${text}]);`;
    // With all that there is to tell now.
    setImmediate(() => this.script && this.tell());
  }

  close(): void {
    this.script += `pLPCommand('close');`;
    this.tell();
    this.emit('close');
    this.removeAllListeners();
  }

  terminate = () => this.close();
  /** The client answers with its next script; by itself a page behind others may take a minute. */
  ping = () => this.tell();

  private tell(): void {
    if (!this.waiting) return;
    const { waiting, script } = this;
    this.waiting = undefined;
    this.script = '';
    void waiting.send(script);
  }
}

/** The door at `/.lp` for browsers whose network lets no sockets through. */
export function polls(app: FastifyInstance, enter: Enter): void {
  const lines = new Map<string, Polls>();

  app.get<{ Querystring: Record<string, string> }>('/.lp', ({ headers, query }, reply) => {
    // A page that would tell of its end; here the script that nobody waits for any more does.
    if (query['dframe']) return reply.type('text/html').send('');
    void reply.type('text/javascript');
    if (query['start']) {
      const id = randomUUID();
      const to = Number(query['cb']);
      const line = new Polls(
        `var pLPCommand = parent.pLPCommand${to}, pRTLPCB = parent.pRTLPCB${to}; pLPCommand('start', '${id}', '');`,
      );
      lines.set(id, line);
      line.on('close', () => lines.delete(id));
      enter(line, headers, query['ls']);
      return line.wait(reply);
    }
    const line = lines.get(query['id'] ?? '');
    if (!line) return reply.send(`pLPCommand('close');`);
    line.hear(query);
    line.wait(reply);
  });
}
