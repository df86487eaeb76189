import type { FastifyInstance, FastifyReply } from 'fastify';
import { readFileSync } from 'node:fs';
import path from 'node:path';
import sharp from 'sharp';
import { draw } from './pictures';

const forLong = 'public, max-age=31536000, immutable';
const folder = path.join(import.meta.dirname, 'videos');

/** Sends the asked part of a file: players fetch videos in pieces. */
function sendPart(reply: FastifyReply, file: Buffer, range?: string): FastifyReply {
  const [, first = '', last = ''] = /^bytes=(\d*)-(\d*)$/.exec(range ?? '') ?? [];
  void reply.header('accept-ranges', 'bytes');
  if (!first && !last) return reply.send(file);
  const from = first ? Number(first) : Math.max(0, file.length - Number(last));
  const to = first && last ? Math.min(Number(last), file.length - 1) : file.length - 1;
  if (from > to) return reply.code(416).header('content-range', `bytes */${file.length}`).send();
  void reply.code(206).header('content-range', `bytes ${from}-${to}/${file.length}`);
  return reply.send(file.subarray(from, to + 1));
}

/** Each film is a single piece of four seconds behind a head that tells how to play it. */
function playlist(name: string, film: Buffer): string {
  const head = film.indexOf('sidx') - 4;
  return `#EXTM3U
#EXT-X-VERSION:7
#EXT-X-TARGETDURATION:4
#EXT-X-MEDIA-SEQUENCE:0
#EXT-X-PLAYLIST-TYPE:VOD
#EXT-X-MAP:URI="${name}.mp4",BYTERANGE="${head}@0"
#EXTINF:4.000000,
#EXT-X-BYTERANGE:${film.length - head}@${head}
${name}.mp4
#EXT-X-ENDLIST
`;
}

/** One set for all cities of a process: journeys start many. */
const pictures = new Map<string, Promise<Buffer>>();

/** The drawn pictures and the short films of the shops. A picture's address says all about it, so it never changes. */
export function media(app: FastifyInstance): void {
  app.get<{ Params: { name: string }; Querystring: Record<string, string | string[]> }>(
    '/pictures/:name',
    async (request, reply) => {
      const query = Object.fromEntries(Object.entries(request.query).map(([key, value]) => [key, String(value)]));
      // As bitmaps, like real photos: a phone would parse drawings on the thread that also scrolls.
      const picture =
        pictures.get(request.url) ??
        sharp(Buffer.from(draw(request.params.name.replace(/\.webp$/, ''), query)))
          .webp({ quality: 82 })
          .toBuffer();
      if (pictures.size < 2000) pictures.set(request.url, picture);
      return reply
        .type('image/webp')
        .headers({ 'cache-control': forLong, 'access-control-allow-origin': '*' })
        .send(await picture);
    },
  );

  app.get<{ Params: { name: string } }>('/videos/:name', (request, reply) => {
    const [, name = '', kind] = /^([a-z-]+)\.(mp4|m3u8)$/.exec(request.params.name) ?? [];
    try {
      const film = readFileSync(path.join(folder, `${name}.mp4`));
      void reply.headers({ 'cache-control': forLong, 'access-control-allow-origin': '*' });
      if (kind === 'm3u8') return reply.type('application/vnd.apple.mpegurl').send(playlist(name, film));
      return sendPart(reply.type('video/mp4'), film, request.headers.range);
    } catch {
      return reply.callNotFound();
    }
  });
}
