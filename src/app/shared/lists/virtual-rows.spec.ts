import { topsOf } from './virtual-rows';

const heading = 50;
const tops = (columns: number, ...heights: number[]) =>
  topsOf(
    heights,
    (height) => height,
    columns,
    (height) => height === heading,
  );

it.each([
  ['nothing', 3, [], [0]],
  ['one below the other', 1, [heading, 100, 100], [0, 50, 150, 250]],
  ['side by side, the last line half full', 2, [100, 100, 100], [0, 0, 100, 200]],
  ['a heading ends a line and fills its own', 3, [heading, 100, 100, heading, 100], [0, 50, 50, 150, 200, 300]],
])('lays rows out: %s', (_name, columns, heights, expected) => {
  expect(tops(columns, ...heights)).toEqual(expected);
});
