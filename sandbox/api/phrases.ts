import { readFileSync, readdirSync } from 'node:fs';
import path from 'node:path';

import type { Locale } from '../../src/app/core/records/common';

type Rows = Record<string, Partial<Record<Locale, string>>>;

let rows: Map<string, Rows[string]> | undefined;

/** Looked up from the working directory, as tests that bundle the city have no folder of their own. */
function table() {
  const folder = path.resolve('i18n');
  const files = () => readdirSync(folder).filter((name) => name.endsWith('.json'));
  const read = (name: string) => JSON.parse(readFileSync(path.join(folder, name), 'utf8')) as Rows;
  return (rows ??= new Map(files().flatMap((name) => Object.entries(read(name)))));
}

/** Translates a fixed sentence for push messages. Elsewhere the app does that. */
export function phraseIn(locale: Locale, text: string): string {
  const known = (part: string) => table().get(part)?.[locale];
  // A line may be a label with its value: "새로운배달비: 20,000₫".
  const line = (one: string) =>
    one
      .split(': ')
      .map((part) => known(part) ?? part)
      .join(': ');
  return known(text) ?? text.split('\n').map(line).join('\n');
}
