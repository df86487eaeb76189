import { closesViewer } from './photo-view';

it.each([
  [101, 0.21, 1, true],
  [101, 0.21, undefined, true],
  [100, 1, 1, false],
  [300, 0.2, 1, false],
  [300, 1, 1.5, false],
  [-300, -1, 1, false],
])('a pull of %s px at %s px per ms with zoom %s closes the viewer: %s', (deltaY, velocityY, scale, closes) => {
  expect(closesViewer({ deltaY, velocityY }, scale)).toBe(closes);
});
