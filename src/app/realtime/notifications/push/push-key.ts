/** When the clock is set back by less than this, in milliseconds, new keys still sort after the older ones. */
const slip = 1000;
const signs = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz';

let lastTime = 0;
let lastTail: number[] = [];

/**
 * A new key of the realtime database, made without its client: eight signs of time, then twelve of chance.
 * Keys sort by the time at which they were made, also within one millisecond.
 */
export function pushKey(now: number): string {
  if (now <= lastTime && now > lastTime - slip) {
    now = lastTime;
    let place = lastTail.length - 1;
    while (place > 0 && lastTail[place] === signs.length - 1) lastTail[place--] = 0;
    lastTail[place]++;
  } else {
    // The first sign is low, so that counting up can't run over.
    lastTail = [...crypto.getRandomValues(new Uint8Array(12))].map((byte, place) => (place ? byte % 64 : byte % 32));
  }
  lastTime = now;

  let head = '';
  for (let rest = now, place = 0; place < 8; place++, rest = Math.floor(rest / 64)) head = signs[rest % 64] + head;
  return head + lastTail.map((sign) => signs[sign]).join('');
}
