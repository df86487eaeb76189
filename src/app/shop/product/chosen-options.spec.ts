import { Cart } from '@/core/records/cart';
import { Product, ProductOptionSet } from '@/core/records/product';

import { chosenOptions, firstChoice, lineAmount, orderedSets } from './chosen-options';

const product: Product = {
  id: 1,
  price: 10_000,
  discount_price: 9000,
  shop_discount_limit: 30_000,
  option_sets: [
    {
      id: 1,
      type: 'multi',
      options: [
        { id: 'egg', price: 500 },
        { id: 'rice', price: 700, discount_price: 600 },
      ],
    },
    {
      id: 2,
      type: 'single',
      options: [
        { id: 'hot', price: 0, disabled: true },
        { id: 'mild', price: 100 },
      ],
    },
    { id: 3, type: 'single', options: [{ id: 'gone', price: 0, disabled: true }] },
  ],
};

it('begins with the first option that is to be had, single sets first', () => {
  const sets = orderedSets(product);
  expect(sets.map(({ id }) => id)).toEqual([2, 3, 1]);
  expect(chosenOptions(firstChoice(sets)).map(({ id }) => id)).toEqual(['mild']);
});

it('keeps what was chosen when the record comes anew, unless it is gone', () => {
  const before = orderedSets(structuredClone(product));
  const known = new Map(firstChoice(before)).set(before[1], ['gone']).set(before[2], ['rice']);
  expect(chosenOptions(firstChoice(orderedSets(product), known)).map(({ id }) => id)).toEqual(['mild', 'rice']);
});

it('opens a dish of which a set came without options', () => {
  const empty = { id: 'empty', type: 'single' } as ProductOptionSet;
  expect(chosenOptions(firstChoice([empty]))).toEqual([]);
});

it('keeps the order of the record, not that of the taps', () => {
  const sets = orderedSets(product);
  const choice = new Map(firstChoice(sets)).set(sets[2], ['rice', 'egg']);
  expect(chosenOptions(choice).map(({ id }) => id)).toEqual(['mild', 'egg', 'rice']);
});

const cartOf = (sub_total: number): Cart => ({ ...new Cart(), sub_total });
it.each([
  ['no cart yet', undefined, 20_000],
  ['a cart below the limit', cartOf(20_000), 20_000],
  ['a cart at the limit', cartOf(30_000), 18_000],
])('names the amount with %s', (_name, cart, amount) => {
  expect(lineAmount({ product, qty: 2, options: [] }, cart)).toBe(amount);
  const [egg, rice] = product.option_sets![0].options;
  const free = { id: 'salt' };
  expect(lineAmount({ product, qty: 1, options: [egg, rice, free] }, cart)).toBe(amount / 2 + 1100);
});
