import { unarmed } from './outside-element';

it.each([
  ['<img src="a.png" onload="go()" ONERROR = go()>', '<img src="a.png" unarmed-onload="go()" unarmed-ONERROR = go()>'],
  [`<b title="1 > 0"onclick='go("onload=1")'>x</b>`, `<b title="1 > 0"unarmed-onclick='go("onload=1")'>x</b>`],
  // What only reads like a handler.
  [
    '<a href="/x?only=1" title="tea onice=yes">set onion=0</a>',
    '<a href="/x?only=1" title="tea onice=yes">set onion=0</a>',
  ],
])('leaves no browser a handler in %s', (markup, expected) => {
  expect(unarmed(markup)).toBe(expected);
});
