import { TestBed } from '@angular/core/testing';

import { InstalledApp } from '@/platform/installed-app';
import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { AppStorage } from './app-storage';
import { ChatStorage } from './chat-storage';
import { SettingStorage, guessedTimezone } from './setting-storage';
import { SignedIn } from './signed-in';
import { StorageService } from './storage-service';

describe('the storage', () => {
  let storage: StorageService;
  let installed: string | null;

  beforeEach(() => {
    installed = null;
    TestBed.configureTestingModule({
      providers: [
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: InstalledApp, useValue: { version: () => Promise.resolve(installed) } },
      ],
    });
    storage = TestBed.inject(StorageService);
  });

  const remember = async (values: Record<string, unknown>) => {
    for (const [key, value] of Object.entries(values)) await storage.set(key, value);
  };

  it('reads many values under their short names', async () => {
    await remember({ 'tovelo:token': 'abc', locale: 'not this one' });
    expect(await storage.getMulti(['token', 'locale'])).toEqual({ token: 'abc', locale: null });
  });

  it.each([
    [{ a: 1 }, { a: 1 }, null, null],
    [[1, null], null, [1], null],
    ['[1]', null, [1], '[1]'],
    ['[1', null, null, '[1'],
    [42, null, null, null],
  ])('reads %j as a record, a list or a text only if it is one', async (value, record, list, text) => {
    await remember({ odd: value });
    expect([await storage.getRecord('odd'), await storage.getList('odd'), await storage.getText('odd')]).toEqual([
      record,
      list,
      text,
    ]);
  });

  it('removes every key that holds a fragment', async () => {
    await remember({ 'tovelo:cart': 1, 'old:tovelo:cart:2': 1, 'tovelo:token': 1 });
    await storage.removeKey('tovelo:cart');
    expect(await storage.keys()).toEqual(['tovelo:token']);
  });

  it('takes the version from the device, and from the store only in a browser', async () => {
    const app = TestBed.inject(AppStorage);
    await app.setVersion('1.0.0');
    expect(await app.getVersion()).toBe('1.0.0');
    installed = '2.0.0';
    expect(await app.getVersion()).toBe('2.0.0');
  });

  it.each<[keyof SettingStorage, string, unknown, unknown, unknown]>([
    ['getDisabledForeSound', 'disabled_fore_sound', true, false, false],
    ['getDisabledAppSound', 'disabled_app_sound', false, true, true],
    ['getTimezone', 'timezone', guessedTimezone(), '', guessedTimezone()],
    ['getTimezone', 'timezone', guessedTimezone(), 'Asia/Seoul', 'Asia/Seoul'],
    ['getFontTheme', 'font_theme', 'normal', '', 'normal'],
    ['getFontTheme', 'font_theme', 'normal', 'large', 'large'],
    ['getProductListType', 'product_list_type', null, 'grid', 'grid'],
    ['getFilterIsOrder', 'filter_is_order', null, false, false],
  ])('answers %s, kept as %s: %j at first, and %j gives %j', async (get, key, atFirst, stored, then) => {
    const read = TestBed.inject(SettingStorage)[get] as () => Promise<unknown>;
    expect(await read()).toBe(atFirst);
    await remember({ [`tovelo:${key}`]: stored });
    expect(await read()).toBe(then);
  });

  describe('of conversations', () => {
    let chats: ChatStorage;

    beforeEach(() => (chats = TestBed.inject(ChatStorage)));

    it('forgets rooms that are older than a day and a third', async () => {
      const now = new Date('2026-05-01T12:00:00Z').getTime();
      vi.spyOn(Date, 'now').mockReturnValue(now);
      const limit = now - 115_391_336;
      await chats.saveChatMessages('old', [{ timestamp: limit - 1 }, { timestamp: now }]);
      await chats.saveChatMessages('at the limit', [{ timestamp: limit }]);
      await chats.saveChatMessages('undated', [{}]);
      await chats.saveChatMessages('empty', []);
      await remember({ 'tovelo:chat:messages:odd': { 0: { timestamp: 1 } } });
      await chats.clearChatMessages();
      vi.restoreAllMocks();
      const rooms = (await storage.keys()).map((key) => key.split(':').pop());
      expect(rooms).toEqual(['at the limit', 'undated', 'empty', 'odd']);
    });

    it('keeps a list for each user, and none for nobody', async () => {
      const signedIn = TestBed.inject(SignedIn);
      expect(await chats.setChatActivitiesCache([{ id: 'r' }])).toBe(false);
      expect(await chats.getChatActivitiesCache()).toEqual([]);
      expect(await storage.keys()).toEqual([]);

      await signedIn.saveUser({ id: 1 });
      expect(await chats.setChatActivitiesCache([{ id: 'r' }])).toBe(true);
      expect(await chats.getChatActivitiesCache()).toEqual([{ id: 'r' }]);
      await signedIn.saveUser({ id: 2 });
      expect(await chats.getChatActivitiesCache()).toEqual([]);
    });

    it('is cleared whole, the switch for it too', async () => {
      await remember({ 'tovelo:chat:1:activities': [], 'tovelo:chat_cache': true, 'tovelo:cart': 1 });
      await chats.clear();
      expect(await storage.keys()).toEqual(['tovelo:cart']);
    });
  });
});
