// npm test: everything that must hold before a change lands. Checks run side by side where they can.
import { spawn } from 'node:child_process';

import { browser, built, installed, root, run, webkit } from './common.mjs';

installed();

function check(name, command, args, env = {}) {
  const began = Date.now();
  return new Promise((resolve) => {
    const child = spawn(command, args, { cwd: root, env: { ...process.env, ...env } });
    let output = '';
    child.stdout.on('data', (text) => (output += text));
    child.stderr.on('data', (text) => (output += text));
    child.on('close', (code) => {
      const seconds = ((Date.now() - began) / 1000).toFixed(1);
      console.log(`\n${code === 0 ? '✔' : '✘'} ${name} (${seconds} s)`);
      if (code !== 0 || name.startsWith('units') || name === 'journeys') console.log(output.trimEnd());
      resolve(code === 0);
    });
  });
}

const stopUnless = (results) => {
  if (!results.every(Boolean)) process.exit(1);
};

// The builds read these, and so does each check beside them.
run('node', ['tools/texts.mjs']);

stopUnless(
  await Promise.all([
    check('formatting', 'npx', ['prettier', '--check', '--log-level=warn', '.']),
    check('lint', 'npx', ['eslint', '--max-warnings=0', '.']),
    check('import direction', 'npx', ['depcruise', 'src', 'sandbox']),
    check('types', 'npx', ['tsc', '-p', 'tsconfig.node.json', '--noEmit']),
    check('texts', 'node', ['tools/texts.mjs', '--check']),
    // The production build fails past its size budget.
    check('build', 'node', ['tools/prepare.mjs', 'app']),
    check('build of the gallery', 'node', ['tools/prepare.mjs', 'gallery']),
    check('browsers', 'node', ['tools/prepare.mjs', 'browsers']),
    check('units of the app', 'node', ['tools/unit.mjs']),
    check('units of the sandbox', 'npx', ['vitest', 'run', '--config', 'sandbox/vitest.config.ts']),
    check('orders on bad lines', 'node', ['tools/drill.mjs', 'orders=60']),
  ]),
);

const env = { DIST: built(), DIST_GALLERY: built('gallery'), CHROMIUM: browser(), WEBKIT: webkit() };
stopUnless([await check('journeys', 'npx', ['playwright', 'test'], env)]);
