/*
 * Answers requests with files from a built app's folder, and with index.html for paths without an
 * extension that match no file. A path is decoded, checked to lie in the folder and then loaded
 * through a cache in memory that holds plain and packed bytes. The request's headers decide which
 * of these bytes go out, or whether a 304 is enough.
 */
import type { FastifyReply, FastifyRequest } from 'fastify';
import { existsSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';
import { brotliCompressSync, constants, gzipSync } from 'node:zlib';

const types: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript; charset=utf-8',
  css: 'text/css; charset=utf-8',
  json: 'application/json; charset=utf-8',
  webmanifest: 'application/manifest+json',
  svg: 'image/svg+xml',
  txt: 'text/plain; charset=utf-8',
  png: 'image/png',
  jpg: 'image/jpeg',
  ico: 'image/x-icon',
  mp3: 'audio/mpeg',
  woff2: 'font/woff2',
};
/**
 * Images other than SVG, sound and fonts go out as they are.
 */
const packable = /^(text|application)\/|svg/;

/** The names of built files end in a hash, like `main-6TBO7YXD.js`, and change with their content. */
const isLasting = (name: string) => /[.-](?=[\w-]*[A-Z\d])[\w-]{8}\.(js|css)$/.test(name);

/**
 * Brotli's default quality, 11, is far slower than 5, and this packing happens while a request
 * waits.
 */
const quick = { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } };

/** The `.br` file that the build writes beside a file. It is smaller than what there is time to make here. */
function packedCopy(file: string): Buffer | undefined {
  const copy = `${file}.br`;
  // A copy older than its file is passed over, since it may hold the content of an earlier build.
  return existsSync(copy) && statSync(copy).mtimeMs >= statSync(file).mtimeMs ? readFileSync(copy) : undefined;
}

interface Packed {
  changed: number;
  plain: Buffer;
  br?: Buffer;
  gzip?: Buffer;
}

/** Serves the built app; every path that is no file is one of the app's pages. */
export function appFiles(folder: string): (request: FastifyRequest, reply: FastifyReply) => unknown {
  const root = path.resolve(folder);
  const known = new Map<string, Packed>();

  const load = (file: string, type: string): Packed => {
    const changed = statSync(file).mtimeMs;
    const kept = known.get(file);
    // A new modification time makes the entry stale, so a rebuild shows without a restart.
    if (kept?.changed === changed) return kept;
    const plain = readFileSync(file);
    const packed = packable.test(type)
      ? { changed, plain, br: packedCopy(file) ?? brotliCompressSync(plain, quick), gzip: gzipSync(plain) }
      : { changed, plain };
    known.set(file, packed);
    return packed;
  };

  return (request, reply) => {
    // The request has only a path, and URL needs some host to parse it.
    const { pathname } = new URL(request.url, 'http://city');
    let asked: string;
    try {
      // Decoding throws on a broken escape such as %zz, which ends in a 404.
      asked = path.join(root, decodeURIComponent(pathname));
    } catch {
      return reply.code(404).send({ message: 'Not found.' });
    }
    // The separator matters: without it, a sibling folder such as dist-old would pass as lying
    // inside dist.
    const isInside = asked.startsWith(root + path.sep);
    const isFile = isInside && existsSync(asked) && statSync(asked).isFile();
    // A missing script must not get index.html, which the browser would try to run as code.
    if (!isFile && path.extname(pathname)) return reply.code(404).send({ message: 'Not found.' });
    const file = isFile ? asked : path.join(root, 'index.html');
    if (!existsSync(file)) return reply.code(404).send({ message: 'The app is not built.' });

    const type = types[path.extname(file).slice(1)] ?? 'application/octet-stream';
    const { plain, br, gzip } = load(file, type);
    const takes = String(request.headers['accept-encoding'] ?? '');
    const [encoding, content] =
      br && takes.includes('br') ? ['br', br] : gzip && takes.includes('gzip') ? ['gzip', gzip] : ['', plain];
    const lasting = isLasting(file) ? 'public, max-age=31536000, immutable' : 'no-cache';
    // Length and time of the plain file make the tag, so it can be compared before any encoding is
    // chosen for the headers.
    const etag = `"${plain.length}-${Math.round(statSync(file).mtimeMs)}"`;
    void reply.headers({ 'cache-control': lasting, etag, vary: 'accept-encoding' });
    if (request.headers['if-none-match'] === etag) return reply.code(304).send();
    if (encoding) void reply.header('content-encoding', encoding);
    return reply.type(type).send(content);
  };
}
