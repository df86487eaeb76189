// npm run format: lays out every file as `npm run check` wants it.
import { bin, installed, run } from './common.mjs';

installed();
run('node', [bin('prettier'), '--write', '--log-level=warn', '.']);
