import { sameId } from './same-id';

describe('sameId', () => {
  it.each([
    [12, '12', true],
    ['a', 'a', true],
    [0, '0', true],
    [12, 13, false],
    [undefined, undefined, false],
    [null, undefined, false],
    ['', '', false],
  ])('of %s and %s is %s', (a, b, same) => {
    expect(sameId(a, b)).toBe(same);
  });
});
