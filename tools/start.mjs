// npm start: the app in its city, from nothing.
import { built, cityPort, endWithNpm, installed } from './common.mjs';

endWithNpm();
await cityPort();
installed();
process.env.DIST = built();
// In this process, so that the city ends with it.
const { tsImport } = await import('tsx/esm/api');
await tsImport('../sandbox/main.ts', import.meta.url);
