import type { Locale } from '../../src/app/core/records/common';
import { avatar } from './pictures';
import type { Person } from './records';
import { regulars } from './regulars';

const password = 'tovelo1234';

type Known = Pick<Person, 'name' | 'email' | 'telephone' | 'locale'> & Partial<Person> & { face: string };

/** The accounts to sign in with; their ids are 1 to 7. */
const accounts: Known[] = [
  {
    name: 'Mina Park',
    email: 'customer@tovelo.test',
    locale: 'ko',
    telephone: '905112201',
    face: 'woman-light',
    level: 2,
    point: 2400,
  },
  {
    name: 'Trần Gia Linh',
    email: 'customer2@tovelo.test',
    locale: 'vi',
    telephone: '905112202',
    face: 'woman-curly-hair-light',
  },
  { name: 'Nguyễn Thị Ba', email: 'owner@tovelo.test', locale: 'vi', telephone: '905112203', face: 'woman-cook-light' },
  { name: 'Kim Do-yun', email: 'owner2@tovelo.test', locale: 'ko', telephone: '905112204', face: 'man-cook-light' },
  {
    name: 'Lê Văn Hùng',
    email: 'worker@tovelo.test',
    locale: 'vi',
    telephone: '905112205',
    face: 'man-biking-light',
    roles: [{ name: 'worker' }],
  },
  {
    name: 'Phạm Quang Minh',
    email: 'agency@tovelo.test',
    locale: 'vi',
    telephone: '905112206',
    face: 'man-office-worker-light',
    roles: [{ name: 'agency' }],
  },
  {
    name: 'Alex Tan',
    email: 'manager@tovelo.test',
    locale: 'en',
    telephone: '905112207',
    face: 'technologist-light',
    roles: [{ name: 'shop-manager' }],
  },
];

/** Last in the list: the made-up past depends on the ids of the others. */
const supporter: Known = {
  name: 'Lê Thu Trang',
  email: 'supporter@tovelo.test',
  locale: 'vi',
  telephone: '905112208',
  face: 'woman-technologist-light',
  roles: [{ name: 'supporter' }],
};

/** Others who own shops, deliver and write reviews. */
const neighbours: [name: string, face: string, locale: Locale][] = [
  ['Phan Thu Hà', 'woman-cook-light', 'vi'],
  ['Võ Minh Tuấn', 'man-cook-light', 'vi'],
  ['Đặng Ngọc Anh', 'woman-light', 'vi'],
  ['Hoàng Đức Nam', 'man-light', 'vi'],
  ['Lee Seo-yeon', 'woman-student-light', 'ko'],
  ['Park Ji-hoon', 'man-technologist-light', 'ko'],
  ['Tanaka Yui', 'woman-artist-light', 'ja'],
  ['Sato Kenta', 'man-beard-light', 'ja'],
  ['Emma Wilson', 'woman-blonde-hair-light', 'en'],
  ['Tom Baker', 'man-red-hair-light', 'en'],
  ['Chen Wei', 'man-student-light', 'zh'],
  ['Liu Fang', 'woman-teacher-light', 'zh'],
  ['Somchai Srisuk', 'man-singer-medium', 'th'],
  ['Nok Charoen', 'woman-office-worker-medium', 'th'],
  ['Bùi Thanh Thảo', 'girl-light', 'vi'],
  ['Ngô Quốc Bảo', 'boy-light', 'vi'],
];

export const ids = { customer: 1, customer2: 2, owner: 3, owner2: 4, worker: 5, agency: 6, manager: 7 } as const;

export function people(now: Date): Omit<Person, 'id'>[] {
  const year = now.getFullYear();
  const withFace = ({ face, ...person }: Known) => ({ ...person, avatar_url: avatar(face) });
  const others = [...neighbours, ...regulars].map(([name, face, locale], i) => ({
    name,
    locale,
    email: `neighbour${i + 1}@tovelo.test`,
    // The first works for Mrs Ba and shares her phone: a code sent there opens two accounts.
    telephone: i === 0 ? '905112203' : String(905_113_300 + i),
    avatar_url: avatar(face),
    // The fourth rides for an agency.
    roles: i === 3 ? [{ name: 'worker' }] : [],
  }));
  return [...accounts.map(withFace), ...others, withFace(supporter)].map((person, i) => ({
    password,
    calling_code: '84',
    provider: null,
    roles: [],
    level: 1,
    point: 0,
    telephone_verified_at: `${year - 1}-03-02 09:00:00`,
    created_at: `${year - 1}-03-${String((i % 27) + 1).padStart(2, '0')} 09:00:00`,
    ...person,
  }));
}
