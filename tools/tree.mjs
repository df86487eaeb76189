// npm run tree -- transaction/orders: what the running city's realtime database holds there.
const origin = `http://localhost:${process.env.PORT ?? 8100}`;
const path = (process.argv[2] ?? '').replace(/^\/+|\/+$/g, '');

async function post(url, body) {
  const answer = await fetch(origin + url, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  });
  if (!answer.ok) throw new Error(`${url} answers ${answer.status}: ${await answer.text()}`);
  return answer.json();
}

try {
  const { firebase_token: token } = await post('/api/login', { email: 'manager@tovelo.test', password: 'tovelo1234' });
  const { idToken } = await post('/identitytoolkit.googleapis.com/v1/accounts:signInWithCustomToken', { token });
  const answer = await fetch(`${origin}/${path}/.json?auth=${idToken}`);
  console.log(JSON.stringify(await answer.json(), null, 2));
} catch (error) {
  console.error(error.cause?.code === 'ECONNREFUSED' ? `No city runs at ${origin}. Start one: npm start` : error);
  process.exitCode = 1;
}
