import { User } from '@/core/records/user';

import { questionFault } from './question-fault';

const proved = { telephone: '905112201', calling_code: '84', telephone_verified_at: '2026-01-02 03:04:05' };

it.each<[string, boolean, string, Partial<User>, ReturnType<typeof questionFault>]>([
  ['a proved number', false, 'Hot?', proved, undefined],
  ['blanks for a text', false, ' ', proved, undefined],
  ['a number that nobody has proved', false, 'Hot?', { ...proved, telephone_verified_at: null }, 'unproved-number'],
  ['a provider in place of a number', false, 'Hot?', { provider: 'apple' }, undefined],
  ['no text', false, '', {}, 'no-text'],
  ['no line', true, '', {}, 'offline'],
])('with %s', (_what, isOffline, comment, user, fault) => {
  expect(questionFault(isOffline, comment, { ...new User(), ...user })).toBe(fault);
});
