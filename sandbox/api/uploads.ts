import multipart from '@fastify/multipart';
import type { FastifyInstance, FastifyRequest } from 'fastify';

import type { Tables } from './tables';
import { bearer, invalid, refuse } from './context';

const most = 10 * 1024 * 1024;

/** What a file is, by its first bytes; its name and declared type may say anything. */
const marks: [type: string, start: number[], offset?: number][] = [
  ['image/jpeg', [0xff, 0xd8, 0xff]],
  ['image/png', [0x89, 0x50, 0x4e, 0x47]],
  ['image/gif', [0x47, 0x49, 0x46, 0x38]],
  ['image/webp', [0x57, 0x45, 0x42, 0x50], 8],
];

const typeOf = (content: Buffer) =>
  marks.find(([, start, offset = 0]) => start.every((byte, i) => content[offset + i] === byte))?.[0];

/** Takes pictures and shows them again. */
export async function uploads(app: FastifyInstance, tables: Tables): Promise<void> {
  await app.register(multipart, { limits: { fileSize: most, files: 1 } });

  const take = async (request: FastifyRequest) => {
    if (!tables.sessions.userOf(bearer(request))) throw refuse(401, '');
    const part = await request.file().catch(() => undefined);
    if (!part) throw refuse(422, invalid);
    const content = await part.toBuffer().catch(() => undefined);
    // A file that ends right after the limit is cut there without an error.
    if (!content || part.file.truncated) throw refuse(422, '10MB 이하의 이미지만 업로드할 수 있습니다');
    const type = typeOf(content);
    if (!type) throw refuse(422, '이미지 파일만 업로드할 수 있습니다');
    // Without the host: other phones may know the city by another address.
    return `/uploads/${tables.keep({ type, content })}`;
  };

  app.post('/api/image-upload', async (request, reply) => {
    const path = await take(request);
    return reply.type('application/json').send(JSON.stringify(path));
  });
  app.post('/api/app-image-upload', async (request) => {
    const path = await take(request);
    return { path, full_url: path };
  });

  app.get<{ Params: { name: string } }>('/uploads/:name', (request, reply) => {
    const upload = tables.uploads.get(request.params.name);
    if (!upload) return reply.callNotFound();
    return reply
      .type(upload.type)
      .headers({
        'cache-control': 'public, max-age=31536000, immutable',
        'x-content-type-options': 'nosniff',
        'access-control-allow-origin': '*',
      })
      .send(upload.content);
  });
}
