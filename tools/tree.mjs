// npm run tree -- transaction/orders: what the running city's realtime database holds there; all of it without a path.
const origin = `http://localhost:${process.env.PORT ?? 8100}`;
const path = encodeURIComponent(process.argv[2] ?? '');

try {
  const answer = await fetch(`${origin}/sandbox/tree?path=${path}`);
  if (!answer.ok) throw new Error(`The city answers ${answer.status}: ${await answer.text()}`);
  console.log(JSON.stringify(await answer.json(), null, 2));
} catch (error) {
  const none = `No city runs at ${origin}. Start one with npm start, or set PORT to that of yours.`;
  console.error(error.cause?.code === 'ECONNREFUSED' ? none : error);
  process.exitCode = 1;
}
