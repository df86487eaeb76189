// How long a realtime write takes to reach a second client, and how long an owner waits for 200 orders:
//   node tools/bench-realtime.mjs http://localhost:8100
import { initializeApp } from 'firebase/app';
import { connectAuthEmulator, getAuth, signInWithCustomToken } from 'firebase/auth';
import { get, getDatabase, limitToLast, onValue, orderByKey, query, ref, remove, set } from 'firebase/database';

const origin = process.argv[2] ?? `http://localhost:${process.env.PORT ?? 8100}`;
const writes = 1000;

async function signedIn(name) {
  const answer = await fetch(`${origin}/api/login`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ email: 'manager@tovelo.test', password: 'tovelo1234' }),
  });
  const { firebase_token: token } = await answer.json();
  const app = initializeApp({ apiKey: 'any', projectId: 'tovelo', databaseURL: `${origin}?ns=tovelo` }, name);
  connectAuthEmulator(getAuth(app), origin, { disableWarnings: true });
  await signInWithCustomToken(getAuth(app), token);
  return getDatabase(app);
}

const [customer, owner] = await Promise.all(['customer', 'owner'].map(signedIn));
const home = 'transaction/bench';
const path = `${home}/write`;
const written = ref(customer, path);
let arrived = () => undefined;
onValue(ref(owner, path), (now) => arrived(now.val()));
await get(ref(owner, `${home}/ready`));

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

// Four shops with fifty orders each, as the owner's lists follow them.
const shops = ['a', 'b', 'c', 'd'].map((shop) => `${home}/shops/${shop}`);
const items = [1, 2, 3].map((qty) => ({ qty, product: { name: 'Bún chả', description: 'Grilled pork. '.repeat(70) } }));
const orders = Object.fromEntries(Array.from({ length: 50 }, (_, id) => [id + 1, { id, status: 1, items }]));
await Promise.all(shops.map((shop) => set(ref(customer, shop), orders)));
const begun = performance.now();
const phone = await signedIn('phone');
const arrive = (shop) =>
  new Promise((resolve) => onValue(query(ref(phone, shop), orderByKey(), limitToLast(500)), resolve));
await Promise.all(shops.map(arrive));
const lists = performance.now() - begun;
await remove(ref(customer, home));

delays.sort((a, b) => a - b);
console.log(JSON.stringify({ median: delays[writes / 2], p99: delays[writes * 0.99], writes, lists }));
process.exit();
