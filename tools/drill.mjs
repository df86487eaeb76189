// npm run drill -- orders=10000: so many orders through all their steps, by several phones at once whose lines break
// and whose owners tap twice. Nothing may be lost, doubled, half written or left behind. With "calm" no line breaks.
import { installed, run } from './common.mjs';

installed();
run('node', ['--import', 'tsx', 'src/testing/drill/drill.ts', ...process.argv.slice(2)]);
