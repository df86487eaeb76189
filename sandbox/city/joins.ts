import type { OwnerJoin } from '../api/tables';
import { picture } from './pictures';
import type { Text } from './records';
import { statusNames } from './todos';
import { text } from './words';

export const joinStatusNames: Record<string, Text> = {
  ...statusNames,
  rejected: text(['반려', 'Rejected', 'Từ chối', '却下', '已驳回', 'ปฏิเสธ']),
};

type Told = Pick<
  OwnerJoin,
  'owner_name' | 'owner_telephone' | 'busy_number' | 'city_text' | 'shop_name' | 'address' | 'lat' | 'lng' | 'status'
>;

/** Applications to open a shop: the applicant's e-mail address, and how many days ago they asked, oldest first. */
export const known: [email: string, days: number, Told][] = [
  [
    'neighbour15@tovelo.test',
    16,
    {
      owner_name: 'Bùi Thanh Thảo',
      owner_telephone: '905113314',
      busy_number: '0401 882 140',
      city_text: 'Đà Nẵng',
      shop_name: 'Chè Thảo',
      address: '61 Trần Phú, Hải Châu, Đà Nẵng',
      lat: 16.0772,
      lng: 108.222,
      status: 'completed',
    },
  ],
  [
    'neighbour6@tovelo.test',
    3,
    {
      owner_name: 'Park Ji-hoon',
      owner_telephone: '905113305',
      busy_number: '0401 907 318',
      city_text: 'Da Nang',
      shop_name: 'Seoul Toast',
      address: '18 An Thượng 4, Ngũ Hành Sơn, Đà Nẵng',
      lat: 16.0514,
      lng: 108.2447,
      status: 'processing',
    },
  ],
  [
    'neighbour16@tovelo.test',
    0.4,
    {
      owner_name: 'Ngô Quốc Bảo',
      owner_telephone: '905113315',
      busy_number: '0401 915 027',
      city_text: 'Hội An',
      shop_name: 'Bánh Mì Bảo',
      address: '90 Nguyễn Thị Minh Khai, Hội An',
      lat: 15.877,
      lng: 108.329,
      status: 'reception',
    },
  ],
];

export const licence = { id: 1, url: picture('page-with-curl', 3), name: 'licence.webp', type: 'image/webp' };
