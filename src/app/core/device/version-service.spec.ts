import { VersionService } from './version-service';

it.each([
  ['1.10', '1.9', 1],
  ['2.0.1', '2.1', -1],
  ['1.2', '1.2.0', 0],
  ['1.2.x', '1.2', 0],
  ['1.2.1', '1.2', 1],
  ['', '1', -1],
])('compares version "%s" with "%s": %i', (first, second, answer) => {
  expect(new VersionService().compareVersions(first, second)).toBe(answer);
});
