import { Shape, shapesOf, skeletons } from './skeleton-shapes';

const options = {
  hideTitle: false,
  cardArray: [0, 11],
  cardListArray: [2],
  size: 4,
  widths: Array(10).fill(50) as number[],
};
const count = (shapes: Shape[], kind: Shape['kind']) => shapes.filter((shape) => shape.kind === kind).length;

it('knows the 27 layouts, each with something to draw', () => {
  expect(Object.keys(skeletons)).toHaveLength(27);
  for (const name of Object.keys(skeletons)) expect(shapesOf(name, options), name).not.toHaveLength(0);
});

it('draws shops without a name, and nothing for a name that it does not know', () => {
  expect(shapesOf('', options)).toEqual(shapesOf('shop', options));
  expect(shapesOf('mart_product', options)).toEqual([]);
  expect(shapesOf('constructor', options)).toEqual([]);
  expect(
    count(shapesOf('shop', options), 'bar') - count(shapesOf('shop', { ...options, hideTitle: true }), 'bar'),
  ).toBe(1);
});

it('gives the eleventh line of a card the whole width', () => {
  const [empty, long] = shapesOf('line-card', options) as Extract<Shape, { kind: 'card' }>[];
  expect(count(empty.of, 'bar')).toBe(1);
  expect(long.of.filter((shape) => shape.kind === 'bar').map(({ width }) => width)).toEqual([
    90,
    ...options.widths,
    100,
  ]);
});
