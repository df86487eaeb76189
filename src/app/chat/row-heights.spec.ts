import { RowHeights } from './row-heights';

const ids = Array.from({ length: 5000 }, (_, i) => `m${i}`);

it('draws what the screen shows, wherever it stands in a long conversation', () => {
  const heights = new RowHeights();
  for (const id of ids) heights.measure(id, 50);
  expect(heights.draw(ids, 0, 600, 100)).toMatchObject({ from: 4986, to: 5000, below: 0 });
  expect(heights.draw(ids, 100_000, 600, 100)).toMatchObject({ from: 2986, to: 3003, below: 99_850 });
  expect(heights.draw(ids, 249_500, 600, 100)).toMatchObject({ from: 0, above: 0 });
  expect(heights.draw(ids.slice(0, 2), 0, 600, 100)).toMatchObject({ from: 0, to: 2 });
});

it('finds the place of a reader again after something has come in or grown below', () => {
  const heights = new RowHeights();
  for (const id of ids) heights.measure(id, 50);
  const place = heights.rowAt(ids, 1020)!;
  expect(place).toEqual({ id: 'm4979', under: 20 });
  heights.measure('m4999', 130);
  heights.measure('new', 70);
  expect(heights.after([...ids, 'new'], place.id) + place.under).toBe(1020 + 80 + 70);
  expect(heights.after(['older', ...ids], place.id)).toBe(heights.after(ids, place.id));
});
