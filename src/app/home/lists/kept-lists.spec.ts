import { renewed } from './kept-lists';

const rows = (text: string) => [...text].map((id) => ({ id, name: `${id} as kept` }));

it.each([
  ['brings records up to date in the order of the list', 'abc', 'abc', 'cab', 'abc'],
  ['lets go what the backend no longer has', 'abc', 'abc', 'ca', 'ac'],
  ['holds on to what was added while it was asked', 'xab', 'ab', 'ab', 'xab'],
  ['does not bring back what was taken out meanwhile', 'a', 'ab', 'ab', 'a'],
])('%s', (_name, kept, asked, current, expected) => {
  const found = renewed(
    rows(kept),
    rows(asked),
    [...current].map((id) => ({ id, name: 'new' })),
  );
  expect(found.map(({ id }) => id).join('')).toBe(expected);
  expect(found.filter(({ id }) => current.includes(id)).every(({ name }) => name === 'new')).toBe(true);
});
