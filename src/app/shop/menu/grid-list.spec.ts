import { TestBed } from '@angular/core/testing';
import { Subject, of } from 'rxjs';

import { Shell } from '@/platform/shell';

import { GridPage, gridList } from './grid-list';

const page = (ids: number[], total: number, row_count?: number): GridPage => ({
  data: ids.map((id) => ({ id, price: 1 })),
  total,
  row_count,
});

function grid(...pages: GridPage[]) {
  TestBed.configureTestingModule({ providers: [{ provide: Shell, useValue: { width: 390 } }] });
  const request = vi.fn((asked: number) => of(pages[asked - 1]));
  const list = TestBed.runInInjectionContext(() => gridList(request));
  return { list, request, lines: () => list.lines().map((line) => line.map(({ id }) => id)) };
}

it('begins a line with each page, also after a short one', async () => {
  const { list, lines } = grid(page([1, 2, 3, 4, 5], 8), page([6, 7, 8], 8));
  await list.refresh();
  await list.next();
  expect(lines()).toEqual([[1, 2], [3, 4], [5], [6, 7], [8]]);
  await list.refresh();
  expect(lines()).toEqual([[1, 2], [3, 4], [5]]);
});

it('loses none when one has moved to the next page meanwhile', async () => {
  const { list, lines } = grid(page([1, 2, 3, 4], 6, 3), page([4, 5, 6], 6, 3));
  await list.refresh();
  await list.next();
  expect(lines().flat()).toEqual([1, 2, 3, 4, 5, 6]);
});

it('draws both lists of a screen by the newest row count', async () => {
  const { list, request, lines } = grid(page([1, 2, 3, 4], 4, 2));
  const other = new Subject<GridPage>();
  const second = TestBed.runInInjectionContext(() => gridList(() => other, list.rowCount));
  await list.refresh();
  const loaded = second.refresh();
  other.next(page([9], 1, 3));
  await loaded;
  expect(lines()).toEqual([[1, 2, 3], [4]]);
  expect(request).toHaveBeenCalledOnce();
});
