// npm run dev: the app with live reload, the city behind it.
import { spawn } from 'node:child_process';

import { installed, root, run, startCity } from './common.mjs';

installed();
run('node', ['tools/texts.mjs']);
const city = await startCity({ port: Number(process.env.PORT ?? 8100), quiet: false });
const texts = spawn('node', ['tools/texts.mjs', '--watch'], { cwd: root, stdio: 'inherit' });
const app = spawn('npx', ['ng', 'serve', '--proxy-config=tools/dev-proxy.mjs', '--port=4200'], {
  cwd: root,
  env: { ...process.env, CITY: city.origin },
  stdio: 'inherit',
});
const end = () => {
  texts.kill();
  app.kill();
  city.stop();
  process.exit();
};
app.once('exit', end);
process.once('SIGINT', end);
process.once('SIGTERM', end);
