// npm run drill -- orders=10000: so many orders through all their steps, by several phones at once whose lines break
// and whose owners tap twice. Nothing may be lost, doubled, half written or left behind. With "calm" no line breaks.
import { giveUp, installed, run } from './common.mjs';

const args = process.argv.slice(2);
const unknown = args.find((arg) => !/^(calm|orders=[1-9]\d*)$/.test(arg));
if (unknown) giveUp(`The drill doesn't know "${unknown}": npm run drill -- [orders=200] [calm]`);
installed();
run('node', ['--import', 'tsx', 'src/testing/drill/drill.ts', ...args]);
