import { describe, expect, test } from 'vitest';

import { Tree } from './tree';

describe('the tree', () => {
  test('drops what is empty, and the branches that this empties', () => {
    const tree = new Tree();
    tree.set('/chats//rooms/a', { type: 'normal', to: [], by: { 5: null }, at: undefined });
    expect(tree.get('chats')).toEqual({ rooms: { a: { type: 'normal' } } });
    tree.update('chats/rooms', { 'a/type': null, 'b/c': null });
    expect(tree.get('')).toBeNull();
  });

  test('keeps whole-number keys first, as numbers', () => {
    const tree = new Tree();
    tree.set('', { b: 1, 10: 1, a: 1, 9: 1 });
    expect(Object.keys(tree.get<object>('')!)).toEqual(['9', '10', 'a', 'b']);
  });

  test('hands out copies and keeps its own', () => {
    const tree = new Tree();
    const order = { items: [{ count: 1 }] };
    tree.set('order', order);
    order.items[0].count = 2;
    tree.get<typeof order>('order')!.items[0].count = 3;
    expect(tree.get('order/items/0/count')).toBe(1);
  });

  test.each<[string, Record<string, unknown>]>([
    ['a key with a point', { 'x/a.b': 1 }],
    ['a bad key deep inside', { x: { y: { 'a/b': 1 } } }],
    ['an empty key', { x: { '': 1 } }],
    ['a value that is no number', { x: NaN }],
    ['a function', { x: () => 1 }],
    ['an unknown server value', { x: { '.sv': 'dice' } }],
    ['a path and one below it', { 'x/y': 1, x: { z: 1 } }],
    ['one path in two spellings', { 'x/y': 1, '/x//y': 2 }],
    ['too many levels', { ['x/'.repeat(33)]: 1 }],
  ])('refuses an update with %s as a whole', (_name, values) => {
    const tree = new Tree();
    tree.set('kept', 1);
    expect(() => tree.update('', { kept: 2, ...values })).toThrow();
    expect(tree.get('')).toEqual({ kept: 1 });
  });

  test('makes keys that sort in the order of their making', () => {
    const tree = new Tree();
    const keys = Array.from({ length: 1000 }, () => tree.pushKey());
    expect([...keys].sort()).toEqual(keys);
    expect(new Set(keys.map((key) => key.length))).toEqual(new Set([20]));
    expect(new Set(keys).size).toBe(1000);
  });
});
