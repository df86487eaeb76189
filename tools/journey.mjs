// npm run journey -- room
// Runs the journeys of a file under e2e/, or of several. Playwright's own options may follow: -g "a name", --workers=1 …
import { readFileSync, readdirSync } from 'node:fs';
import path from 'node:path';

import { bin, browser, built, giveUp, installed, root, run, thereIsNo, webkit } from './common.mjs';

const args = process.argv.slice(2);
const end = args.findIndex((arg) => arg.startsWith('-'));
const names = args.slice(0, end < 0 ? undefined : end);
if (!names.length) giveUp('npm run journey -- room [orders …] [-g "a name"]');
const journeys = readdirSync(path.join(root, 'e2e')).flatMap((file) => /^(.+)\.spec\.ts$/.exec(file)?.[1] ?? []);
const unknown = names.find((name) => !journeys.includes(name));
if (unknown) thereIsNo('journey', unknown, journeys);

installed();
const files = names.map((name) => `e2e/${name}.spec.ts`);

const text = files.map((file) => readFileSync(path.join(root, file), 'utf8')).join('');
run('node', [bin('playwright'), 'test', ...files, ...args.slice(files.length)], {
  env: {
    ...process.env,
    DIST: built(),
    CHROMIUM: browser(),
    // Few journeys need these, and both take their time.
    ...(text.includes('DIST_GALLERY') && { DIST_GALLERY: built('gallery') }),
    ...(text.includes('WEBKIT') && { WEBKIT: webkit() }),
  },
});
