// Runs the unit tests of the app, or of some folders of app and city alone:
//   node tools/unit.mjs src/app/shared/cart sandbox/realtime
import { createHash } from 'node:crypto';
import { mkdirSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { bin, installed, root, run } from './common.mjs';

const named = process.argv.slice(2).map((name) => path.relative(root, path.resolve(name)));
const ofCity = named.filter((name) => name.split(path.sep)[0] === 'sandbox');
const folders = named.filter((name) => !ofCity.includes(name));

installed();
if (ofCity.length) run('node', [bin('vitest'), 'run', '--config', 'sandbox/vitest.config.ts', ...ofCity]);
if (ofCity.length && !folders.length) process.exit();

const args = [bin('ng'), 'test', '--no-watch'];

if (folders.length) {
  // The builder type-checks whatever its configuration includes, so a folder alone gets its own.
  const own = path.join(
    root,
    '.cache',
    `tsconfig.${createHash('sha1').update(folders.join()).digest('hex').slice(0, 8)}.json`,
  );
  mkdirSync(path.dirname(own), { recursive: true });
  const include = folders.map((name) => (name.endsWith('.ts') ? `../${name}` : `../${name}/**/*.spec.ts`));
  writeFileSync(
    own,
    JSON.stringify({
      extends: '../tsconfig.spec.json',
      include: [...include, '../src/testing/setup.ts', '../src/**/*.d.ts'],
    }),
  );
  args.push(`--ts-config=${path.relative(root, own)}`);
  for (const name of folders) args.push(`--include=${name.endsWith('.ts') ? name : `${name}/**/*.spec.ts`}`);
}

run('node', args);
