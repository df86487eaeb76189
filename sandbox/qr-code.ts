/** 37 squares a side hold 106 letters and mend 7 % of damage, which is enough for an address. */
const size = 37;
const dataLength = 108;
const mendingLength = 26;
/** "Mends 7 %, masked with the first pattern", as it is written beside the corners. */
const format = '111011111000100';

const powers: number[] = [1];
for (let i = 1; i < 255; i++) powers[i] = (powers[i - 1] << 1) ^ (powers[i - 1] > 127 ? 0x11d : 0);
const logs = new Map(powers.map((value, power) => [value, power]));
const times = (a: number, b: number) => (a && b ? powers[(logs.get(a)! + logs.get(b)!) % 255] : 0);

/** What a reader needs to find and mend damaged squares: the rest of a division of polynomials. */
function mending(data: number[]): number[] {
  let divisor = [1];
  for (let i = 0; i < mendingLength; i++) {
    divisor = [...divisor, 0].map((value, at) => value ^ times(divisor[at - 1] ?? 0, powers[i]));
  }
  const rest = [...data, ...Array<number>(mendingLength).fill(0)];
  data.forEach((_, i) => {
    const factor = rest[i];
    divisor.forEach((value, at) => (rest[i + at] ^= times(value, factor)));
  });
  return rest.slice(data.length);
}

function bitsOf(text: string): string {
  const bits = (value: number, length = 8) => value.toString(2).padStart(length, '0');
  const letters = [...Buffer.from(text).subarray(0, dataLength - 2)];
  const written = bits(4, 4) + bits(letters.length) + letters.map((letter) => bits(letter)).join('') + '0000';
  const data = written.match(/.{8}/g)!.map((byte) => parseInt(byte, 2));
  for (let i = 0; data.length < dataLength; i++) data.push(i % 2 ? 17 : 236);
  return [...data, ...mending(data)].map((byte) => bits(byte)).join('');
}

/** A text that phones read with their camera: rows of squares, true for a black one. */
export function qrCode(text: string): boolean[][] {
  const squares: (boolean | undefined)[][] = Array.from({ length: size }, () => Array<undefined>(size).fill(undefined));
  const set = (x: number, y: number, isBlack: boolean) => {
    if (squares[y] && x >= 0 && x < size) squares[y][x] = isBlack;
  };
  /** Squares inside each other. `white` has the distances from the middle at which they are white. */
  const eye = (x: number, y: number, radius: number, white: number[]) => {
    for (let dy = -radius; dy <= radius; dy++) {
      for (let dx = -radius; dx <= radius; dx++) {
        set(x + dx, y + dy, !white.includes(Math.max(Math.abs(dx), Math.abs(dy))));
      }
    }
  };

  for (let i = 0; i < size; i++) {
    set(6, i, i % 2 === 0);
    set(i, 6, i % 2 === 0);
  }
  for (const [x, y] of [
    [3, 3],
    [size - 4, 3],
    [3, size - 4],
  ]) {
    eye(x, y, 4, [2, 4]);
  }
  eye(size - 7, size - 7, 2, [1]);
  set(8, size - 8, true);
  [...format].forEach((bit, i) => {
    const around = [0, 1, 2, 3, 4, 5, 7, 8][i] ?? 8;
    const back = [7, 5, 4, 3, 2, 1, 0][i - 8] ?? 8;
    set(around, back, bit === '1');
    if (i < 7) set(8, size - 1 - i, bit === '1');
    else set(size - 15 + i, 8, bit === '1');
  });

  // Two columns at a time, from the right, up and down in turn, and past the column of marks.
  const bits = bitsOf(text);
  let next = 0;
  for (let right = size - 1, isUp = true; right > 0; right -= right === 8 ? 3 : 2, isUp = !isUp) {
    for (let step = 0; step < size; step++) {
      const y = isUp ? size - 1 - step : step;
      for (const x of [right, right - 1]) {
        if (squares[y][x] === undefined) set(x, y, (bits[next++] === '1') !== ((x + y) % 2 === 0));
      }
    }
  }
  return squares as boolean[][];
}
