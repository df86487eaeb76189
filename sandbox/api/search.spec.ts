import { afterAll, beforeAll, expect, it } from 'vitest';

import { openCity, sleeplessShop, type TestCity } from '../testing';

let running: TestCity;
const found = async (path: string) => (await running.ask('GET', path)).body;

beforeAll(async () => {
  running = await openCity();
  sleeplessShop(running);
});

afterAll(() => running.close());

interface Hit {
  _source: { word: string; type?: number; price?: number };
}

/** As the app does it: the backend says how, the index answers. */
async function suggest(typed: string, language: string, path = '', key?: string): Promise<Hit['_source'][] | number> {
  const body = { lat: 16.0522, lng: 108.2449 };
  const { body: setup } = await running.ask('POST', `/elastic-search/autocomplete${path}`, { body });
  const index = setup.indexes[language] as string;
  const answer = await fetch(setup.search_url.replace(':index', index), {
    method: 'POST',
    headers: { 'content-type': 'application/json', authorization: `ApiKey ${key ?? setup.search_token}` },
    body: setup.search_query.replace(':text', typed).replace(':min_score', '0.5').replace(':index', index),
  });
  if (!answer.ok) return answer.status;
  const { hits } = (await answer.json()) as { hits: { hits: Hit[] } };
  return hits.hits.map(({ _source }) => _source);
}

it.each([
  ['bun ch', 'en', 'Bún chả Hà Nội'],
  ['분', 'ko', '하노이 분짜'],
  ['ぶんちゃ', 'ja', 'ブンチャー・コーバー'],
  ['米粉', 'zh', '三姑烤肉米粉'],
  ['กวยเตียว', 'th', 'ก๋วยเตี๋ยว'],
])('suggests for "%s" in its language', async (typed, language, word) => {
  expect(await suggest(typed, language)).toContainEqual(expect.objectContaining({ word }));
});

it('suggests the dishes of one shop with their prices, and nothing without the key', async () => {
  const dishes = (await suggest('bun', 'en', '/shops/1/products')) as Hit['_source'][];
  expect(dishes[0]).toMatchObject({ price: expect.any(Number), currency: 'VND', thumb_url: expect.any(String) });
  expect(await suggest('sushi', 'en', '/shops/1/products')).toEqual([]);
  expect(await suggest('bun', 'en', '', 'guessed')).toBe(401);
});

it('finds dishes, goods and shops apart, and a page of each', async () => {
  const all = await found('/search?page=1&search_text=apple');
  expect(all.product_data.data[0].name).toMatch(/juice|Hawaiian/);
  expect(all.mart_product_data.data[0].name).toMatch(/^Apple/);
  expect(all.mart_product_data.total).toBeGreaterThan(all.mart_product_data.data.length);
  const goods = await found('/search/products-v2?page=1&search_text=apple&industry=mart');
  expect(goods.total).toBe(all.mart_product_data.total);
  expect(
    (await found('/search/shops?page=1&search_text=umi+sushi')).data.map((shop: { name: string }) => shop.name),
  ).toEqual(['Umi Sushi']);
});

it('sorts and narrows what it found', async () => {
  const dishes = (query: string) => found(`/search/products-v2?page=1&industry=food&search_text=noodle&${query}`);
  const all = await dishes('');
  const prices = (await dishes('sort_column=price')).data.map((row: { price: number }) => row.price);
  expect(prices).toEqual([...prices].sort((a: number, b: number) => a - b));
  const open = await dishes('filter_is_order=true&product_filter_etc=has_coupon');
  expect(open.total).toBeLessThan(all.total);
  expect(open.data.length).toBeGreaterThan(0);
  expect(open.data.filter((row: { is_order: boolean }) => !row.is_order)).toEqual([]);
});

it('ranks a word that was looked for, unless it found nothing', async () => {
  await found('/search?page=1&search_text=bun+cha');
  await found('/search?page=1&search_text=zzzz');
  const { trending } = await found('/search-rank-groups-rankings');
  const words = trending.data.map(({ keyword }: { keyword: string }) => keyword);
  expect(words).toContain('Bun cha');
  expect(words).not.toContain('Zzzz');
});
