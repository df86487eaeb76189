import { TestBed } from '@angular/core/testing';
import { TranslateLoader, TranslateService } from '@ngx-translate/core';
import { defer, of, throwError } from 'rxjs';

import { DeviceLanguage } from '@/platform/device-language';
import { Shell } from '@/platform/shell';

import { UserService } from '../user/user-service';
import { LocaleService } from './locale-service';
import { KeyAsText, provideTexts } from './text-loader';
import { TextTables } from './text-tables';

describe('the language at start', () => {
  async function start({
    native = false,
    query = '',
    stored = '',
    browser = ['de-DE'],
    device = () => Promise.resolve<string | undefined>(undefined),
  }) {
    const saveLocale = vi.fn(() => Promise.resolve());
    history.replaceState(null, '', `/${query}`);
    vi.spyOn(navigator, 'languages', 'get').mockReturnValue(browser);
    vi.stubGlobal('fetch', () => Promise.resolve(new Response('{"취소":"-"}')));
    TestBed.configureTestingModule({
      providers: [
        provideTexts(),
        { provide: Shell, useValue: { isNative: native, isAndroid: false } },
        { provide: DeviceLanguage, useValue: { preferred: device } },
        {
          provide: UserService,
          useValue: {
            isEmptyLocale: () => Promise.resolve(!stored),
            getLocale: () => Promise.resolve(stored || 'ko'),
            saveLocale,
          },
        },
      ],
    });
    await TestBed.inject(LocaleService).init();
    return saveLocale;
  }

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });

  it.each([
    [{ query: '?locale=th', stored: 'vi' }, 'th'],
    [{ query: '?locale=fr', stored: 'vi' }, 'vi'],
    [{ query: '?x=%E0%A4%A&locale=ja' }, 'ja'],
    [{ browser: ['zh-Hant-TW', 'en'] }, 'zh'],
    [{ browser: ['pt-BR', 'ko'] }, 'en'],
    [{ native: true, query: '?locale=th', device: () => Promise.resolve('vi-VN') }, 'vi'],
    [{ native: true, stored: 'ja', device: () => Promise.reject(new Error('asked')) }, 'ja'],
    [{ native: true, device: () => Promise.resolve(undefined) }, 'en'],
    [{ native: true, device: () => Promise.reject(new Error('no answer')) }, 'en'],
  ])('of %j is %s', async (situation, language) => {
    const saveLocale = await start(situation);
    expect(saveLocale).toHaveBeenCalledExactlyOnceWith(language);
    expect(document.documentElement.lang).toBe(language);
    expect(document.body.getAttribute('data-theme')).toBe(language);
    expect(document.head.querySelectorAll(`meta[name="language"][content="${language}"]`)).toHaveLength(1);
  });

  it('has its texts when it is ready', async () => {
    await start({ stored: 'vi' });
    expect(TestBed.inject(TranslateService).instant('취소')).toBe('-');
  });

  it('is Korean while the texts do not come, and then the chosen one', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    let isOffline = true;
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    TestBed.overrideProvider(TranslateLoader, {
      useValue: {
        getTranslation: () => defer(() => (isOffline ? throwError(() => new Error('offline')) : of({ 취소: 'Hủy' }))),
      },
    });
    await start({ stored: 'vi' });
    expect(TestBed.inject(TranslateService).instant('취소')).toBe('취소');

    isOffline = false;
    await vi.advanceTimersByTimeAsync(10_000);
    expect(TestBed.inject(TranslateService).instant('취소')).toBe('Hủy');
  });

  it('has the texts beyond the home page later, where they did not come at first', async () => {
    vi.useFakeTimers({ shouldAdvanceTime: true });
    vi.spyOn(console, 'warn').mockImplementation(() => undefined);
    await start({ stored: 'vi' });
    vi.stubGlobal('fetch', () => Promise.reject(new TypeError('offline')));
    await TestBed.inject(TextTables).whole();
    vi.stubGlobal('fetch', () => Promise.resolve(new Response('{"저장":"Lưu"}')));
    await vi.advanceTimersByTimeAsync(10_000);
    expect(TestBed.inject(TranslateService).instant('저장')).toBe('Lưu');
  });
});

it.each([
  ['stock개 남았어요', { stock: 3 }, '3개 남았어요'],
  ['할인', { price: '5,000 ₫' }, '5,000 ₫할인'],
  ['최대 price 할인 쿠폰 받기', { price: '$&' }, '최대 $& 할인 쿠폰 받기'],
  ['GCASH', undefined, 'GCASH'],
  ['일|요일', undefined, '일'],
  ['Pizza | Pasta', undefined, 'Pizza | Pasta'],
])('reads the key "%s" with %j as "%s" in Korean', (key, interpolateParams, text) => {
  expect(new KeyAsText().handle({ key, interpolateParams } as never)).toBe(text);
});
