import { announceInBrowser, announceOnDevice, channels, tapTarget } from './push-decisions';

const brief = { duration: 4000, here: false };
const long = (here: boolean) => ({ duration: 10_000, here });

describe('a push while the app is open', () => {
  it.each([
    // on the screen it is about, chat sound, sounds off -> sound, toast
    [true, false, false, false, undefined],
    [true, true, false, true, long(true)],
    [true, true, true, false, long(true)],
    [false, false, false, true, brief],
    [false, true, false, true, brief],
    [false, false, true, false, brief],
  ])('on the device: here %s, chat sound %s, sounds off %s', (onPath, chatSound, soundsOff, sound, toast) => {
    expect(announceOnDevice(onPath, { chatSound, soundsOff })).toEqual({ sound, toast });
  });

  it.each([
    [true, true, false, false, false, undefined],
    [true, false, true, false, true, long(true)],
    [false, false, false, false, false, brief],
    [false, true, false, false, true, brief],
    [false, false, true, false, true, long(false)],
    [false, true, true, true, false, long(false)],
  ])(
    'in the browser: here %s, owner %s, chat sound %s, sounds off %s',
    (onPath, owner, chatSound, soundsOff, sound, toast) => {
      expect(announceInBrowser(onPath, owner, { chatSound, soundsOff })).toEqual({ sound, toast });
    },
  );
});

it.each([
  [undefined, '/', undefined],
  ['/order', '/order', undefined],
  ['/chats/a', '/', { path: '/chats/a', replaceUrl: false }],
  ['/chats/a', '/chats/b', { path: '/chats/a', replaceUrl: true }],
  ['/chats/a', undefined, { path: '/chats/a', replaceUrl: false }],
])('a tap on a push for %s at %s', (path, url, target) => {
  expect(tapTarget(path, url)).toEqual(target);
});

it('has the 29 channels that the backend names, in their order', () => {
  expect(channels).toHaveLength(29);
  expect(new Set(channels).size).toBe(29);
  expect([channels[2], channels[13], channels[20], channels[21], channels[27], channels[28]]).toEqual([
    'order_confirm_ko',
    'order_cancel_en',
    'customer_order_delay_ko',
    'order_vi',
    'order_cancel_vi',
    'customer_order_delay_vi',
  ]);
});
