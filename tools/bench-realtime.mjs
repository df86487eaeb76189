// How long a realtime write takes to reach a second client: node tools/bench-realtime.mjs http://localhost:8100
import { initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithCustomToken } from 'firebase/auth';
import { get, getDatabase, onValue, ref, remove, set } from 'firebase/database';

const origin = process.argv[2] ?? `http://localhost:${process.env.PORT ?? 8100}`;
const writes = 1000;

async function signedIn(email) {
  const answer = await fetch(`${origin}/api/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email, password: 'tovelo1234' }),
  });
  const { firebase_token: token } = await answer.json();
  const app = initializeApp({ apiKey: 'any', projectId: 'tovelo', databaseURL: `${origin}?ns=tovelo` }, email);
  connectAuthEmulator(getAuth(app), origin, { disableWarnings: true });
  await signInWithCustomToken(getAuth(app), token);
  return getDatabase(app);
}

const [customer, owner] = await Promise.all(['customer@tovelo.test', 'owner@tovelo.test'].map(signedIn));
const path = 'bench/write';
const written = ref(customer, path);
let arrived = () => undefined;
onValue(ref(owner, path), (now) => arrived(now.val()));
await get(ref(owner, 'bench/ready'));

const delays = [];
for (let n = 0; n < writes; n++) {
  const start = performance.now();
  await new Promise((resolve) => {
    arrived = (value) => value === n && resolve();
    void set(written, n);
  });
  delays.push(performance.now() - start);
}
await remove(written);

delays.sort((a, b) => a - b);
console.log(JSON.stringify({ median: delays[writes / 2], p99: delays[writes * 0.99], writes }));
process.exit();
