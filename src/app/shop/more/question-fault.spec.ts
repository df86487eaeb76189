import { User } from '@/core/records/user';

import { questionFault } from './question-fault';

const verified = { telephone: '905112201', calling_code: '84', telephone_verified_at: '2026-01-02 03:04:05' };

it.each<[string, boolean, string, Partial<User>, ReturnType<typeof questionFault>]>([
  ['a verified number', false, 'Hot?', verified, undefined],
  ['blanks for a text', false, ' ', verified, undefined],
  ['an unverified number', false, 'Hot?', { ...verified, telephone_verified_at: null }, 'unverified-number'],
  ['a provider in place of a number', false, 'Hot?', { provider: 'apple' }, undefined],
  ['no text', false, '', {}, 'no-text'],
  ['no line', true, '', {}, 'offline'],
])('finds what keeps a question with %s from being sent', (_what, isOffline, comment, user, fault) => {
  expect(questionFault(isOffline, comment, { ...new User(), ...user })).toBe(fault);
});
