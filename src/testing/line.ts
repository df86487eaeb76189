import { AddressInfo, Socket, connect, createServer } from 'node:net';

/** A network line to a server of this machine, which a test can break. */
export async function openLine(origin: string) {
  const wires = new Set<Socket>();
  let isDead = false;
  let ahead = 0;
  let loses: { what: 'request' | 'answer'; after: number; broken: () => void } | undefined;

  const hangUp = () => {
    for (const wire of wires) wire.destroy();
  };
  /** Hands on what arrives, unless this is what gets lost. */
  const join = (from: Socket, to: Socket, what: 'request' | 'answer') => {
    wires.add(from);
    from.on('error', () => from.destroy());
    from.on('close', () => {
      wires.delete(from);
      to.destroy();
    });
    from.on('data', (data) => {
      if (loses?.what !== what || loses.after-- > 0) return void to.write(ahead ? later(data, ahead) : data);
      hangUp();
      loses.broken();
      loses = undefined;
    });
  };
  const server = createServer((near) => {
    if (isDead) return void near.destroy();
    const far = connect(Number(new URL(origin).port), 'localhost');
    join(near, far, 'request');
    join(far, near, 'answer');
  });
  await new Promise<void>((resolve) => server.listen(0, resolve));

  return {
    origin: `http://localhost:${(server.address() as AddressInfo).port}`,
    /** Some requests or answers later, the next one is lost and the line breaks. A new connection can be made. */
    lose: (what: 'request' | 'answer', after = 0) =>
      new Promise<void>((broken) => {
        loses = { what, after, broken };
      }),
    /** The server's clock is this many milliseconds ahead, for whoever connects from now on. */
    setClock: (by: number) => void (ahead = by),
    cut() {
      isDead = true;
      hangUp();
    },
    mend() {
      isDead = false;
      loses = undefined;
    },
    close() {
      hangUp();
      server.close();
    },
  };
}

/** The server tells its time as it greets a client. */
const later = (data: Buffer, by: number) =>
  Buffer.from(
    data.toString('latin1').replace(/"ts":(\d{13})/, (_, time) => `"ts":${Number(time) + by}`),
    'latin1',
  );
