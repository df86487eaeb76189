// npm test: everything that must hold before a change lands.
// npm run check: the first of it, which the code tells without being built or run.
import { spawn } from 'node:child_process';

import { bin, browser, built, installed, root, run, webkit } from './common.mjs';

installed();

function check(name, command, args) {
  const began = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, args, { cwd: root });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('close', (code) => {
      const seconds = ((Date.now() - began) / 1000).toFixed(1);
      console.log(`\n${code === 0 ? '✔' : '✘'} ${name} (${seconds} s)`);
      if (code === 0 && name.startsWith('units')) console.log(output.trimEnd());
      resolve(code === 0 ? '' : `✘ ${name}\n${output.trimEnd()}`);
    });
  });
}

// First, as the builds and the checks read these files.
run('node', ['tools/texts.mjs']);

const isAll = process.argv[2] !== 'code';
const checks = [
  check('formatting', 'node', [bin('prettier'), '--check', '--log-level=warn', '.']),
  check('lint', 'node', [bin('eslint'), '--max-warnings=0', '.']),
  check('import direction', 'node', [bin('depcruise'), 'src', 'sandbox']),
  check('texts', 'node', ['tools/texts.mjs', '--check']),
  check('types', 'node', [bin('tsc'), '-p', 'tsconfig.all.json']),
];
if (isAll) {
  checks.push(
    // The production build fails past its size budget.
    check('build', 'node', ['tools/prepare.mjs', 'app']),
    check('build of the gallery', 'node', ['tools/prepare.mjs', 'gallery']),
    check('browsers', 'node', ['tools/prepare.mjs', 'browsers']),
    check('units of the app', 'node', ['tools/unit.mjs']),
    check('units of the sandbox', 'node', [bin('vitest'), 'run', '--config', 'sandbox/vitest.config.ts']),
    check('orders on bad lines', 'node', ['tools/drill.mjs', 'orders=60']),
  );
} else {
  // Only here: the builds of `npm test` check these, too.
  checks.push(check('types in templates', 'node', [bin('ngc'), '-p', 'tsconfig.app.json', '--noEmit']));
}
// Last, since many see only the end of a long output.
const failures = (await Promise.all(checks)).filter(Boolean);
if (failures.length) {
  console.log(`\n${failures.join('\n\n')}`);
  process.exit(1);
}

if (isAll) {
  const env = { DIST: built(), DIST_GALLERY: built('gallery'), CHROMIUM: browser(), WEBKIT: webkit() };
  run('node', [bin('playwright'), 'test'], { env: { ...process.env, ...env } });
}
