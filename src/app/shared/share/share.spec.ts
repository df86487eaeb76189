import { environment } from '@/core/environment';

import { salesTimeText, shopFeed } from './kakao-templates';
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
  // The blanks of a price list, as our editor keeps them and as others do.
  ['Phở\u00a0\u00a0 50k, trà&nbsp;&nbsp; 10k', 'Phở   50k, trà   10k'],
  // As some editors lay out their lists.
  ['<ul><li><p>rice</p></li>\n<li>soup</li>\n</ul>', 'rice\nsoup\n'],
  ['<p>Grandma&#39;s:</p><ul><li>rice</li><li>soup</li></ul><p>Enjoy!</p>', "Grandma's:\nrice\nsoup\nEnjoy!\n"],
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

it.each([
  ['', ''],
  ['a', 'a,t,t'],
  ['a,b', 'a,b,t'],
  ['a,b,c,d', 'a,b,c,d'],
])('fills the pictures "%s" of a feed up to "%s"', (files, images) => {
  const urls = files.split(',').filter(Boolean);
  const feed = shopFeed({ thumb_url: 't', files: urls.map((url) => ({ url })) });
  expect(feed.images.join()).toBe(images);
});

it('fills the feed of a shop', () => {
  const shop = {
    id: 12,
    name: 'Bún Chả',
    calling_code: '84',
    telephone: '0905112203',
    description: '<p>Grilled &amp; fresh</p>',
    sales_time_start_static: day('09:30'),
    sales_time_end_static: day('22:00'),
    comments_count: 3,
  };
  expect(shopFeed(shop)).toMatchObject({
    title: '전화번호 +84905112203\n영업시간 09:30~22:00(현지시간)',
    content: 'Grilled & fresh\n',
    comment_count: 3,
    first_button_title: '주문하기',
    first_button_path: 'location=/shops/12',
    first_button_web_path: 'shops/12',
    member_name: 'Bún Chả',
  });
});
