import { openSync, readFileSync, readSync } from 'node:fs';
import { createRequire } from 'node:module';

const file = createRequire(import.meta.url).resolve('@iconify-json/fluent-emoji/icons.json');

/** The set is 97 MB of JSON with one icon's lines after the other: knowing where each begins saves parsing it. */
function index(): Map<string, [start: number, end: number]> {
  const text = readFileSync(file);
  const places = new Map<string, [number, number]>();
  const mark = Buffer.from('\n\t\t"');
  const field = Buffer.from('\n\t\t\t"body": ');
  for (let at = text.indexOf(mark); at >= 0; at = text.indexOf(mark, at + 1)) {
    const name = text.toString('utf8', at + mark.length, text.indexOf('"', at + mark.length));
    const start = text.indexOf(field, at) + field.length;
    const end = text.indexOf('\n', start);
    if (start < field.length) break;
    places.set(name, [start, end]);
    at = end - 1;
  }
  return places;
}

let places: ReturnType<typeof index> | undefined;
let handle: number | undefined;

export function hasIcon(name: string): boolean {
  return (places ??= index()).has(name);
}

/** The drawing of an icon on a field of 32 by 32, or nothing for an unknown name. */
export function icon(name: string): string | undefined {
  const place = (places ??= index()).get(name);
  if (!place) return undefined;
  const [start, end] = place;
  const bytes = Buffer.alloc(end - start);
  readSync((handle ??= openSync(file, 'r')), bytes, 0, bytes.length, start);
  return JSON.parse(bytes.toString('utf8').replace(/,\s*$/, '')) as string;
}
