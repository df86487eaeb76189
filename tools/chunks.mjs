// Angular writes a script for each set of pages that share something: a shop's link needed eighty, six at a time.
// Here, what the pages that people open first have in common is put together; each gets by with a dozen.
import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

const firstPages = [
  'shop/page/shop-page',
  'shop/product/product-page',
  'home/lists/category-shops-page',
  'home/lists/around-page',
  'home/feed/feed-page',
  'home/news/promotion-page',
  'checkout/page/checkout-page',
  'orders/tab/order-tab',
  'chat/room-page',
].map((page) => `src/app/${page}.ts`);

/** Code that so many of these pages need goes into the common script: one script less is worth its few kilobytes. */
const common = 4;
/** Most people tap this page first: all that it shares goes into the common script. */
const tappedFirst = firstPages.indexOf('src/app/home/lists/category-shops-page.ts');

/**
 * It shares a little with each of these pages. What it doesn't need gets scripts of its own, or it would load them all.
 */
const editorPage = 'src/app/shop-manage/catalogue/shop/shop-editor-page.ts';

async function gather(folder) {
  const { rolldown } = await import('rolldown');
  const statsFile = path.join(folder, 'stats.json');
  const { outputs } = JSON.parse(readFileSync(statsFile, 'utf8'));
  const scripts = Object.keys(outputs).filter((name) => name.endsWith('.js'));
  const scriptOf = (source) => {
    const found = scripts.find((name) => outputs[name].entryPoint === source);
    expect(found, `${source} to have a script of its own`);
    return found;
  };
  const needs = (name, seen = new Set()) => {
    if (seen.has(name) || !outputs[name]) return seen;
    seen.add(name);
    for (const { kind, path: next } of outputs[name].imports) if (kind === 'import-statement') needs(next, seen);
    return seen;
  };

  const main = scriptOf('src/main.ts');
  const start = needs(main);
  expect(start.size > 1, 'the main script to import others, as stats.json tells');
  const pages = firstPages.map((page) => needs(scriptOf(page)));
  const editor = needs(scriptOf(editorPage));
  const groupOf = (file) => {
    const name = path.basename(file);
    if (start.has(name)) return 'main';
    const users = pages.flatMap((page, i) => (page.has(name) ? [i] : []));
    if (!users.length) return null;
    const isCommon = users.length >= common || (users.length > 1 && users.includes(tappedFirst));
    const group = isCommon ? 'common' : `pages-${users.join('')}`;
    return editor.has(name) ? `${group}-editor` : group;
  };

  const bundle = await rolldown({
    input: { main: path.join(folder, main) },
    preserveEntrySignatures: 'allow-extension',
    treeshake: false,
    logLevel: 'warn',
  });
  const { output } = await bundle.generate({
    minify: { mangle: false, compress: false },
    entryFileNames: '[name]-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    codeSplitting: { includeDependenciesRecursively: false, groups: [{ name: groupOf, debugName: 'first pages' }] },
  });
  await bundle.close();

  for (const name of scripts) rmSync(path.join(folder, name), { force: true });
  for (const { fileName, code } of output) writeFileSync(path.join(folder, fileName), code);
  rmSync(statsFile);
  startWith(path.join(folder, 'index.html'), main, output.find(({ isEntry }) => isEntry).fileName);
}

/** Starts the page with the new main script, and allows the changed inline script by its new hash. */
function startWith(index, before, now) {
  const hash = (text) => createHash('sha256').update(text).digest('base64');
  const page = readFileSync(index, 'utf8').replace(/<link rel="modulepreload"[^>]*>/g, '');
  const [, script] = page.match(new RegExp(`<script>((?:(?!</script>)[^])*${before}[^]*?)</script>`)) ?? [];
  const isGuarded = page.includes('Content-Security-Policy');
  expect(script || !isGuarded, `a script in index.html that starts ${before}`);
  const icon = '<link rel="icon"';
  const changes = [
    ...(isGuarded ? [[hash(script), hash(script.replace(before, now))]] : []),
    [before, now],
    [icon, `<link rel="modulepreload" href="${now}">\n    ${icon}`],
  ];
  const started = changes.reduce((text, [old, next]) => {
    expect(text.includes(old), `"${old}" in index.html`);
    return text.replace(old, next);
  }, page);
  writeFileSync(index, started);
}

/** What Angular builds may look different one day. Better no build than one that doesn't start, or starts slowly. */
function expect(found, what) {
  if (found) return;
  console.error(`tools/chunks.mjs expected ${what}. Angular builds something else now: this file has to follow.`);
  process.exit(1);
}

await gather(process.argv[2]);
