import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

import { stamp } from '../city/dates';
import { avatar } from '../city/pictures';
import type { Person } from '../city/records';
import { word } from '../city/save';
import type { Device, PlacedOrder } from './book';
import { invalid, refuse, routes, signedIn, type Ask } from './context';
import { leaveWork } from './deliverers';
import { greet } from './notifications';
import { hasEnded } from './orders';
import { isVerified, ownRecord } from './people';

/** Every text message holds this code. */
export const smsCode = '123456';

const secret = randomBytes(32);
const codeLife = 180;

/** Proves that a code was sent to this number, and until when it counts. */
function ticketFor(subject: string, now: Date) {
  const expires = Math.floor(now.getTime() / 1000) + codeLife;
  return { expires, signature: sign(`${subject}/${expires}`) };
}

const sign = (text: string) => createHmac('sha256', secret).update(text).digest('hex');

function checkTicket(subject: string, { query, params, now }: Ask): void {
  const { expires = '', signature = '' } = query;
  const expected = Buffer.from(sign(`${subject}/${expires}`));
  const given = Buffer.from(signature);
  const isOurs = given.length === expected.length && timingSafeEqual(given, expected);
  if (!isOurs || Number(expires) * 1000 < now.getTime()) throw refuse(403, '인증시간이 만료되었습니다');
  if (params['code'] !== smsCode) throw refuse(403, '올바른 인증번호를 입력해주세요');
}

const national = (telephone: unknown) => word(telephone).replace(/\D/g, '').replace(/^0/, '');

export function loginResponse(ask: Ask, person: Person) {
  return {
    user: ownRecord(ask, person),
    token: ask.book.sessions.signIn(person.id),
    firebase_token: ask.realtime.customToken(person.id),
  };
}

const emailForm = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

function emailOf({ body, city }: Ask): string {
  const email = word(body['email']).trim().toLowerCase();
  if (!emailForm.test(email)) throw refuse(422, invalid);
  if (city.people.of(email).length) throw refuse(422, '이미 사용중인 이메일 입니다');
  return email;
}

function newPerson(ask: Ask, fields: Partial<Person> & { email: string }): Person {
  const person = ask.city.people.add({
    password: '',
    name: fields.email.split('@')[0] ?? '',
    locale: ask.locale,
    avatar_url: avatar('smiling-face'),
    calling_code: '84',
    telephone: '',
    telephone_verified_at: null,
    provider: null,
    roles: [],
    level: 1,
    point: 0,
    created_at: stamp(ask.now),
    ...fields,
  });
  greet(ask.book, person.id, ask.now);
  return person;
}

const sendCode = (ask: Ask) => {
  const number = national(ask.body['telephone']);
  if (number.length < 6 || number.length > 15) throw refuse(422, invalid);
  return ticketFor(`${word(ask.body['calling_code'])}/${number}`, ask.now);
};

function silence({ book }: Ask, which: (device: Device) => boolean): void {
  for (const device of book.devices.values()) if (which(device)) device.user_id = undefined;
}

/** What stays of somebody who has left: orders, reviews and notes still point there. */
const nobody: Partial<Person> = {
  email: '',
  name: '—',
  avatar_url: '',
  telephone: '',
  telephone_verified_at: null,
  provider: null,
  provider_id: '',
  roles: [],
  point: 0,
};

/** Nobody leaves while customers count on their shop, or anybody on an order with them. */
function checkDuties({ city, book }: Ask, id: number): void {
  if (city.shops.of(id).some(({ is_approve, is_display, holiday }) => is_approve && is_display && !holiday)) {
    throw refuse(422, '운영중인 업소가 있습니다. 먼저 업소 영업을 종료해 주세요');
  }
  const isTheirs = ({ user_id, shop_id, worker_id, agency_id }: PlacedOrder) =>
    [user_id, worker_id, city.shops.get(shop_id)?.user_id, city.agencies.get(agency_id)?.owner_id].includes(id);
  if (book.orders.all().some((order) => !hasEnded(order) && isTheirs(order))) {
    throw refuse(422, '진행중인 주문이 있습니다. 주문이 끝난 후 탈퇴해 주세요');
  }
}

export const accounts = routes({
  'POST /login': (ask) => {
    const { body, city, book } = ask;
    const [person] = city.people.of(word(body['email']).trim().toLowerCase());
    if (!person || !book.sessions.isPassword(person.id, word(body['password']))) throw refuse(422, invalid);
    return loginResponse(ask, person);
  },

  'POST /register': (ask) => {
    const { body, book } = ask;
    const email = emailOf(ask);
    const password = word(body['password']);
    const name = word(body['name']).trim();
    if (!name || password.length < 8 || password !== body['password_confirmation'] || body['terms_accepted'] !== true) {
      throw refuse(422, invalid);
    }
    book.sessions.setPassword(newPerson(ask, { email, name }).id, password);
    return {};
  },

  'POST /login/exists/:kind': ({ body, city }) => {
    const taken = city.people.of(word(body['email']).trim().toLowerCase());
    return taken.length ? { message: '이미 사용중인 이메일 입니다' } : {};
  },

  // Tells nobody who has an account here.
  'POST /password/send': () => ({}),

  'POST /find-user-id-sms': sendCode,

  'GET /login/telephone/:calling_code/:telephone/:code': (ask) => {
    const { city, params, request } = ask;
    const { calling_code = '' } = params;
    const number = national(params['telephone']);
    checkTicket(`${calling_code}/${number}`, ask);
    const people = city.people
      .all()
      .filter((one) => one.calling_code === calling_code && one.telephone === number && isVerified(one));
    if (people.length) return people.map((person) => loginResponse(ask, person));
    const { expires, signature } = ticketFor(`sign-up/${calling_code}/${number}`, ask.now);
    const origin = `${request.protocol}://${request.headers.host}`;
    const query = new URLSearchParams({ expires: String(expires), signature }).toString();
    return { signup_url: `${origin}/api/login/telephone-signup/${calling_code}/${number}/${smsCode}?${query}` };
  },

  'POST /login/telephone-signup/:calling_code/:telephone/:code': (ask) => {
    const { calling_code = '', telephone = '' } = ask.params;
    checkTicket(`sign-up/${calling_code}/${telephone}`, ask);
    if (ask.body['terms_accepted'] !== true) throw refuse(422, invalid);
    const verified = { calling_code, telephone, telephone_verified_at: stamp(ask.now) };
    return loginResponse(ask, newPerson(ask, { email: emailOf(ask), ...verified }));
  },

  /** The providers are played, too: whoever comes with an id is that person. */
  'POST /provider-user/:provider/:id': (ask) => {
    const { provider = '', id = '' } = ask.params;
    const { body, city } = ask;
    const mark = `${provider}:${id}`;
    const known = city.people.all().find((one) => one.provider === provider && one.provider_id === mark);
    if (known) return loginResponse(ask, known);
    if (!body['email']) throw refuse(400, 'require_email');
    const name = word(body['nickname']).slice(0, 30) || undefined;
    const fields = { email: emailOf(ask), provider, provider_id: mark, ...(name && { name }) };
    return loginResponse(ask, newPerson(ask, fields));
  },

  'POST /telephone-verification-sms': (ask) => {
    signedIn(ask);
    const { expires } = sendCode(ask);
    const subject = `${signedIn(ask).id}/${expires}`;
    // The number travels in the signature: what is verified is what the code was sent to.
    ask.book.numbers.set(subject, {
      calling_code: word(ask.body['calling_code']),
      telephone: national(ask.body['telephone']),
    });
    return { expires, signature: sign(subject) };
  },

  'GET /telephone/verify/:id/:code': (ask) => {
    const user = signedIn(ask);
    if (String(user.id) !== ask.params['id']) throw refuse(403, 'This action is unauthorized.');
    checkTicket(String(user.id), ask);
    const number = ask.book.numbers.get(`${user.id}/${ask.query['expires']}`);
    ask.city.people.change(user, { ...number, telephone_verified_at: stamp(ask.now) });
    return ownRecord(ask, user);
  },

  'GET /firebase-custom-token': (ask) => ask.realtime.customToken(signedIn(ask).id),

  // A device on which nobody is signed in rings for nobody.
  'POST /logout': (ask) => {
    const { id } = signedIn(ask);
    ask.book.sessions.signOut(ask.token);
    silence(ask, (device) => device.user_id === id && device.token === ask.request.headers['device']);
    return {};
  },

  'PUT /me/logout': (ask) => {
    const { id } = signedIn(ask);
    ask.book.sessions.signOutAll(id, ask.token);
    silence(ask, (device) => device.user_id === id && device.token !== ask.request.headers['device']);
    return {};
  },

  'POST /expire': (ask) => {
    const user = signedIn(ask);
    const { id } = user;
    checkDuties(ask, id);
    ask.book.sessions.signOutAll(id);
    silence(ask, (device) => device.user_id === id);
    leaveWork(ask, id);
    ask.book.sessions.setPassword(id, randomBytes(24).toString('hex'));
    ask.city.people.change(user, nobody);
    return {};
  },
});
