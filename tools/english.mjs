// npm run english -- src/app/checkout/placing/placing.ts
// Prints a file, or several, with the English behind each Korean text.
import { readFileSync, statSync } from 'node:fs';
import path from 'node:path';

import { giveUp, root, run } from './common.mjs';

const files = process.argv.slice(2);
if (!files.length) giveUp('npm run english -- src/app/checkout/placing/placing.ts [more files …]');
const missing = files.find((file) => !statSync(file, { throwIfNoEntry: false })?.isFile());
if (missing) giveUp(`There is no file "${missing}".`);

run('node', ['tools/texts.mjs']);
const rows = Object.entries(JSON.parse(readFileSync(path.join(root, 'src/assets/i18n/en.json'), 'utf8')));

// A text that is broken into lines has "\n" there, or "\\n" where a template stands in a string.
const gap = /(?:\s|\\+n)+/g;
const inOneLine = (text) => text.replace(gap, ' ').trim();
const english = new Map(rows.map(([korean, text]) => [inOneLine(korean), inOneLine(text)]));
const texts = [...english.keys()]
  .filter((text) => /[가-힣]/.test(text))
  .sort((a, b) => b.length - a.length)
  .map((text) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&').replaceAll(' ', gap.source));
const known = new RegExp(`(?<![가-힣])(${texts.join('|')})(?![가-힣])['"\`]?`, 'g');
const green = (text) => (process.stdout.isTTY ? `\x1b[32m${text}\x1b[39m` : text);

for (const file of files) {
  if (files.length > 1) console.log(`\n${file}\n`);
  const withEnglish = (found, text) => `${found} ${green(`/* ${english.get(inOneLine(text))} */`)}`;
  process.stdout.write(readFileSync(file, 'utf8').replace(known, withEnglish));
}
