import { randomInt } from 'node:crypto';

const signs = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz';

/** When the clock goes back by less than this, in milliseconds, new keys still sort after the older ones. */
const slip = 1000;

let last = 0;
const tail = Array.from({ length: 12 }, () => 0);

/** A key of twenty characters that sorts after all earlier ones: eight of time, twelve of chance. */
export function pushKey(): string {
  const clock = Date.now();
  const now = clock < last && clock > last - slip ? last : clock;
  if (now === last) {
    let place = tail.length - 1;
    while (tail[place] === signs.length - 1) tail[place--] = 0;
    tail[place]++;
  } else {
    tail.forEach((_, place) => (tail[place] = randomInt(signs.length)));
    last = now;
  }
  let time = '';
  for (let rest = now, place = 0; place < 8; place++, rest = Math.floor(rest / signs.length)) {
    time = signs[rest % signs.length] + time;
  }
  return time + tail.map((sign) => signs[sign]).join('');
}
