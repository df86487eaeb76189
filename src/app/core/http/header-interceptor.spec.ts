import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { Shell } from '@/platform/shell';

import { environment } from '../environment';
import { guessedTimezone } from '../storage/setting-storage';
import { SignedIn } from '../storage/signed-in';
import { StorageService } from '../storage/storage-service';
import { api, handedOutByBackend } from './api';
import { headerInterceptor } from './header-interceptor';

describe('the headers of a request', () => {
  let http: HttpClient;
  let storage: StorageService;

  beforeEach(() => {
    localStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(withInterceptors([headerInterceptor])),
        provideHttpClientTesting(),
        { provide: KeyValueStore, useClass: MemoryStore },
        { provide: Shell, useValue: { tags: ['android', 'mobileweb'] } },
      ],
    });
    http = TestBed.inject(HttpClient);
    storage = TestBed.inject(StorageService);
  });

  async function headersTo(url: string, options = {}): Promise<Record<string, string | null>> {
    http.get(url, options).subscribe();
    const backend = TestBed.inject(HttpTestingController);
    const { request } = await vi.waitFor(() => backend.expectOne(url));
    return Object.fromEntries(request.headers.keys().map((name) => [name, request.headers.get(name)]));
  }

  it('are three when nothing is known', async () => {
    expect(await headersTo(api`/home-index`)).toEqual({
      locale: 'ko',
      Timezone: guessedTimezone(),
      Platform: 'android,mobileweb',
    });
  });

  it('tell who asks, from where, and how', async () => {
    const known = {
      token: 'abc',
      locale: 'vi',
      order_ship: { lat: 0, lng: 108.23 },
      push_token: 'push',
      version: '1.2.3',
      timezone: 'Asia/Ho_Chi_Minh',
      is_test: true,
    };
    for (const [name, value] of Object.entries(known)) await storage.set(`tovelo:${name}`, value);
    expect(await headersTo(api`/home-index`, { headers: { locale: 'en' } })).toEqual({
      Authorization: 'Bearer abc',
      Lat: '0',
      Lng: '108.23',
      Device: 'push',
      Version: '1.2.3',
      locale: 'vi',
      Timezone: 'Asia/Ho_Chi_Minh',
      Platform: 'android,mobileweb',
      Mode: 'test',
    });
  });

  it.each([
    ['https://maps.example.com/api/geocode', false],
    [`${environment.apiUrl}.example.com/shops`, false],
    [`${new URL(environment.apiUrl).origin}/assets/i18n/en.json`, false],
    [environment.fileUploadUrl, true],
    ['/api/shops', true],
  ])('to %s carry the token: %s', async (url, isOurs) => {
    await storage.set('tovelo:token', 'abc');
    expect('Authorization' in (await headersTo(url))).toBe(isOurs);
  });

  it('go along to an address that the backend handed out', async () => {
    expect(await headersTo('https://signup.example.com/1', { context: handedOutByBackend() })).toHaveProperty('locale');
  });

  it('name the person who asked, also when somebody else signs in before all of them are read', async () => {
    const signedIn = TestBed.inject(SignedIn);
    const signIn = async (id: number) => {
      await signedIn.saveUser({ id });
      await signedIn.saveToken(`of ${id}`);
    };
    await signIn(1);
    const store = TestBed.inject(KeyValueStore);
    const read = store.read.bind(store);
    let goOn = () => {};
    const isSlow = new Promise<void>((resolve) => (goOn = resolve));
    const slow = vi.spyOn(store, 'read').mockImplementation((keys) => isSlow.then(() => read(keys)));
    const headers = headersTo(api`/me`);
    slow.mockRestore();
    await signedIn.remove();
    await signIn(2);
    goOn();
    expect(await headers).toMatchObject({ Authorization: 'Bearer of 1' });
  });

  it('take over the token of an older version once, and never again after a logout', async () => {
    localStorage.setItem('legacy:token', '"old"');
    expect(await headersTo(api`/me`)).toMatchObject({ Authorization: 'Bearer old' });
    expect(await storage.get('tovelo:token')).toBe('old');
    await storage.remove('tovelo:token');
    expect(await headersTo(api`/me`)).not.toHaveProperty('Authorization');
  });

  it('do without an older token that cannot be read', async () => {
    localStorage.setItem('legacy:token', '{broken');
    expect(await headersTo(api`/me`)).not.toHaveProperty('Authorization');
  });
});
