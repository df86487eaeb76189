import { readFileSync } from 'node:fs';
import { expect, it } from 'vitest';

import { totals, type Line } from './totals';

// The app reckons with the same cases.
const cases = JSON.parse(
  readFileSync(new URL('../../src/app/shared/cart/totals-cases.json', import.meta.url), 'utf8'),
) as { name: string; items: Line[]; sub_total: number; discount_amount: number }[];

it.each(cases)('reckons $name', ({ items, sub_total, discount_amount }) => {
  expect(totals(items)).toEqual({ sub_total, discount_amount });
});
