import { maskedName, sightOf } from './sight';

const owner = 3;
const master = 4;

it.each([
  ['an open one', {}, undefined, 'full'],
  ['a hidden one, by its author', { is_blind: true }, 7, 'blind'],
  ['one for the owner, by a visitor', { is_owner: true }, undefined, 'withheld'],
  ['one for the owner, by another customer', { is_owner: true }, 8, 'withheld'],
  ['one for the owner, by its author', { is_owner: true }, '7', 'full'],
  ['one for the owner, by the owner', { is_owner: true }, owner, 'full'],
  ['one for the owner, by the representative manager', { is_owner: true }, master, 'full'],
])('shows as much of a review as its reader may see: %s', (_name, marks, reader, sight) => {
  expect(sightOf({ user_id: 7, ...marks }, reader ? { id: reader } : undefined, owner, master)).toBe(sight);
});

it('strangers read two letters of a name', () => {
  expect(['Mina', 'M', undefined].map((user_name) => maskedName({ user_name }))).toEqual(['Mi***', 'M***', '***']);
});
