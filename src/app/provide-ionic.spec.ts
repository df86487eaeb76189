import { settle } from './provide-ionic';

it('takes nothing but the look from the address', () => {
  const link = '?ionic:sanitizerEnabled=&ionic:innerHTMLTemplatesEnabled=true&ionic:animated=false&ionic%3Amode=ios';
  history.replaceState(null, '', link);
  settle({ sanitizerEnabled: true, innerHTMLTemplatesEnabled: false });
  history.replaceState(null, '', '/');
  const { config } = (window as unknown as { Ionic: { config: { get(name: string): unknown } } }).Ionic;
  const names = ['sanitizerEnabled', 'innerHTMLTemplatesEnabled', 'animated', 'mode'];
  expect(names.map((name) => config.get(name))).toEqual([true, false, undefined, 'ios']);
});
