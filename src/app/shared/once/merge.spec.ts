import { changedByBoth, isSame, merge } from './merge';

interface Dish {
  name: string;
  price: number | string | null;
  stock: number | null;
  options: { name: string; price: number }[];
}

const dish: Dish = { name: 'Soup', price: 50_000, stock: 5, options: [{ name: 'Large', price: 5 }] };

it.each<[string, Partial<Dish>, Partial<Dish>, Partial<Dish>, string[]]>([
  ['keeps what was sold and raised meanwhile', { name: 'Pho' }, { stock: 2, price: 60_000 }, { name: 'Pho' }, []],
  ['asks where both changed the same', { price: 55_000 }, { price: 60_000, stock: 2 }, { price: 55_000 }, ['price']],
  ['finds nothing to ask where both did the same', { price: '60000' }, { price: 60_000 }, { price: '60000' }, []],
  ['takes an emptied field for a change', { price: null }, { stock: 2 }, { price: null }, []],
  [
    'takes another order of the same fields for none',
    { options: [{ name: 'Small', price: 3 }] },
    { options: [{ price: 5, name: 'Large' }] },
    { options: [{ name: 'Small', price: 3 }] },
    [],
  ],
])('%s', (_, mine, theirs, kept, asked) => {
  const [me, others] = [
    { ...dish, ...mine },
    { ...dish, ...theirs },
  ];
  expect(merge(dish, me, others)).toEqual({ ...others, ...kept });
  expect(changedByBoth(dish, me, others)).toEqual(asked);
});

it('takes what is off for none, as some backends leave it out', () => {
  type Category = { name: string; is_hidden?: boolean };
  const [left, off, on]: Category[] = [undefined, false, true].map((is_hidden) => ({ name: 'Soup', is_hidden }));
  expect(merge(left, off, on)).toEqual(on);
  expect(changedByBoth(on, off, left)).toEqual([]);
  expect(isSame(left, { ...off, price: 0 })).toBe(true);
  expect(isSame({ ...left, price: 5 }, { ...off, price: 0 })).toBe(false);
});

it('recognises a stored record, also when the backend has trimmed its texts', () => {
  expect(isSame(dish, { name: 'Soup ', price: '50000' })).toBe(true);
  expect(isSame(dish, { name: 'Soup', price: '60000' })).toBe(false);

  const stored = { ...dish, options: [{ id: 7, name: 'Small', price: 3, sort: 1 }, ...dish.options] };
  const small = { name: 'Small', price: '3', sort: null };
  expect(isSame(stored, { options: [...dish.options, small] })).toBe(true);
  for (const options of [[small], [...dish.options, { ...small, price: 4 }]]) {
    expect(isSame(stored, { options })).toBe(false);
  }
});

it.each<[string, object, boolean]>([
  ['what the backend gives a new option', { id: 8, price: 0, disabled: false, sort: 2 }, true],
  ['a discount that somebody else has given', { discount_price: 3 }, false],
  ['a translation that somebody else has added', { translations: [{ column: 'name', vi: 'Phở' }] }, false],
])('tells what was sent from what came later: %s', (_, later, isSent) => {
  const option = { name: 'Small', price: '', discount_price: null, translations: [{ column: 'name', vi: '' }] };
  const sent = { options: [{ id: null, sort: '', ...option }] };
  expect(isSame({ options: [{ ...option, ...later }] }, sent)).toBe(isSent);
});
