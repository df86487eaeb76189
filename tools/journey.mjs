// npm run journey -- room
// Runs the journeys of a file under e2e/, or of several. Playwright's own options may follow: -g "a name", --workers=1 …
import { readFileSync } from 'node:fs';
import path from 'node:path';

import { browser, built, installed, root, run, webkit } from './common.mjs';

installed();
const args = process.argv.slice(2);
const end = args.findIndex((arg) => arg.startsWith('-'));
const files = args.slice(0, end < 0 ? undefined : end).map((name) => path.join('e2e', `${name}.spec.ts`));
if (!files.length) {
  console.log('npm run journey -- room [orders …] [-g "a name"]');
  process.exit(1);
}

const text = files.map((file) => readFileSync(path.join(root, file), 'utf8')).join('');
run('npx', ['playwright', 'test', ...files, ...args.slice(files.length)], {
  env: {
    ...process.env,
    DIST: built(),
    CHROMIUM: browser(),
    // Few journeys need these, and both take their time.
    ...(text.includes('DIST_GALLERY') && { DIST_GALLERY: built('gallery') }),
    ...(text.includes('WEBKIT') && { WEBKIT: webkit() }),
  },
});
