import { groupByClass } from './shop-classes';

it('puts later shops under the names that stand there already, and leaves unknown classes out', () => {
  const shops = ['normal', 'premium', 'gold', 'normal', 'premium'].map((shop_class, id) => ({ id, shop_class }));
  const shown = groupByClass(shops).map((entry) => ('is_header' in entry ? entry.name : entry.id));
  expect(shown).toEqual(['프리미엄 업소', 1, 4, '일반업소', 0, 3]);
});
