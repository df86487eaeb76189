import type { Point } from './records';
import { lines } from './words';

export interface Street {
  name: string;
  korean: string;
  /** Ward or quarter, then district, as they stand in an address. */
  quarter: string;
  line: Point[];
  /** House numbers grow along the line. */
  numbers: number;
  width: 1 | 2 | 3;
}

export interface Landmark extends Point {
  name: string;
  english: string;
  korean: string;
  address: string;
}

const point = (text: string): Point => {
  const [lat = 0, lng = 0] = text.split(' ').map(Number);
  return { lat, lng };
};

/** Name, the name as Koreans write it, quarter, last house number, width on the map, then its course from the first house on. */
export const streets: Street[] = lines(`
  Bạch Đằng | 박당 | Hải Châu | 420 | 2 | 16.0842 108.2226 | 16.0720 108.2248 | 16.0612 108.2238 | 16.0560 108.2228
  Trần Phú | 쩐푸 | Hải Châu | 410 | 2 | 16.0802 108.2216 | 16.0700 108.2232 | 16.0600 108.2223
  Phan Châu Trinh | 판쩌우찐 | Hải Châu | 340 | 1 | 16.0690 108.2212 | 16.0600 108.2204 | 16.0545 108.2196
  Lê Lợi | 레로이 | Hải Châu | 220 | 1 | 16.0790 108.2192 | 16.0688 108.2202
  Hoàng Diệu | 호앙지에우 | Hải Châu | 400 | 1 | 16.0625 108.2178 | 16.0500 108.2176
  Nguyễn Văn Linh | 응우옌반린 | Hải Châu | 400 | 3 | 16.0610 108.2238 | 16.0600 108.2150 | 16.0592 108.2060
  Lê Duẩn | 레주언 | Hải Châu | 460 | 2 | 16.0720 108.2248 | 16.0708 108.2170 | 16.0682 108.2080
  Hùng Vương | 훙브엉 | Hải Châu | 360 | 2 | 16.0678 108.2240 | 16.0672 108.2180 | 16.0660 108.2090
  Thái Phiên | 타이피엔 | Hải Châu | 180 | 1 | 16.0645 108.2238 | 16.0640 108.2196
  Quang Trung | 꽝쭝 | Hải Châu | 190 | 2 | 16.0752 108.2244 | 16.0742 108.2140
  Trưng Nữ Vương | 쯩느브엉 | Hải Châu | 520 | 1 | 16.0600 108.2214 | 16.0480 108.2160
  2 Tháng 9 | 9월 2일 | Hải Châu | 500 | 3 | 16.0605 108.2236 | 16.0500 108.2228 | 16.0350 108.2242
  Núi Thành | 누이타인 | Hải Châu | 420 | 1 | 16.0520 108.2208 | 16.0340 108.2212
  Trần Hưng Đạo | 쩐흥다오 | Sơn Trà | 980 | 2 | 16.0540 108.2310 | 16.0620 108.2288 | 16.0740 108.2292 | 16.0880 108.2262
  Ngô Quyền | 응오꾸옌 | Sơn Trà | 1100 | 3 | 16.0520 108.2345 | 16.0620 108.2328 | 16.0740 108.2338 | 16.0960 108.2400
  Võ Văn Kiệt | 보반끼엣 | Sơn Trà | 340 | 3 | 16.0614 108.2290 | 16.0624 108.2380 | 16.0632 108.2452
  Phạm Văn Đồng | 팜반동 | Sơn Trà | 360 | 3 | 16.0724 108.2292 | 16.0712 108.2380 | 16.0702 108.2444
  Hồ Nghinh | 호응인 | Sơn Trà | 260 | 1 | 16.0632 108.2422 | 16.0702 108.2418 | 16.0780 108.2428
  Nguyễn Công Trứ | 응우옌꽁쯔 | Sơn Trà | 300 | 1 | 16.0682 108.2300 | 16.0676 108.2400
  Dương Đình Nghệ | 즈엉딘응에 | Sơn Trà | 190 | 1 | 16.0665 108.2390 | 16.0662 108.2448
  Lê Văn Duyệt | 레반주옛 | Sơn Trà | 160 | 1 | 16.0790 108.2300 | 16.0786 108.2350
  Nguyễn Trung Trực | 응우옌쭝쯕 | Sơn Trà | 180 | 1 | 16.0850 108.2290 | 16.0846 108.2370
  Hoàng Sa | 호앙사 | Sơn Trà | 620 | 2 | 16.0702 108.2452 | 16.0800 108.2466 | 16.0920 108.2506 | 16.1000 108.2580
  Võ Nguyên Giáp | 보응우옌잡 | Ngũ Hành Sơn | 920 | 3 | 16.0702 108.2450 | 16.0600 108.2458 | 16.0500 108.2476 | 16.0360 108.2512 | 16.0200 108.2560
  Nguyễn Văn Thoại | 응우옌반토아이 | Ngũ Hành Sơn | 320 | 2 | 16.0538 108.2340 | 16.0548 108.2400 | 16.0556 108.2462
  An Thượng 1 | 안트엉 1 | Ngũ Hành Sơn | 40 | 1 | 16.0540 108.2440 | 16.0526 108.2442
  An Thượng 2 | 안트엉 2 | Ngũ Hành Sơn | 60 | 1 | 16.0528 108.2434 | 16.0524 108.2466
  An Thượng 4 | 안트엉 4 | Ngũ Hành Sơn | 50 | 1 | 16.0530 108.2448 | 16.0504 108.2452
  An Thượng 5 | 안트엉 5 | Ngũ Hành Sơn | 60 | 1 | 16.0512 108.2436 | 16.0508 108.2470
  An Thượng 26 | 안트엉 26 | Ngũ Hành Sơn | 70 | 1 | 16.0498 108.2436 | 16.0492 108.2472
  An Thượng 30 | 안트엉 30 | Ngũ Hành Sơn | 60 | 1 | 16.0486 108.2438 | 16.0480 108.2474
  Hoàng Kế Viêm | 호앙께비엠 | Ngũ Hành Sơn | 110 | 1 | 16.0520 108.2436 | 16.0516 108.2470
  Châu Thị Vĩnh Tế | 쩌우티빈떼 | Ngũ Hành Sơn | 170 | 1 | 16.0546 108.2426 | 16.0470 108.2434
  Lê Quang Đạo | 레꽝다오 | Ngũ Hành Sơn | 130 | 1 | 16.0552 108.2448 | 16.0474 108.2458
  Trần Bạch Đằng | 쩐박당 | Ngũ Hành Sơn | 210 | 1 | 16.0620 108.2446 | 16.0552 108.2456
  Ngô Thì Sĩ | 응오티시 | Ngũ Hành Sơn | 120 | 1 | 16.0474 108.2410 | 16.0468 108.2478
  Phan Tứ | 판뜨 | Ngũ Hành Sơn | 140 | 1 | 16.0456 108.2400 | 16.0450 108.2482
  Lê Văn Hưu | 레반흐우 | Ngũ Hành Sơn | 180 | 1 | 16.0440 108.2380 | 16.0380 108.2392
  Nguyễn Thị Minh Khai | 응우옌티민카이 | Hội An | 180 | 2 | 15.8772 108.3320 | 15.8770 108.3264
  Nguyễn Thái Học | 응우옌타이혹 | Hội An | 130 | 1 | 15.8764 108.3312 | 15.8762 108.3266
  Cửa Đại | 끄어다이 | Hội An | 520 | 2 | 15.8800 108.3340 | 15.8870 108.3500 | 15.8950 108.3640
`).map(([name = '', korean = '', quarter = '', numbers, width, ...course]) => ({
  name,
  korean,
  quarter,
  numbers: Number(numbers),
  width: Number(width) as Street['width'],
  line: course.map(point),
}));

/** Places that people search for by name. */
export const landmarks: Landmark[] = lines(`
  Cầu Rồng | Dragon Bridge | 용다리 | Nguyễn Văn Linh, Hải Châu, Đà Nẵng | 16.0612 108.2268
  Chợ Hàn | Han Market | 한 시장 | 119 Trần Phú, Hải Châu, Đà Nẵng | 16.0682 108.2241
  Chợ Cồn | Con Market | 꼰 시장 | 290 Hùng Vương, Hải Châu, Đà Nẵng | 16.0672 108.2142
  Nhà thờ Chính tòa Đà Nẵng | Da Nang Cathedral | 다낭 대성당 | 156 Trần Phú, Hải Châu, Đà Nẵng | 16.0667 108.2232
  Bãi biển Mỹ Khê | My Khe Beach | 미케 비치 | Võ Nguyên Giáp, Ngũ Hành Sơn, Đà Nẵng | 16.0600 108.2470
  Công viên Biển Đông | East Sea Park | 비엔동 공원 | Võ Nguyên Giáp, Sơn Trà, Đà Nẵng | 16.0700 108.2456
  Sân bay Quốc tế Đà Nẵng | Da Nang International Airport | 다낭 국제공항 | Nguyễn Văn Linh, Hải Châu, Đà Nẵng | 16.0556 108.2022
  Ga Đà Nẵng | Da Nang Railway Station | 다낭역 | 202 Hải Phòng, Thanh Khê, Đà Nẵng | 16.0716 108.2093
  Bảo tàng Điêu khắc Chăm | Museum of Cham Sculpture | 참 조각 박물관 | 2 Tháng 9, Hải Châu, Đà Nẵng | 16.0604 108.2234
  Cầu Sông Hàn | Han River Bridge | 한강교 | Lê Duẩn, Hải Châu, Đà Nẵng | 16.0722 108.2270
  Chợ đêm Sơn Trà | Son Tra Night Market | 선짜 야시장 | Lý Nam Đế, Sơn Trà, Đà Nẵng | 16.0616 108.2318
  Khu phố An Thượng | An Thuong Quarter | 안트엉 거리 | An Thượng 4, Ngũ Hành Sơn, Đà Nẵng | 16.0515 108.2450
  Chùa Cầu | Japanese Covered Bridge | 내원교 | Nguyễn Thị Minh Khai, Hội An | 15.8771 108.3260
`).map(([name = '', english = '', korean = '', address = '', place = '']) => ({
  name,
  english,
  korean,
  address,
  ...point(place),
}));

/** The point at a share (0 to 1) of a line's way. */
function along(line: Point[], share: number): Point {
  const way = Math.min(Math.max(share, 0), 1) * (line.length - 1);
  const i = Math.min(Math.floor(way), line.length - 2);
  const [a, b] = [line[i], line[i + 1]];
  if (!a || !b) return line[0] ?? { lat: 0, lng: 0 };
  const rest = way - i;
  return { lat: a.lat + (b.lat - a.lat) * rest, lng: a.lng + (b.lng - a.lng) * rest };
}

const fixed = ({ lat, lng }: Point): Point => ({ lat: Number(lat.toFixed(6)), lng: Number(lng.toFixed(6)) });

/** Where a house stands: on its street, even numbers on the other side. */
export function house(street: Street, number: number): Point {
  const { lat, lng } = along(street.line, number / street.numbers);
  const side = number % 2 ? 0.00008 : -0.00008;
  return fixed({ lat: lat + side, lng: lng + side });
}

/** The quarter and town that follow a street in an address. */
export const townOf = (street: Street): string =>
  street.quarter === 'Hội An' ? 'Hội An' : `${street.quarter}, Đà Nẵng`;

/** "12 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng" */
export const fullAddress = (street: Street, number: number): string => `${number} ${street.name}, ${townOf(street)}`;

export const middle = (street: Street): Point => fixed(along(street.line, 0.5));

interface Near {
  street: Street;
  /** The point of the street, as a share of its way. */
  share: number;
  at: Point;
  km: number;
}

/** The street that passes nearest to a point. */
export function nearestStreet(to: Point, isMeant: (street: Street) => boolean = () => true): Near {
  // Degrees of longitude are shorter than those of latitude.
  const wide = Math.cos((to.lat * Math.PI) / 180);
  let best: Near = { street: streets[0], share: 0, at: to, km: Infinity };
  for (const street of streets.filter(isMeant)) {
    street.line.slice(1).forEach((end, i) => {
      const start = street.line[i];
      const [x, y] = [(end.lng - start.lng) * wide, end.lat - start.lat];
      const [toX, toY] = [(to.lng - start.lng) * wide, to.lat - start.lat];
      const part = Math.min(Math.max((toX * x + toY * y) / (x * x + y * y), 0), 1);
      const km = Math.hypot(toX - part * x, toY - part * y) * 111.2;
      if (km >= best.km) return;
      const at = { lat: start.lat + part * y, lng: start.lng + (part * x) / wide };
      best = { street, share: (i + part) / (street.line.length - 1), at, km };
    });
  }
  return best;
}

/** The house that is nearest to a point, and how far its street is, in kilometres. */
export function nearestHouse(to: Point): { street: Street; number: number; km: number } {
  const { street, share, km } = nearestStreet(to);
  return { street, number: Math.max(Math.round(share * street.numbers), 1), km };
}
