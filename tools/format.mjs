// npm run format: lays out every file as `npm run check` wants it.
import { installed, run } from './common.mjs';

installed();
run('npx', ['prettier', '--write', '--log-level=warn', '.']);
