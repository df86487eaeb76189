import type { Locale } from '../../src/app/core/records/common';

const words = (text: string) => text.split(', ');

/** Family and given names; the given ones are in turn women's and men's. */
const names: [locale: Locale, count: number, family: string[], given: string[]][] = [
  [
    'vi',
    150,
    words('Nguyễn, Trần, Lê, Phạm, Huỳnh, Phan, Vũ, Đặng, Bùi, Đỗ, Hồ, Dương'),
    words(
      'Thu Trang, Quốc Huy, Ngọc Mai, Gia Bảo, Khánh Linh, Tuấn Kiệt, Phương Thảo, Đức Anh, Thanh Tâm, Hoàng Long, Bảo Châu, Minh Khôi, Hồng Nhung',
    ),
  ],
  [
    'ko',
    42,
    words('Kim, Lee, Park, Choi, Jung'),
    words('Ji-woo, Min-jun, Seo-hyun, Do-hyun, Ha-eun, Jun-seo, Yu-na, Tae-yang, So-yeon'),
  ],
  [
    'en',
    14,
    words('Harris, Clark, Murphy, Reid, Novak'),
    words('Olivia, Jack, Grace, Liam, Chloe, Noah, Ruby, Oscar, Hannah'),
  ],
  ['ja', 10, words('Suzuki, Ito, Kobayashi'), words('Aoi, Haruto, Sakura, Ren, Mio')],
  ['zh', 10, words('Wang, Zhang, Zhao'), words('Xinyi, Haoran, Yuting, Zihan, Meiling')],
  ['th', 6, words('Wongsa, Suwan'), words('Ploy, Anan, Malee')],
];

const faces = [
  words('woman-light, woman-student-light, woman-office-worker-medium, woman-curly-hair-light, woman-teacher-light'),
  words('man-light, man-student-light, man-technologist-light, man-office-worker-light, man-beard-light'),
];

const ownNameFirst = (locale: Locale) => locale === 'en' || locale === 'th';

/** Those who live or stay in the city and order from its shops. */
export const regulars = names.flatMap(([locale, count, family, given]) =>
  Array.from({ length: count }, (_, i): [name: string, face: string, locale: Locale] => {
    const [last, first] = [family[i % family.length], given[i % given.length]];
    const look = faces[(i % given.length) % 2];
    return [ownNameFirst(locale) ? `${first} ${last}` : `${last} ${first}`, look[i % look.length], locale];
  }),
);
