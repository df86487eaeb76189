import type { FastifyInstance } from 'fastify';

/** Stands where the operator's own site would be, which is no part of the app. */
const page = `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Administration</title>
<style>
  body { max-width: 420px; margin: 20vh auto; padding: 0 20px; color: #211b18; font: 16px/1.5 system-ui, sans-serif; }
</style>
<h1>Administration</h1>
<p>The operator works here on a site of its own. This city has none; a real deployment names its address.</p>
</html>`;

export function admin(app: FastifyInstance): void {
  app.get('/sandbox/admin', (_request, reply) => reply.type('text/html').send(page));
}
