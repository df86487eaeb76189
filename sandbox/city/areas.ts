/*
 * Fills the city with its areas and delivery agencies, and finds which served city a point lies
 * in. Areas form a tree of countries, cities and quarters, built from the top down because a child
 * needs its parent's id and takes over its timezone, calling code and currency. The lookup
 * considers the middle level alone and picks the nearest city whose radius reaches the point, or
 * undefined when none does.
 */
import type { City } from './city';
import { distance } from './delivery';
import { onTheClock } from './dates';
import { ids } from './people';
import { picture } from './pictures';
import type { Area, Point } from './records';
import { text, translated } from './words';

interface Place extends Point {
  code: string;
  /** A key of the text tables. */
  name: string;
  /**
   * Becomes the short address by itself, and the full address together with the quarter.
   */
  house: string;
  quarter: string;
  /**
   * Compared directly with what distance() returns, so it must be in the same unit.
   */
  radius: number;
}

/**
 * Vietnam has to stay first, as addAreas takes the first country as parent of the cities below.
 */
const countries = [
  { code: 'VN', name: '베트남', timezone: 'Asia/Ho_Chi_Minh', calling_code: '84', currency: 'VND' },
  { code: 'KR', name: '대한민국', timezone: 'Asia/Seoul', calling_code: '82', currency: 'KRW' },
  { code: 'TH', name: '태국', timezone: 'Asia/Bangkok', calling_code: '66', currency: 'THB' },
  { code: 'JP', name: '일본', timezone: 'Asia/Tokyo', calling_code: '81', currency: 'JPY' },
];

const danang = 'Ngũ Hành Sơn, Đà Nẵng';

/**
 * Da Nang has to stay first: the quarters are hung under the first city.
 */
const cities: Place[] = [
  { code: 'danang', name: '다낭', lat: 16.053, lng: 108.2448, house: '2 An Thượng 4', quarter: danang, radius: 13 },
  {
    code: 'hoian',
    name: '호이안',
    lat: 15.877,
    lng: 108.329,
    house: '90 Nguyễn Thị Minh Khai',
    quarter: 'Hội An',
    radius: 7,
  },
];

const quarters: Place[] = [
  { code: 'anthuong', name: '안트엉', lat: 16.0515, lng: 108.245, house: '20 An Thượng 4', quarter: danang, radius: 3 },
  {
    code: 'haichau',
    name: '하이쩌우',
    lat: 16.0645,
    lng: 108.2238,
    house: '1 Thái Phiên',
    quarter: 'Hải Châu, Đà Nẵng',
    radius: 3,
  },
  {
    code: 'sontra',
    name: '손짜',
    lat: 16.0702,
    lng: 108.2418,
    house: '130 Hồ Nghinh',
    quarter: 'Sơn Trà, Đà Nẵng',
    radius: 3,
  },
];

export function addAreas(city: City): void {
  // Called with a parent and a depth, this gives the function that map and forEach run for each
  // place. House and quarter are taken out of the fields and come back as addresses: '20 An Thượng
  // 4' with its quarter becomes '20 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng'.
  const inside = (parent: Area, depth: 1 | 2) => (place: Place) => {
    const { house, quarter, ...fields } = place;
    const { timezone, calling_code, currency } = parent;
    const address = { address: `${house}, ${quarter}`, short_address: house };
    return city.areas.add({ ...fields, ...address, parent_id: parent.id, depth, timezone, calling_code, currency });
  };
  // Countries have no place of their own, so position and radius are zero. The lookup of a served
  // city skips them by their depth.
  const nowhere = { parent_id: null, depth: 0 as const, lat: 0, lng: 0, address: '', short_address: '', radius: 0 };
  const [vietnam] = countries.map((country) => city.areas.add({ ...country, ...nowhere }));
  const [home] = cities.map(inside(vietnam, 1));
  // All quarters belong to Da Nang; Hoi An has none.
  quarters.forEach(inside(home, 2));
}

/** The served city around a point, if any. */
export const servedCity = (city: City, point: Point): Area | undefined =>
  city.areas
    .all()
    .filter((area) => area.depth === 1 && distance(area, point) <= area.radius)
    .sort((a, b) => distance(a, point) - distance(b, point))[0];

export function addAgencies(city: City): void {
  // Both agencies start from these values, and what is written after the spread wins.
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
    // Person 11, Hoàng Đức Nam, delivers for this agency alone.
    workers: [ids.worker, 11].map((user_id) => ({ user_id, is_approve: true })),
  });
  // The owner given here replaces the shared one, so the two agencies belong to different people.
  // This one starts without workers.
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
