// npm run dev: the app with live reload, the city behind it.
import { spawn } from 'node:child_process';

import { bin, cityPort, endWithNpm, freePort, installed, root, run, startCity } from './common.mjs';

endWithNpm();
const port = await cityPort();
installed();
run('node', ['tools/texts.mjs']);
const city = await startCity({ port });
const texts = spawn('node', ['tools/texts.mjs', '--watch'], { cwd: root, stdio: 'inherit' });
// `ng serve` prints its address once it is ready.
const at = await freePort(4200).catch(() => freePort());
const app = spawn('node', [bin('ng'), 'serve', '--proxy-config=tools/dev-proxy.mjs', `--port=${at}`], {
  cwd: root,
  env: { ...process.env, CITY: city.origin },
  stdio: 'inherit',
});
app.once('exit', () => process.exit());
process.once('exit', () => {
  texts.kill();
  app.kill();
});
