import { networkInterfaces } from 'node:os';

import { startCity } from './server';

const people = ['customer', 'customer2', 'owner', 'owner2', 'worker', 'agency', 'manager', 'supporter'];

const { origin, close } = await startCity({
  port: Number(process.env['PORT'] ?? 8100),
  dist: process.env['DIST'] ?? 'dist-city',
});

const nearby = Object.values(networkInterfaces())
  .flat()
  .find((one) => one?.family === 'IPv4' && !one.internal);

console.log(`
  Tovelo runs at ${origin}${nearby ? `  (from a phone: ${origin.replace('localhost', nearby.address)})` : ''}

  Sign in as ${people.join('@ ')}@tovelo.test, all with the password tovelo1234.
  Codes that come by text message are 123456. Ctrl+C ends it.
`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void close().then(() => process.exit()));
}
