import { FormControl, FormGroup } from '@angular/forms';

import { asStored, changedByBoth, takeOver } from './others-changes';

interface Dish {
  name: string;
  price: number | string | null;
  stock: number | null;
  options: { name: string; is_open?: boolean }[];
}

const dish: Dish = { name: 'Soup', price: 50_000, stock: 5, options: [{ name: 'Large' }] };
const formOf = (changes: Partial<Dish> = {}) => {
  const { name, price, stock, options } = { ...structuredClone(dish), ...changes };
  return asStored(
    new FormGroup({
      name: new FormControl(name),
      price: new FormControl(price),
      stock: new FormControl(stock),
      options: new FormControl(options),
    }),
  );
};

it.each<[string, Partial<Dish>, Partial<Dish>, Partial<Dish>, string[]]>([
  ['keeps what was sold and raised meanwhile', { name: 'Pho' }, { stock: 2, price: 60_000 }, { name: 'Pho' }, []],
  ['asks where both changed the same', { price: 55_000 }, { price: 60_000, stock: 2 }, { price: 55_000 }, ['price']],
  ['finds nothing to ask where both did the same', { price: '60000' }, { price: 60_000 }, { price: '60000' }, []],
  ['takes an emptied field for a change', { price: null }, { stock: 2 }, { price: null }, []],
  [
    'takes an opened panel for none',
    { options: [{ name: 'Large', is_open: true }] },
    { options: [{ name: 'Small' }] },
    {},
    [],
  ],
])('%s', (_, mine, theirs, kept, asked) => {
  const form = formOf();
  form.patchValue(mine);
  expect(changedByBoth(form, formOf(theirs))).toEqual(asked);
  takeOver(form, formOf(theirs));
  expect(form.value).toEqual({ ...dish, ...theirs, ...kept });

  // It has been told, and the next save begins from here.
  expect(changedByBoth(form, formOf(theirs))).toEqual([]);
});
