import { avatar } from './pictures';
import type { Person } from './records';

const password = 'tovelo1234';

type Known = Pick<Person, 'name' | 'email' | 'telephone'> & Partial<Person> & { face: string };

/** The accounts to sign in with; their ids are 1 to 7. */
const accounts: Known[] = [
  { name: 'Mina Park', email: 'customer@tovelo.test', telephone: '905112201', face: 'woman', level: 2, point: 24000 },
  { name: 'Trần Gia Linh', email: 'customer2@tovelo.test', telephone: '905112202', face: 'woman-curly-hair' },
  { name: 'Nguyễn Thị Ba', email: 'owner@tovelo.test', telephone: '905112203', face: 'woman-cook' },
  { name: 'Kim Do-yun', email: 'owner2@tovelo.test', telephone: '905112204', face: 'man-cook' },
  {
    name: 'Lê Văn Hùng',
    email: 'worker@tovelo.test',
    telephone: '905112205',
    face: 'man-biking',
    roles: [{ name: 'worker' }],
  },
  {
    name: 'Phạm Quang Minh',
    email: 'agency@tovelo.test',
    telephone: '905112206',
    face: 'man-office-worker',
    roles: [{ name: 'agency' }],
  },
  {
    name: 'Alex Tan',
    email: 'manager@tovelo.test',
    telephone: '905112207',
    face: 'technologist',
    roles: [{ name: 'shop-manager' }],
  },
];

/** Others who own shops, deliver and write reviews. */
const neighbours: [name: string, face: string][] = [
  ['Phan Thu Hà', 'woman-cook'],
  ['Võ Minh Tuấn', 'man-cook'],
  ['Đặng Ngọc Anh', 'woman'],
  ['Hoàng Đức Nam', 'man'],
  ['Lee Seo-yeon', 'woman-student'],
  ['Park Ji-hoon', 'man-technologist'],
  ['Tanaka Yui', 'woman-artist'],
  ['Sato Kenta', 'man-beard'],
  ['Emma Wilson', 'woman-blonde-hair'],
  ['Tom Baker', 'man-red-hair'],
  ['Chen Wei', 'man-student'],
  ['Liu Fang', 'woman-teacher'],
  ['Somchai Srisuk', 'man-singer'],
  ['Nok Charoen', 'woman-office-worker'],
  ['Bùi Thanh Thảo', 'girl'],
  ['Ngô Quốc Bảo', 'boy'],
];

export const ids = { customer: 1, customer2: 2, owner: 3, owner2: 4, worker: 5, agency: 6, manager: 7 } as const;

export function people(now: Date): Omit<Person, 'id'>[] {
  const year = now.getFullYear();
  const known = accounts.map(({ face, ...person }) => ({ ...person, avatar_url: avatar(face) }));
  const others = neighbours.map(([name, face], i) => ({
    name,
    email: `neighbour${i + 1}@tovelo.test`,
    telephone: `9051133${String(i).padStart(2, '0')}`,
    avatar_url: avatar(face),
  }));
  return [...known, ...others].map((person, i) => ({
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
