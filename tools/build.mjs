// npm run build: the app for a real deployment, with the record in src/environment.ts.
// npm run build -- --shell: without the packed copies, which only a web server needs.
import { existsSync } from 'node:fs';
import path from 'node:path';

import { build, giveUp, installed, root } from './common.mjs';

if (!existsSync(path.join(root, 'src/environment.ts')))
  giveUp('Copy src/app/core/environment.ts to src/environment.ts and fill it in first.');
installed();
build(path.join(root, 'dist'), 'production,deployment', { isPacked: !process.argv.includes('--shell') });
