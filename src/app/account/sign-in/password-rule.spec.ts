import { missingParts } from './password-rule';

it.each([
  ['Noodles#1', []],
  ['Phở-Noodles 4 all!', []],
  ['noodles#1', ['대문자를 포함해야 합니다']],
  ['Noodl#1', ['8글자 이상으로 입력해주세요']],
  ['NOODLES1', ['소문자를 포함해야 합니다', '특수문자를 포함해야 합니다']],
  ['Noodles-?', ['숫자를 포함해야 합니다', '특수문자를 포함해야 합니다']],
])('the password "%s" lacks %j', (password, expected) => {
  expect(missingParts(password).map(({ text }) => text)).toEqual(expected);
});
