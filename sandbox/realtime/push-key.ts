import { randomInt } from 'node:crypto';

const signs = '-0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ_abcdefghijklmnopqrstuvwxyz';

let last = 0;
const tail = Array.from({ length: 12 }, () => 0);

/** A key of twenty characters that sorts after all earlier ones: eight of time, twelve of chance. */
export function pushKey(): string {
  const now = Math.max(Date.now(), last);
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
