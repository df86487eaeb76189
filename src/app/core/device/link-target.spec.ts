import { appLinkTarget, parseQueryParams, routeTarget, schemeTarget } from './link-target';

const escaped = encodeURIComponent;

it.each([
  ['shops/12?tab=menu&=lost&from', '/shops/12', { tab: 'menu', from: '' }],
  ['/search', '/search', {}],
  [`/search?q=${escaped('김밥 & 떡볶이')}&sign=a=b`, '/search', { q: '김밥 & 떡볶이', sign: 'a=b' }],
  ['/search?q=b%C3%BAn+ch%E1%BA%A3&sign=%2B', '/search', { q: 'bún chả', sign: '+' }],
  ['/search?q=100%&p=%E0%A4%A', '/search', { q: '100%', p: '%E0%A4%A' }],
])('the route %s leads to %s with %j', (value, path, queryParams) => {
  expect(routeTarget(value)).toEqual({ path, queryParams });
});

it('reads no parameters from an empty query', () => {
  expect(parseQueryParams('')).toEqual({});
});

const advertised = (target: string, escape = escaped) =>
  `tovelo://open?al_applink_data=${escape(JSON.stringify({ target_url: target, extras: { a: 1 } }))}`;

it.each([
  ['a shared shop', 'tovelo://kakaolink?location=/shops/12', '/shops/12'],
  ['the last of two places', 'tovelo://kakaolink?location=/a&x=1&LOCATION=/shops/7', '/shops/7'],
  ['a place in Korean', `tovelo://kakaolink?location=${escaped('/posts/떡볶이')}`, '/posts/떡볶이'],
  ['the home page', 'tovelo://kakaolink?location=/', undefined],
  ['the home page with a query', `tovelo://kakaolink?location=${escaped('/?a=1')}`, undefined],
  ['no place', 'tovelo://kakaolink', '/'],
  ['an advertised shop', advertised('https://tovelo.example/shops/31?utm=a&b=c'), '/shops/31'],
  ['one escaped twice', advertised('https://tovelo.example/shops/31', (text) => escaped(escaped(text))), '/shops/31'],
  ['an advertised page that is no shop', advertised('https://tovelo.example/posts/3'), undefined],
  ['a broken advertisement', 'tovelo://open?al_applink_data=%7Boops', undefined],
])("the app's own scheme with %s: %s", (_name, link, path) => {
  expect(schemeTarget(link)?.path).toBe(path);
});

it.each([
  ['https://tovelo.example/kakaolink?location=/shops/12', '/kakaolink', '/shops/12'],
  [`https://tovelo.example/?target_url=${escaped('https://tovelo.example/shops/5')}`, '/', '/shops/5'],
  ['https://tovelo.example/?target_url=elsewhere', '/', undefined],
  ['https://tovelo.example/notices/3', '/notices/3', '/notices/3'],
  ['https://tovelo.example', '', undefined],
])('the address %s leads to its page', (url, path, expected) => {
  expect(appLinkTarget({ url, path })?.path).toBe(expected);
});
