import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { Kakao, KakaoLibrary } from '@/platform/kakao';

import { KakaoFeedTemplate, KakaoListTemplate, KakaoService } from './kakao-service';

const phone = {
  login: vi.fn(),
  askForEmailAgree: vi.fn(),
  shareFeed: vi.fn<(message: { custom_feed_template: KakaoFeedTemplate }) => Promise<void>>(),
  shareList: vi.fn<(message: { custom_list_template: KakaoListTemplate }) => Promise<void>>(),
};

function kakaoWith({ plugin, library }: { plugin?: object; library?: object }): KakaoService {
  const port = { plugin: () => Promise.resolve(plugin), library: () => library };
  TestBed.configureTestingModule({ providers: [provideHttpClient(), { provide: Kakao, useValue: port }] });
  return TestBed.inject(KakaoService);
}

beforeEach(() => {
  vi.resetAllMocks();
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});

const feed = (images: string[]) =>
  ({ templateId: '1', title: '<b>Bún</b>', content: '<p>Hot</p>', images }) as KakaoFeedTemplate;

it.each([
  ['', ''],
  ['a', 'a,a,a'],
  ['a,b', 'a,b,a'],
  ['a,b,c,d', 'a,b,c,d'],
])('sends a feed with the pictures "%s" as "%s"', async (given, sent) => {
  await kakaoWith({ plugin: phone }).share(feed(given.split(',').filter(Boolean)));
  const { custom_feed_template: message } = phone.shareFeed.mock.calls[0][0];
  expect(message).toMatchObject({ title: 'Bún', content: 'Hot\n' });
  expect(message.images.join()).toBe(sent);
});

it.each([
  ['KakaoTalk refused', { plugin: phone }],
  ['a browser has none', {}],
])('ignores that %s', async (_name, kakao) => {
  phone.shareFeed.mockRejectedValue(new Error('not installed'));
  await expect(kakaoWith(kakao).share(feed([]))).resolves.toBeUndefined();
});

const times = (start: string, end: string) => [`2019-01-01 ${start}:00`, `2019-01-01 ${end}:00`];
const [delivery_time_start_static, delivery_time_end_static] = times('11:00', '21:30');
const shop = {
  id: 2,
  name: 'Cô Ba',
  description: '<b>Since</b> 1990',
  comments_count: 12,
  is_delivery: true,
  delivery_time_start_static,
  delivery_time_end_static,
};
const products = [
  { id: 5, shop_id: 2, shop_name: 'Cô Ba', name: 'Phở', price: 50000, discount_price: 45000, currency: 'VND' },
  { id: 6, shop_id: 2, shop_name: 'Cô Ba', name: 'Bún', price: 40000, discount_price: 0, currency: 'VND' },
];

it.each<[string, (service: KakaoService) => Promise<void>, string[][]]>([
  [
    'shops',
    (service) => service.shareShopList([shop], 'New', 'new-shops', true),
    [
      ['가맹점 입점 요청', '', 'contact'],
      ['Cô Ba', '리뷰 12 | 11:00-21:30', 'shops/2'],
    ],
  ],
  [
    'products',
    (service) => service.shareProductList(products, 'New', 'new-shops'),
    [
      ['1. Phở', '45,000₫ | Cô Ba', 'products/5/shop/2'],
      ['2. Bún', '40,000₫ | Cô Ba', 'products/6/shop/2'],
    ],
  ],
  [
    "a shop's products",
    (service) => service.shareShopProductList(products, shop, 'New', 'new-shops'),
    [
      ['배달가능시간 11:00-21:30', 'Since 1990', 'shops/2'],
      ['1. Phở', '45,000₫', 'products/5/shop/2'],
      ['2. Bún', '40,000₫', 'products/6/shop/2'],
    ],
  ],
])('lists %s', async (_name, share, rows) => {
  await share(kakaoWith({ plugin: phone }));
  const { custom_list_template: message } = phone.shareList.mock.calls[0][0];
  expect(message).toMatchObject({
    title: 'New',
    first_button_title: '더보기',
    first_button_path: 'location=/new-shops',
    first_button_web_path: 'new-shops',
  });
  const plain = (text: string) => text.replaceAll(/\s/g, ' ').replace(' ₫', '₫');
  expect(message.list.map((row) => [row.title, plain(row.description), row.web_path])).toEqual(rows);
  expect(message.list.map(({ path }) => path)).toEqual(rows.map(([, , route]) => `location=/${route}`));
});

const tokens = { access_token: 'a', refresh_token: 'r' };
const library = (answer: object | Error): KakaoLibrary => ({
  init: vi.fn(),
  Auth: { login: ({ success }) => success(tokens), setAccessToken: vi.fn(), logout: vi.fn() },
  API: {
    request: ({ success, fail }) => (answer instanceof Error ? fail(answer) : success(answer as { id: number })),
  },
});

it("signs in with the browser's library", async () => {
  const web = library({ id: 9, properties: { nickname: 'Minh' }, kakao_account: { email: 'm@n.o' } });
  await expect(kakaoWith({ library: web }).login()).resolves.toEqual({
    id: 9,
    nickname: 'Minh',
    profile_image: '',
    email: 'm@n.o',
    email_valid: false,
    ...tokens,
  });
  expect(web.Auth.setAccessToken).toHaveBeenCalledWith('a');
});

it.each([
  ['the request for the person fails', { library: library(new Error('refused')) }],
  ['the library has not loaded', {}],
  ['the phone refuses', { plugin: { login: () => Promise.reject(new Error('refused')) } }],
])('rejects when %s', async (_name, kakao) => {
  await expect(kakaoWith(kakao).login()).rejects.toThrow();
});

it.each([
  [undefined, false],
  [{ askForEmailAgree: () => Promise.resolve({ status: 'cancel' }) }, { status: 'cancel' }],
])('rejects without the agreement to hand over the e-mail address', async (plugin, refusal) => {
  await expect(kakaoWith({ plugin }).askForEmailAgree()).rejects.toEqual(refusal);
});
