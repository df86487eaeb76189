import { Product } from '@/core/records/product';

import type { PickVideo } from './pick-page-service';
import { buildRows, isSound, layAnew } from './pick-rows';

const some = <T>(count: number, from = 0) => Array.from({ length: count }, (_, i) => ({ id: from + i }) as T);
const config = (product_per_row: number, product_per_video: number, video_empty_line?: number) => ({
  product_per_row,
  product_per_video,
  video_empty_line,
});

it.each([
  ['a film waits beside two dishes, a full row follows', config(6, 4, 1), 14, 2, '2v 6 2v', 4, 0],
  ['wide screens, two full rows after each film', config(8, 4, 2), 30, 3, '4v 8 8 4v 4v', 2, 0],
  ['without a line after films', config(6, 4), 10, 1, '2v 6', 2, 0],
  ['no film, too few dishes for a row', config(6, 4, 1), 5, 0, '', 5, 0],
  ['a film without dishes beside it', config(6, 4, 1), 1, 3, '', 1, 3],
])('%s', (_name, grid, dishes, films, expected, dishesLeft, filmsLeft) => {
  const { rows, held } = buildRows({ products: some<Product>(dishes), videos: some<PickVideo>(films) }, grid);
  const kinds = rows.map((row) => row.map(({ kind }) => kind));
  expect(kinds.map((row) => (row.at(-1) === 'video' ? `${row.length - 1}v` : row.length)).join(' ')).toBe(expected);
  expect([held.products.length, held.videos.length]).toEqual([dishesLeft, filmsLeft]);
  const shown = rows.flat().flatMap((cell) => (cell.kind === 'product' ? [cell.record] : []));
  expect([...shown, ...held.products]).toEqual(some(dishes));
});

it('lays everything out anew for a window that has grown, and loses nothing', () => {
  const narrow = buildRows({ products: some<Product>(40), videos: some<PickVideo>(3) }, config(6, 4, 1));
  const wide = layAnew(narrow.rows, narrow.held, config(12, 4, 1));
  expect(wide.rows.map((row) => row.length)).toEqual([9, 12, 9, 12]);
  const dishes = wide.rows.flat().flatMap((cell) => (cell.kind === 'product' ? [cell.record] : []));
  expect([...dishes, ...wide.held.products]).toEqual(some(40));
  expect(wide.held.videos).toEqual(some(1, 2));
});

it.each([
  [config(6, 4), true],
  [config(0, 0), false],
  [config(4, 4), false],
  [config(7, 4), false],
  [config(6, 0), false],
])('knows a grid that can be laid out: %o', (grid, expected) => expect(isSound(grid)).toBe(expected));
