import { trailOf } from './trail';

const link = (label: string, href = '') => ({ label, href });
const home = link('Home', '/');
const info = link('내정보', '/myinfo');
const board = link('대시보드', '/ceo-home');
const page = link('메뉴');
const nameless = link('');

it.each([
  ['all labels empty', [nameless], [], []],
  [
    'two steps',
    [home, page],
    [],
    [
      ['Home', false],
      ['메뉴', true],
    ],
  ],
  ['four steps', [home, info, board, page], ['Home', '내정보', '대시보드'], [['메뉴', true]]],
  [
    'a nameless page at the end',
    [home, info, nameless],
    [],
    [
      ['Home', false],
      ['내정보', false],
    ],
  ],
])('folds a trail of %s', (_name, links, hidden, shown) => {
  const trail = trailOf(links);
  expect(trail.hidden.map(({ label }) => label)).toEqual(hidden);
  expect(trail.shown.map((step) => [step.link.label, step.isCurrent])).toEqual(shown);
});
