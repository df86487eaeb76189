// npm start: the app in its city, from nothing.
import { built, cityPort, installed, run } from './common.mjs';

await cityPort();
installed();
const dist = built();
run('npx', ['tsx', 'sandbox/main.ts'], { env: { ...process.env, DIST: dist } });
