// What the commands share: installing what is missing, building when something changed, finding a browser.
import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { brotliCompressSync, constants } from 'node:zlib';

export const root = path.resolve(import.meta.dirname, '..');

const stamps = path.join(root, '.cache');

export function run(command, args, options = {}) {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (status !== 0) process.exit(status ?? 1);
}

/** Ends the command with a message for whoever typed it. */
export function giveUp(words) {
  console.error(words);
  process.exit(1);
}

export const thereIsNo = (what, asked, others) =>
  giveUp(`There is no ${what} "${asked}". There are: ${others.join(', ')}`);

/** Ends this command with npm. Some shells, such as Debian's, stand between the two and end alone. */
export function endWithNpm() {
  const { env, ppid } = process;
  if (env.npm_command) setInterval(() => process.ppid === ppid || process.kill(process.pid), 500).unref();
}

function stampIs(name, value) {
  const file = path.join(stamps, name);
  return existsSync(file) && readFileSync(file, 'utf8') === value;
}

function stamp(name, value) {
  mkdirSync(stamps, { recursive: true });
  writeFileSync(path.join(stamps, name), value);
}

const hash = (text) => createHash('sha1').update(text).digest('hex');

/** Installs the packages that the lock file names, unless they are here. */
export function installed() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  // What the packages need of these; 21 won't do at all.
  const least = { 20: 19, 21: Infinity, 22: 13 };
  if (major < 20 || minor < least[major])
    giveUp(`Tovelo needs Node.js 20.19, 22.13, 24 or later; this is ${process.versions.node}.`);
  if (isInstalled()) return;
  console.log('Installing packages …');
  // In a shell, as Windows starts npm nowhere else.
  run('npm ci --no-audit --no-fund --loglevel=error', [], { shell: true });
}

const packages = (lockFile) => Object.entries(JSON.parse(readFileSync(path.join(root, lockFile), 'utf8')).packages);

/** npm notes what it has installed; what is optional may be missing there. */
function isInstalled() {
  const noted = 'node_modules/.package-lock.json';
  if (!existsSync(path.join(root, noted))) return false;
  const here = new Map(packages(noted).map(([name, { version }]) => [name, version]));
  return packages('package-lock.json').every(
    ([name, { version, optional }]) => !name || optional || here.get(name) === version,
  );
}

/** The script of a package's command, to be run by Node.js: Windows starts the command itself only in a shell. */
export function bin(command) {
  const [folder, { bin }] = packages('package-lock.json').find(([, { bin }]) => bin?.[command]);
  return path.join(folder, bin[command]);
}

/** One text that changes when any file that the build reads changes. */
function sources() {
  const parts = [];
  const walk = (name) => {
    const full = path.join(root, name);
    const stat = statSync(full);
    if (stat.isDirectory()) {
      if (name !== path.join('src', 'assets', 'i18n'))
        readdirSync(full)
          .sort()
          .forEach((child) => walk(path.join(name, child)));
    } else if (!name.endsWith('.spec.ts')) parts.push(`${name}:${hash(readFileSync(full))}`);
  };
  [
    'src',
    'i18n',
    'angular.json',
    'ngsw-config.json',
    'tools/chunks.mjs',
    'tsconfig.json',
    'tsconfig.app.json',
    'package-lock.json',
  ].forEach(walk);
  return hash(parts.join('\n'));
}

/**
 * Builds the app for the city into `dist-city/`, or with the gallery of shared pieces into `dist-gallery/`, unless that is
 * up to date. `dist/` is for deployments alone: neither is ever taken for the other.
 */
export function built(configuration = 'production') {
  const isGallery = configuration === 'gallery';
  const folder = path.join(root, isGallery ? 'dist-gallery' : 'dist-city');
  const now = sources();
  if (existsSync(path.join(folder, 'index.html')) && stampIs(`built-${configuration}`, now)) return folder;
  console.log('Building the app …');
  // Marked as out of date first, so that a build that was stopped doesn't count.
  stamp(`built-${configuration}`, '');
  const options = { stdio: ['ignore', process.env.VERBOSE ? 'inherit' : 'ignore', 'inherit'] };
  if (isGallery) compile(configuration, options);
  else build(folder, configuration, options);
  stamp(`built-${configuration}`, now);
  return folder;
}

function compile(configuration, options) {
  run('node', ['tools/texts.mjs']);
  run('node', [bin('ng'), 'build', `--configuration=${configuration}`, '--stats-json', '--progress=false'], options);
}

/** What Angular builds, in fewer scripts and packed; the service worker's list follows the files. */
export function build(folder, configuration, { isPacked = true, ...options } = {}) {
  compile(configuration, options);
  run('node', ['tools/chunks.mjs', folder]);
  run('node', [bin('ngsw-config'), path.relative(root, folder), 'ngsw-config.json']);
  if (isPacked) pack(folder);
}

/** Puts a packed copy beside each text file, so that no web server has to pack it. */
export function pack(folder) {
  const quality = { params: { [constants.BROTLI_PARAM_QUALITY]: 11 } };
  for (const entry of readdirSync(folder, { recursive: true, withFileTypes: true })) {
    const file = path.join(entry.parentPath, entry.name);
    if (entry.isFile() && /\.(js|css|html|json|svg)$/.test(entry.name) && statSync(file).size > 1000) {
      writeFileSync(`${file}.br`, brotliCompressSync(readFileSync(file), quality));
    }
  }
}

/**
 * The address of a Chromium: a setting, or one on the PATH, best the one without a window, which does half the work.
 * Where none is found it installs one; nothing for Playwright's own, which that finds by itself.
 */
export function browser() {
  const find = () =>
    process.env.CHROMIUM ??
    onPath('chromium-headless-shell') ??
    onPath('chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable');
  // Not where Playwright's own browser was used before: if that is gone, it is installed again below.
  if (!find() && !stampIs('browser', 'own')) {
    console.log('Looking for a browser, or installing one …');
    fromDebian('chromium-headless-shell', 'fonts-noto-core', 'fonts-noto-cjk');
  }
  const here = find();
  if (here) return here;
  run('node', [bin('playwright'), 'install', '--only-shell', 'chromium']);
  // This browser may lack libraries, which Debian's package would bring along.
  const start = `require('@playwright/test').chromium.launch().then((browser) => browser.close())`;
  if (spawnSync('node', ['-e', start], { cwd: root }).status === 0) stamp('browser', 'own');
  return undefined;
}

/** The path of the driver of WebKit, the engine of every iPhone, or undefined. Debian's packages bring one. */
export function webkit() {
  const find = () => onPath('Xvfb') && onPath('WebKitWebDriver');
  const found = find() || (fromDebian('webkit2gtk-driver', 'xvfb') && find());
  if (!found) console.log('No WebKit can be had here: the journey on an iPhone is left out.');
  return found || undefined;
}

/** Installs packages where this is a Debian that lets us. */
function fromDebian(...packages) {
  if (process.getuid?.() !== 0 || spawnSync('apt-get', ['--version']).status !== 0) return false;
  spawnSync('apt-get', ['update'], { stdio: 'ignore' });
  spawnSync('apt-get', ['install', '-y', '--no-install-recommends', ...packages], { stdio: 'ignore' });
  return true;
}

const onPath = (...names) =>
  names
    .flatMap((name) => (process.env.PATH ?? '').split(path.delimiter).map((folder) => path.join(folder, name)))
    .find((file) => existsSync(file));

/** Any port, or the wanted one; fails where that is taken. */
export function freePort(wanted = 0, host) {
  return new Promise((resolve, reject) => {
    const server = net.createServer();
    server.once('error', reject);
    server.listen(wanted, host, () => {
      const { port } = server.address();
      server.close(() => resolve(port));
    });
  });
}

/** Where people find the city. */
export function cityPort() {
  const port = process.env.PORT ?? 8100;
  const taken = `Port ${port} isn't free: perhaps Tovelo runs there already. Set PORT to take another.`;
  // Browsers look for localhost at ::1, too. On macOS that can be free while the city's own address is taken.
  return freePort(Number(port))
    .then((free) => freePort(free, '0.0.0.0'))
    .catch(({ code }) => giveUp(code === 'ERR_SOCKET_BAD_PORT' ? `PORT is a number like 8200, not "${port}".` : taken));
}

/** A city of its own on a free port; ends with `stop()`. */
export async function startCity({ dist, port } = {}) {
  const at = port ?? (await freePort());
  const child = spawn('node', ['--import', 'tsx', 'sandbox/main.ts'], {
    cwd: root,
    env: { ...process.env, PORT: String(at), ...(dist && { DIST: dist }) },
    stdio: ['ignore', 'ignore', 'inherit'],
  });
  const stop = () => child.kill();
  process.once('exit', stop);
  // Without these a signal, or a terminal that closes, would leave it running.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.once(signal, () => process.exit());
  const origin = `http://localhost:${at}`;
  for (let tries = 0; tries < 200; tries++) {
    try {
      await fetch(`${origin}/api/app-infos/tovelo?platform=web`);
      return { origin, stop };
    } catch {
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
  stop();
  throw new Error('The sandbox did not start.');
}

/** Puts a value where the app keeps its own. */
export async function remember(page, key, value) {
  await page.evaluate(
    ([key, value]) =>
      new Promise((resolve, reject) => {
        const open = indexedDB.open('tovelo', 1);
        open.onupgradeneeded = () => open.result.createObjectStore('values');
        open.onerror = () => reject(open.error);
        open.onsuccess = () => {
          const write = open.result.transaction('values', 'readwrite');
          write.objectStore('values').put(value, key);
          write.oncomplete = () => (open.result.close(), resolve());
          write.onerror = () => reject(write.error);
        };
      }),
    [key, value],
  );
}

/** Makes the page's phone one on which this person has signed in. It must be at an address of the city. */
export async function signIn(page, origin, person) {
  const answer = await fetch(`${origin}/api/login`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify({ email: `${person}@tovelo.test`, password: 'tovelo1234' }),
  });
  const { user, token } = await answer.json();
  await remember(page, 'tovelo:current_user', user);
  await remember(page, 'tovelo:token', token);
}
