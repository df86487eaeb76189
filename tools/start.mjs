// npm start: the app in its city, from nothing.
import { built, installed, run } from './common.mjs';

installed();
const dist = built();
run('npx', ['tsx', 'sandbox/main.ts'], { env: { ...process.env, DIST: dist } });
