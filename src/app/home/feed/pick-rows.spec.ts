import type { PickVideo } from './pick-page-service';
import { PickCell, isSound, rowsOf } from './pick-rows';

const config = (product_per_row: number, product_per_video: number, video_empty_line?: number) => ({
  product_per_row,
  product_per_video,
  video_empty_line,
});

/** Pages with so many dishes and films, numbered as they come. */
function pagesOf(counts: [number, number][]) {
  let id = 0;
  const some = (count: number, cell: () => PickCell) => Array.from({ length: count }, cell);
  return counts.map(([dishes, films]) => ({
    dishes: some(dishes, () => ({ kind: 'product', record: { id: id++ } })),
    films: some(films, () => ({ kind: 'video', record: {} as PickVideo, isFirst: true })),
  }));
}

it.each<[string, ReturnType<typeof config>, [number, number][], string]>([
  ['a film waits beside two dishes, a full row follows', config(6, 4, 1), [[14, 2]], '2v 6 2v'],
  ['wide screens, two full rows after each film', config(8, 4, 2), [[30, 3]], '4v 8 8 4v 4v'],
  ['without a line after films', config(6, 4), [[10, 1]], '2v 6'],
  ['no film, too few dishes for a row', config(6, 4, 1), [[5, 0]], ''],
  ['a film without dishes beside it', config(6, 4, 1), [[1, 3]], ''],
  [
    'what fills no row waits for the next page',
    config(6, 4, 1),
    [
      [5, 0],
      [1, 0],
      [1, 1],
      [1, 0],
    ],
    '6 2v',
  ],
  [
    'films of the next page come after the rows that are there',
    config(6, 4, 1),
    [
      [20, 1],
      [2, 1],
    ],
    '2v 6 6 6 2v',
  ],
])('lays dishes and films out in rows: %s', (_name, grid, counts, expected) => {
  const pages = pagesOf(counts);
  const rows = rowsOf(pages, grid);
  const kinds = rows.map((row) => row.map(({ kind }) => kind));
  expect(kinds.map((row) => (row.at(-1) === 'video' ? `${row.length - 1}v` : row.length)).join(' ')).toBe(expected);
  const shown = rows.flat().filter(({ kind }) => kind === 'product');
  expect(shown).toEqual(pages.flatMap(({ dishes }) => dishes).slice(0, shown.length));
});

it.each([
  [config(6, 4), true],
  [config(0, 0), false],
  [config(4, 4), false],
  [config(7, 4), false],
  [config(6, 0), false],
])('knows a grid that can be laid out: %o', (grid, expected) => expect(isSound(grid)).toBe(expected));
