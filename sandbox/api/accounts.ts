import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';

import { stamp } from '../city/dates';
import { avatar } from '../city/pictures';
import type { Person } from '../city/records';
import { word } from '../city/save';
import type { Device, PlacedOrder } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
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

function checkTicket(subject: string, { query, params, now }: RequestContext): void {
  const { expires = '', signature = '' } = query;
  const expected = Buffer.from(sign(`${subject}/${expires}`));
  const given = Buffer.from(signature);
  const isOurs = given.length === expected.length && timingSafeEqual(given, expected);
  if (!isOurs || Number(expires) * 1000 < now.getTime()) throw refuse(403, '인증시간이 만료되었습니다');
  if (params['code'] !== smsCode) throw refuse(403, '올바른 인증번호를 입력해주세요');
}

const national = (telephone: unknown) => word(telephone).replace(/\D/g, '').replace(/^0/, '');

export function loginResponse(context: RequestContext, person: Person) {
  return {
    user: ownRecord(context, person),
    token: context.tables.sessions.signIn(person.id),
    firebase_token: context.realtime.customToken(person.id),
  };
}

const emailForm = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

function emailOf({ body, city }: RequestContext): string {
  const email = word(body['email']).trim().toLowerCase();
  if (!emailForm.test(email)) throw refuse(422, invalid);
  if (city.people.of(email).length) throw refuse(422, '이미 사용중인 이메일 입니다');
  return email;
}

function newPerson(context: RequestContext, fields: Partial<Person> & { email: string }): Person {
  const person = context.city.people.add({
    password: '',
    name: fields.email.split('@')[0] ?? '',
    locale: context.locale,
    avatar_url: avatar('smiling-face'),
    calling_code: '84',
    telephone: '',
    telephone_verified_at: null,
    provider: null,
    roles: [],
    level: 1,
    point: 0,
    created_at: stamp(context.now),
    ...fields,
  });
  greet(context.tables, person.id, context.now);
  return person;
}

const sendCode = (context: RequestContext) => {
  const number = national(context.body['telephone']);
  if (number.length < 6 || number.length > 15) throw refuse(422, invalid);
  return ticketFor(`${word(context.body['calling_code'])}/${number}`, context.now);
};

function silence({ tables }: RequestContext, which: (device: Device) => boolean): void {
  for (const device of tables.devices.values()) if (which(device)) device.user_id = undefined;
}

/** A deleted account: orders, reviews and notes still point to it. */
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

/** Refuses to delete an account that has an open shop or a part in a running order. */
function checkDuties({ city, tables }: RequestContext, id: number): void {
  if (city.shops.of(id).some(({ is_approve, is_display, holiday }) => is_approve && is_display && !holiday)) {
    throw refuse(422, '운영중인 업소가 있습니다. 먼저 업소 영업을 종료해 주세요');
  }
  const isTheirs = ({ user_id, shop_id, worker_id, agency_id }: PlacedOrder) =>
    [user_id, worker_id, city.shops.get(shop_id)?.user_id, city.agencies.get(agency_id)?.owner_id].includes(id);
  if (tables.orders.all().some((order) => !hasEnded(order) && isTheirs(order))) {
    throw refuse(422, '진행중인 주문이 있습니다. 주문이 끝난 후 탈퇴해 주세요');
  }
}

export const accounts = routes({
  'POST /login': (context) => {
    const { body, city, tables } = context;
    const [person] = city.people.of(word(body['email']).trim().toLowerCase());
    if (!person || !tables.sessions.isPassword(person.id, word(body['password']))) throw refuse(422, invalid);
    return loginResponse(context, person);
  },

  'POST /register': (context) => {
    const { body, tables } = context;
    const email = emailOf(context);
    const password = word(body['password']);
    const name = word(body['name']).trim();
    if (!name || password.length < 8 || password !== body['password_confirmation'] || body['terms_accepted'] !== true) {
      throw refuse(422, invalid);
    }
    tables.sessions.setPassword(newPerson(context, { email, name }).id, password);
    return {};
  },

  'POST /login/exists/:kind': ({ body, city }) => {
    const taken = city.people.of(word(body['email']).trim().toLowerCase());
    return taken.length ? { message: '이미 사용중인 이메일 입니다' } : {};
  },

  // The same answer for everybody, so that nobody learns who has an account here.
  'POST /password/send': () => ({}),

  'POST /find-user-id-sms': sendCode,

  'GET /login/telephone/:calling_code/:telephone/:code': (context) => {
    const { city, params, request } = context;
    const { calling_code = '' } = params;
    const number = national(params['telephone']);
    checkTicket(`${calling_code}/${number}`, context);
    const people = city.people
      .all()
      .filter((one) => one.calling_code === calling_code && one.telephone === number && isVerified(one));
    if (people.length) return people.map((person) => loginResponse(context, person));
    const { expires, signature } = ticketFor(`sign-up/${calling_code}/${number}`, context.now);
    const origin = `${request.protocol}://${request.host}`;
    const query = new URLSearchParams({ expires: String(expires), signature }).toString();
    return { signup_url: `${origin}/api/login/telephone-signup/${calling_code}/${number}/${smsCode}?${query}` };
  },

  'POST /login/telephone-signup/:calling_code/:telephone/:code': (context) => {
    const { calling_code = '', telephone = '' } = context.params;
    checkTicket(`sign-up/${calling_code}/${telephone}`, context);
    if (context.body['terms_accepted'] !== true) throw refuse(422, invalid);
    const verified = { calling_code, telephone, telephone_verified_at: stamp(context.now) };
    return loginResponse(context, newPerson(context, { email: emailOf(context), ...verified }));
  },

  /** There is no real provider: a request with somebody's id counts as theirs. */
  'POST /provider-user/:provider/:id': (context) => {
    const { provider = '', id = '' } = context.params;
    const { body, city } = context;
    const mark = `${provider}:${id}`;
    const known = city.people.all().find((one) => one.provider === provider && one.provider_id === mark);
    if (known) return loginResponse(context, known);
    if (!body['email']) throw refuse(400, 'require_email');
    const name = word(body['nickname']).slice(0, 30) || undefined;
    const fields = { email: emailOf(context), provider, provider_id: mark, ...(name && { name }) };
    return loginResponse(context, newPerson(context, fields));
  },

  'POST /telephone-verification-sms': (context) => {
    signedIn(context);
    const { expires } = sendCode(context);
    const subject = `${signedIn(context).id}/${expires}`;
    // The number travels in the signature: what is verified is what the code was sent to.
    context.tables.numbers.set(subject, {
      calling_code: word(context.body['calling_code']),
      telephone: national(context.body['telephone']),
    });
    return { expires, signature: sign(subject) };
  },

  'GET /telephone/verify/:id/:code': (context) => {
    const user = signedIn(context);
    if (String(user.id) !== context.params['id']) throw refuse(403, 'This action is unauthorized.');
    checkTicket(String(user.id), context);
    const number = context.tables.numbers.get(`${user.id}/${context.query['expires']}`);
    context.city.people.change(user, { ...number, telephone_verified_at: stamp(context.now) });
    return ownRecord(context, user);
  },

  'GET /firebase-custom-token': (context) => context.realtime.customToken(signedIn(context).id),

  // A device on which nobody is signed in gets no pushes.
  'POST /logout': (context) => {
    const { id } = signedIn(context);
    context.tables.sessions.signOut(context.token);
    silence(context, (device) => device.user_id === id && device.token === context.request.headers['device']);
    return {};
  },

  'PUT /me/logout': (context) => {
    const { id } = signedIn(context);
    context.tables.sessions.signOutAll(id, context.token);
    silence(context, (device) => device.user_id === id && device.token !== context.request.headers['device']);
    return {};
  },

  'POST /expire': (context) => {
    const user = signedIn(context);
    const { id } = user;
    checkDuties(context, id);
    context.tables.sessions.signOutAll(id);
    silence(context, (device) => device.user_id === id);
    leaveWork(context, id);
    context.tables.sessions.setPassword(id, randomBytes(24).toString('hex'));
    context.city.people.change(user, nobody);
    return {};
  },
});
