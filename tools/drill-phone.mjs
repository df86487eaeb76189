// One phone of the drill, in a process of its own: a window without a screen, and a line to the city that breaks.
import { openLine } from '../src/testing/line.ts';

const { origin, role, menu, calm } = JSON.parse(process.argv[2]);
const line = await openLine(origin);

const define = (values) => {
  for (const [name, value] of Object.entries(values)) {
    Object.defineProperty(globalThis, name, { value, configurable: true });
  }
};
// The app asks its own address as it loads. Only then comes the rest, or its parts would begin to draw.
define({ location: new URL(line.origin) });
const { usePhone } = await import('../src/testing/drill/phone.ts');
define({
  window: new EventTarget(),
  document: Object.assign(new EventTarget(), { hidden: false, querySelectorAll: () => [] }),
  navigator: { onLine: true, userAgent: 'drill' },
  localStorage: { getItem: () => null, removeItem: () => undefined },
});
const { fetch } = globalThis;
/** Of some requests only the answer gets lost, and some never leave. */
let isBad = false;
const lost = (part) => isBad && Math.random() < part && Promise.reject(new TypeError('The line broke.'));
const seconds = (from, to) =>
  new Promise((resolve) => setTimeout(resolve, 1000 * (from + Math.random() * (to - from))));
globalThis.fetch = async (asked, options) => {
  const to = typeof asked === 'string' ? new URL(asked, line.origin) : asked;
  if (isBad && /place-order-v2$/.test(asked) && Math.random() < 0.05) {
    // An order that was given up for lost arrives after all.
    void seconds(0, 5).then(() => fetch(to, { ...options, signal: undefined }).catch(() => undefined));
    await lost(1);
  }
  await lost(0.01);
  const answer = await fetch(to, options);
  await lost(0.03);
  return answer;
};

// A broken line makes the app complain at every turn; what counts is how it ends.
console.warn = () => undefined;
process.once('disconnect', () => process.exit());
let isOver = false;
const over = new Promise((resolve) => process.once('message', resolve)).then(() => (isOver = true));

/**
 * When the line is dead, people look at the order tab again, which connects anew. The longer that takes on a busy
 * machine, the longer the line then holds.
 */
async function breakLine(comeBack) {
  let slow = 0;
  while (!isOver) {
    await seconds(1 + 5 * slow, 5 + 5 * slow);
    line.cut();
    await seconds(0.05, 0.5);
    line.mend();
    const mendedAt = Date.now();
    await comeBack();
    slow = (Date.now() - mendedAt) / 1000;
  }
}

let count = 0;
const types = ['delivery', 'delivery', 'packing', 'reservation'];
const wish = () => ({ product: menu[++count % menu.length], type: types[count % types.length] });
const begun = (comeBack) => {
  if (calm) return;
  isBad = true;
  void breakLine(comeBack);
};
const report = await usePhone(role, wish, { begun, over });
process.send(report, () => process.exit());
