import type { City } from './city';
import { distance } from './delivery';
import { onTheClock } from './dates';
import { ids } from './people';
import { picture } from './pictures';
import type { Area, Point } from './records';
import { lines, text, translated } from './words';

/** Code, key of the name, time zone, calling code, currency; then the cities and streets inside, each with a point. */
const table = lines(`
  VN | 베트남 | Asia/Ho_Chi_Minh | 84 | VND
  > danang | 다낭 | 16.0530 108.2448 | 2 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng | 2 An Thượng 4 | 13
  >> anthuong | 안트엉 | 16.0515 108.2450 | 20 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng | 20 An Thượng 4 | 3
  >> haichau | 하이쩌우 | 16.0645 108.2238 | 1 Thái Phiên, Hải Châu, Đà Nẵng | 1 Thái Phiên | 3
  >> sontra | 손짜 | 16.0702 108.2418 | 130 Hồ Nghinh, Sơn Trà, Đà Nẵng | 130 Hồ Nghinh | 3
  > hoian | 호이안 | 15.8770 108.3290 | 90 Nguyễn Thị Minh Khai, Hội An | 90 Nguyễn Thị Minh Khai | 7
  KR | 대한민국 | Asia/Seoul | 82 | KRW
  TH | 태국 | Asia/Bangkok | 66 | THB
  JP | 일본 | Asia/Tokyo | 81 | JPY
`);

export function addAreas(city: City): void {
  const parents: (Area | undefined)[] = [];
  for (const [first = '', name = '', ...rest] of table) {
    const depth = (first.length - first.replace(/^>+/, '').length) as Area['depth'];
    const parent = parents[depth - 1];
    const [place = '0 0', address = '', short = '', radius] = parent ? rest : [];
    const [lat = 0, lng = 0] = place.split(' ').map(Number);
    const { timezone, calling_code, currency } = parent ?? {
      timezone: rest[0] ?? '',
      calling_code: rest[1] ?? '',
      currency: rest[2] ?? '',
    };
    parents[depth] = city.areas.add({
      parent_id: parent?.id ?? null,
      depth,
      code: first.replace(/^>+ */, ''),
      name,
      timezone,
      calling_code,
      currency,
      lat,
      lng,
      address,
      short_address: short,
      radius: Number(radius ?? 0),
    });
  }
}

/** The served city around a point, if any. */
export const servedCity = (city: City, point: Point): Area | undefined =>
  city.areas
    .all()
    .filter((area) => area.depth === 1 && distance(area, point) <= area.radius)
    .sort((a, b) => distance(a, point) - distance(b, point))[0];

export function addAgencies(city: City): void {
  const agency = {
    owner_id: ids.agency,
    city: 'danang',
    calling_code: '84',
    currency: 'VND',
    base_ship_price: 16_000,
    add_delivery_distance: 2,
    each_distance: 1,
    each_distance_price: 5_000,
    sales_time_start_static: onTheClock('00:00'),
    sales_time_end_static: onTheClock('00:00'),
  };
  city.agencies.add({
    ...agency,
    ...translated({
      name: text([
        '바다길 배달',
        'Sea Road Riders',
        'Giao Hàng Đường Biển',
        'シーロード配達',
        '海路配送',
        'ซีโรดเดลิเวอรี',
      ]),
    }),
    thumb_url: picture('motor-scooter', 3),
    address: '120 Hồ Nghinh, Sơn Trà, Đà Nẵng',
    telephone: '2363820900',
    lat: 16.0676,
    lng: 108.242,
    workers: [{ user_id: ids.worker, is_approve: true }],
  });
  city.agencies.add({
    ...agency,
    ...translated({
      name: text([
        '용다리 퀵',
        'Dragon Bridge Express',
        'Cầu Rồng Express',
        'ドラゴンブリッジ便',
        '龙桥快送',
        'ดราก้อนบริดจ์เอ็กซ์เพรส',
      ]),
    }),
    owner_id: 22,
    thumb_url: picture('delivery-truck', 1),
    address: '88 Hùng Vương, Hải Châu, Đà Nẵng',
    telephone: '2363820901',
    lat: 16.0675,
    lng: 108.2205,
    workers: [],
  });
}
