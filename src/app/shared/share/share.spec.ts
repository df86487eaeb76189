import { environment } from '@/core/environment';

import { productRows, salesTimeText, shopFeed } from './kakao-templates';
import { messageOf } from './social-sharing-service';
import { stripHtmlTags } from './strip-html-tags';

it.each([
  ['Hello', '', '', 'Hello'],
  ['Hello', 'Shop', '/shops/5', `Shop\n\nHello\n${environment.appUrl}/shops/5`],
])('passes on %s', (text, title, path, message) => {
  expect(messageOf(text, title, path)).toBe(message);
});

it.each([
  [null, ''],
  ['<p>one</p><p>two</p>', 'one\ntwo\n'],
  ['&amp;lt;', '<'],
  ['a &quot;b&quot;&nbsp;<b>c</b>', 'a "b" c'],
])('makes plain text of %s', (html, text) => {
  expect(stripHtmlTags(html)).toBe(text);
});

const day = (time: string) => `2019-01-01 ${time}:00`;

it.each([
  [true, '11:00', '11:00', '10:00', '22:00', '24시간배달'],
  [false, '11:00', '12:00', '10:00', '10:00', '24시간영업'],
  [true, '11:00', '22:30', '10:00', '10:00', '11:00-22:30'],
])('tells the hours (delivery %s, %s to %s)', (is_delivery, d1, d2, s1, s2, text) => {
  const shop = {
    is_delivery,
    delivery_time_start_static: day(d1),
    delivery_time_end_static: day(d2),
    sales_time_start_static: day(s1),
    sales_time_end_static: day(s2),
  };
  expect(salesTimeText(shop)).toBe(text);
});

it('fills a feed up to three pictures and leads to the shop in the app and on the web', () => {
  const feed = shopFeed({ id: 12, thumb_url: 't', files: [{ url: 'a' }] });
  expect(feed.images).toEqual(['a', 't', 't']);
  expect([feed.first_button_path, feed.first_button_web_path]).toEqual(['location=/shops/12', 'shops/12']);
});

it('lists a product at its price when its discount is 0', () => {
  const [row] = productRows([{ id: 1, shop_id: 2, name: 'Phở', price: 5, discount_price: 0 }], String, false);
  expect(row.description).toMatch(/^5 \|/);
  expect(row.title).toBe('1. Phở');
});
