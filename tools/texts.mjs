// The texts: i18n/<room>.json holds a row for each key, the Korean text, with its other five languages.
//   node tools/texts.mjs           writes src/assets/i18n/<language>.json where something changed, and
//                                  first/<language>.json with the few that the home page shows at once
//   node tools/texts.mjs --watch   and again whenever a row changes
//   node tools/texts.mjs --check   prints what is wrong between the rows and the code
import { spawnSync } from 'node:child_process';
import { existsSync, mkdirSync, readFileSync, readdirSync, watch, writeFileSync } from 'node:fs';
import path from 'node:path';

import { giveUp, root } from './common.mjs';

const languages = ['en', 'vi', 'ja', 'zh', 'th'];
const rowsFolder = path.join(root, 'i18n');
const tablesFolder = path.join(root, 'src/assets/i18n');
const hangul = /[\u3131-\u318e\uac00-\ud7a3]/;
const thai = /[\u0e00-\u0e7f]/;

function readRooms() {
  return readdirSync(rowsFolder)
    .filter((name) => name.endsWith('.json'))
    .sort()
    .map((name) => ({ name, rows: readRows(name) }));
}

function readRows(name) {
  try {
    return JSON.parse(readFileSync(path.join(rowsFolder, name), 'utf8'));
  } catch ({ message }) {
    return giveUp(`i18n/${name}: ${message}`);
  }
}

function writeTables() {
  const rooms = readRooms();
  const rows = Object.entries(Object.assign({}, ...rooms.map((room) => room.rows)));
  const labels = rooms.find(({ name }) => name === 'city.json').rows;
  const code = firstCode();
  const first = rows.filter(([key]) => key in labels || code.includes(key.replaceAll('\n', '\\n')));
  writeLanguages(tablesFolder, rows, ['ko', ...languages]);
  writeLanguages(path.join(tablesFolder, 'first'), first, languages);
}

function writeLanguages(folder, rows, codes) {
  mkdirSync(folder, { recursive: true });
  for (const language of codes) {
    const table = Object.fromEntries(rows.map(([key, row]) => [key, language === 'ko' ? key : row[language]]));
    const file = path.join(folder, `${language}.json`);
    const text = JSON.stringify(table);
    if (!existsSync(file) || readFileSync(file, 'utf8') !== text) writeFileSync(file, text);
  }
}

/** All code that comes with the first download: what `main.ts` imports, and what that imports in turn. */
function firstCode() {
  const sources = new Map();
  const read = (file) => {
    if (sources.has(file) || !existsSync(file)) return;
    const source = readFileSync(file, 'utf8');
    sources.set(file, source);
    for (const [, from] of source.matchAll(/^(?:import|export)(?! type)[^;'"]*'([@.][^']+)'/gm)) {
      read(`${from.startsWith('@/') ? path.join(root, 'src/app', from.slice(2)) : path.resolve(file, '..', from)}.ts`);
    }
    for (const [, from] of source.matchAll(/templateUrl: '([^']+)'/g)) read(path.resolve(file, '..', from));
  };
  read(path.join(root, 'src/main.ts'));
  return [...sources.values()].join('\n');
}

/**
 * Every text that the code holds, with its place. `kind` tells how it stands there: `key` for a whole
 * literal, `translated` for one beside its other languages, `piece` for a part of a composed one, `bare` for words
 * of a template that nothing looks up.
 */
async function textsInCode(files, isWanted) {
  const { default: ts } = await import('typescript');
  const angular = await import('@angular/compiler');
  const found = [];

  const template = (source, file, firstLine = 1) => {
    const add = (text, kind, node) => {
      if (!isWanted(text)) return;
      const start = node?.sourceSpan.start ?? 0;
      const line = firstLine + (start.line ?? source.slice(0, start).split('\n').length - 1);
      found.push({ text, kind, place: `${file}:${line}` });
    };
    const seen = new Set();
    const walk = (node, near) => {
      if (!node || typeof node !== 'object' || seen.has(node)) return;
      seen.add(node);
      const here = node.sourceSpan ? node : near;
      if (node instanceof angular.TmplAstText) add(node.value.trim(), 'bare', here);
      else if (node instanceof angular.TmplAstTextAttribute) add(node.value, 'key', here);
      else if (node instanceof angular.LiteralPrimitive) {
        if (typeof node.value === 'string') add(node.value, 'key', here);
      } else if (node instanceof angular.TemplateLiteral) {
        const kind = node.expressions.length ? 'piece' : 'key';
        for (const element of node.elements) add(element.text, kind, here);
      } else if (node instanceof angular.Interpolation) {
        for (const text of node.strings) add(text.trim(), 'bare', here);
      }
      for (const [name, child] of Object.entries(node)) {
        if (name.endsWith('Span') || name === 'span' || name === 'i18n') continue;
        if (Array.isArray(child)) for (const one of child) walk(one, here);
        else walk(child, here);
      }
    };
    walk({ nodes: angular.parseTemplate(source, file, { preserveWhitespaces: false }).nodes });
  };

  const script = (source, file) => {
    const tree = ts.createSourceFile(file, source, ts.ScriptTarget.Latest, true);
    const lineOf = (node) => tree.getLineAndCharacterOfPosition(node.getStart()).line + 1;
    const add = (text, kind, node) => {
      if (isWanted(text)) found.push({ text, kind, place: `${file}:${lineOf(node)}` });
    };
    const walk = (node) => {
      if (ts.isStringLiteral(node) || ts.isNoSubstitutionTemplateLiteral(node)) {
        const owner = node.parent;
        if (ts.isPropertyAssignment(owner) && owner.name.getText() === 'template' && isComponent(owner.parent)) {
          template(node.text, file, lineOf(node));
        } else add(node.text, isPiece(node) ? 'piece' : isTranslated(node) ? 'translated' : 'key', node);
      } else if (ts.isTemplateHead(node) || ts.isTemplateMiddle(node) || ts.isTemplateTail(node)) {
        add(node.text, isTranslated(node) ? 'translated' : 'piece', node);
      } else if (ts.isIdentifier(node)) add(node.text, 'key', node);
      else ts.forEachChild(node, walk);
    };
    const isComponent = (object) =>
      ts.isCallExpression(object.parent) && object.parent.expression.getText() === 'Component';
    const isTranslated = (node) =>
      node.text.includes('|') || thai.test(ts.findAncestor(node, ts.isStatement).getText());
    const isPiece = (node) =>
      ts.isBinaryExpression(node.parent) && node.parent.operatorToken.kind === ts.SyntaxKind.PlusToken;
    walk(tree);
  };

  for (const file of files) {
    const source = readFileSync(path.join(root, file), 'utf8');
    if (!isWanted(source)) continue;
    if (file.endsWith('.html')) template(source, file);
    else script(source, file);
  }
  return found;
}

/**
 * What all but Koreans read in Korean of what the backend says in rooms. It is kept there in Korean, and the app looks for
 * the phrases that it knows.
 */
async function faultsInRooms(rows) {
  const { tsImport } = await import('tsx/esm/api');
  const load = (file) => tsImport(`../${file}`, import.meta.url);
  const texts = 'src/app/shared/text';
  // For the pipes beside the function that is wanted.
  await import('@angular/compiler');
  const { translatePhrases } = await load(`${texts}/translate-message.ts`);
  const { noticePhrases } = await load(`${texts}/notice-phrases.ts`);
  const { messagePhrases } = await load(`${texts}/message-phrases.ts`);
  const { saidInRooms } = await load('sandbox/said-in-rooms.ts');
  const { all, plain } = saidInRooms();

  const english = { instant: (phrase) => rows[phrase]?.en ?? phrase };
  const faults = (said, phrases, file) => {
    const left = said.flatMap((text) => translatePhrases(text, phrases, english).match(/[가-힣][^:\n]*/g) ?? []);
    return [...new Set(left)].map((text) => {
      const row = text in rows ? '' : ', and its row to i18n/shared.json';
      return `The backend says ${JSON.stringify(text)} in rooms, where everybody reads it in Korean: add it to ${texts}/${file}${row}`;
    });
  };
  return [
    ...faults([...all, ...plain], noticePhrases, 'notice-phrases.ts'),
    ...faults([...plain], messagePhrases, 'message-phrases.ts'),
  ];
}

async function check() {
  const faults = [];
  const rooms = readRooms();
  const roomOf = new Map();
  const placeholders = (text) => (text.match(/\{\{\s*\w+\s*\}\}/g) ?? []).sort().join();

  for (const { name, rows } of rooms) {
    for (const [key, row] of Object.entries(rows)) {
      const at = `i18n/${name}: ${JSON.stringify(key)}`;
      if (roomOf.has(key)) faults.push(`${at} is also in i18n/${roomOf.get(key)}`);
      else roomOf.set(key, name);
      const missing = languages.filter((language) => typeof row[language] !== 'string');
      if (missing.length) faults.push(`${at} lacks ${missing.join(', ')}`);
      const wanted = placeholders(languages.map((language) => row[language]).find((text) => /\{\{/.test(text)) ?? '');
      const different = languages.filter((language) => placeholders(row[language] ?? '') !== wanted);
      if (!missing.length && different.length) faults.push(`${at} lacks ${wanted} in ${different.join(', ')}`);
    }
  }

  const untranslatedFile = path.join(rowsFolder, 'untranslated.txt');
  const untranslated = new Set(
    existsSync(untranslatedFile)
      ? readFileSync(untranslatedFile, 'utf8')
          .split('\n')
          .filter(Boolean)
          .map((line) => line.replaceAll('\\n', '\n'))
      : [],
  );
  for (const key of untranslated) {
    if (roomOf.has(key))
      faults.push(`i18n/untranslated.txt: ${JSON.stringify(key)} has a row in i18n/${roomOf.get(key)}`);
  }

  const foreignKeys = [...roomOf.keys()].filter((key) => !hangul.test(key));
  const isWanted = (text) => hangul.test(text) || foreignKeys.some((key) => text.includes(key));
  const files = ['src/app', 'sandbox']
    .flatMap((folder) => readdirSync(path.join(root, folder), { recursive: true }).map((name) => `${folder}/${name}`))
    .filter((file) => /\.(ts|html)$/.test(file) && !file.endsWith('.spec.ts'))
    .sort();
  const texts = await textsInCode(files, isWanted);

  const used = new Set(texts.map(({ text }) => text));
  for (const [key, name] of roomOf) {
    if (!used.has(key)) faults.push(`i18n/${name}: ${JSON.stringify(key)} is used nowhere`);
  }
  for (const { text, kind, place } of texts) {
    if (!hangul.test(text) || untranslated.has(text)) continue;
    // The city's shops and dishes stand there in all their languages; what else it says is looked up by the app.
    if (place.startsWith('sandbox') && kind === 'translated') continue;
    if (kind === 'piece') {
      // Each line is looked up alone, and so is the label before a value.
      const parts = text.split('\n').map((line) => line.replace(/: *$/, '').trim());
      const unknown = parts.filter((part) => hangul.test(part) && !roomOf.has(part) && !untranslated.has(part));
      for (const part of unknown) faults.push(`${place}: ${JSON.stringify(part)} has no row`);
      continue;
    }
    if (kind === 'bare') faults.push(`${place}: ${JSON.stringify(text)} stands in the template without a look-up`);
    else if (!roomOf.has(text)) faults.push(`${place}: ${JSON.stringify(text)} has no row`);
  }

  faults.push(...(await faultsInRooms(Object.assign({}, ...rooms.map(({ rows }) => rows)))));

  for (const fault of faults) console.error(fault);
  if (faults.length) {
    console.error(
      `\n${faults.length} faults. Rows stand in i18n/; a text that is never translated, in i18n/untranslated.txt.`,
    );
    process.exit(1);
  }
}

if (process.argv.includes('--check')) await check();
else writeTables();

if (process.argv.includes('--watch')) {
  let timer;
  watch(rowsFolder, () => {
    clearTimeout(timer);
    // In a process of its own, as a mistake in a row ends it.
    timer = setTimeout(() => spawnSync('node', [import.meta.filename], { stdio: 'inherit' }), 100);
  });
}
