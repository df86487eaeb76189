import { Transform } from './transform';

describe('Transform', () => {
  const transform = new Transform();

  it.each([
    ['84901234567', '+84 90 123 4567'],
    ['821012345678', '+82 10 1234 5678'],
    ['85620212345678', '+856 202 1234 5678'],
    ['8562023456789', '+856 202 345 6789'],
    ['6591234567', '+6591234567'],
    ['12025550123', '+1 202 555 0123'],
    ['999', '+999'],
  ])('reads the number %s as %s', (digits, text) => {
    expect(transform.formatPhoneE164ToReadable(digits)).toBe(text);
  });

  it('reads parameters from an address as a form has written them, also where an escape is broken', () => {
    expect(
      transform.getQueryStringParams('https://pay.test/done?ok=1&note=Ph%E1%BB%9F+b%C3%B2+%2B&rate=5%&flag&ok=0'),
    ).toEqual({
      ok: '0',
      note: 'Phở bò +',
      rate: '5%',
    });
  });

  it('writes parameters in snake case and leaves out what is not set', () => {
    const query = { filterUserId: 7, ShopId: 'a', page: undefined, isOpen: false };
    expect(transform.getHttpParamsByQueryParams(query).toString()).toBe('filter_user_id=7&shop_id=a&is_open=false');
  });

  it.each([
    ['https://www.youtube.com/watch?v=dQw4w9WgXcQ&t=3', 'dQw4w9WgXcQ', 'https://www.youtube.com/embed/dQw4w9WgXcQ'],
    ['https://m.youtube.com/watch?v=dQw4w9WgXcQ', 'dQw4w9WgXcQ', 'https://www.youtube.com/embed/dQw4w9WgXcQ'],
    ['https://youtu.be/dQw4w9WgXcQ?si=1', 'dQw4w9WgXcQ', 'https://www.youtube.com/embed/dQw4w9WgXcQ'],
    [
      'https://www.youtube-nocookie.com/embed/dQw4w9WgXcQ?start=9',
      'dQw4w9WgXcQ',
      'https://www.youtube-nocookie.com/embed/dQw4w9WgXcQ?start=9',
    ],
    ['https://evil.test/embed/dQw4w9WgXcQ', '', false],
    ['https://evil.test/https://www.youtube.com/', '', false],
    ['https://www.youtube.com/embed/x"onload="alert(1)', '', false],
    ['javascript:alert(1)', '', false],
    ['', '', false],
  ])('takes the video from %s', (address, id, clean) => {
    expect([transform.youtubeIdFromUrl(address), transform.youtubeCleanUrl(address)]).toEqual([id, clean]);
  });

  it('writes a date with the offset of this device', () => {
    const iso = transform.toIsoString('2024-05-01 09:30:00')!;
    expect(iso).toMatch(/^2024-05-01T09:30:00(Z|[+-]\d\d:\d\d)$/);
    expect(new Date(iso)).toEqual(new Date(2024, 4, 1, 9, 30));
    expect([transform.toIsoString(''), transform.toIsoString('soon')]).toEqual([undefined, undefined]);
  });

  it('fills a form for another site', () => {
    const form = document.createElement('form');
    form.innerHTML = '<input name="amount" value="1">';
    transform.appendInputField(form, [{ name: 'amount', value: 75000 }, { name: 'note' }]);
    expect([...new FormData(form)]).toEqual([
      ['amount', '75000'],
      ['note', ''],
    ]);
  });
});
