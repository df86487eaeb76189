import { TestBed } from '@angular/core/testing';
import { defer, lastValueFrom, map } from 'rxjs';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { User } from '../records/user';
import { SignedIn } from './signed-in';

const open = () => TestBed.runInInjectionContext(() => new SignedIn());
const [mina, ba] = [{ id: 1, name: 'Mina' } as User, { id: 2, name: 'Ba' } as User];

beforeEach(() => {
  TestBed.configureTestingModule({ providers: [{ provide: KeyValueStore, useClass: MemoryStore }] });
});

it('whoever signs in is here together with their token', async () => {
  const page = open();
  const store = TestBed.inject(KeyValueStore);
  const seen = [await page.read()];
  const write = store.write.bind(store);
  vi.spyOn(store, 'write').mockImplementation(async (key, value) => {
    await write(key, value);
    // Somebody always asks just then.
    seen.push(await page.read());
  });
  await page.begin(mina, 'of Mina');
  expect(seen.filter(({ user, token }) => !user !== !token)).toEqual([]);
  expect(await page.read()).toEqual({ user: mina, token: 'of Mina' });
});

it('a page keeps to its own person when another window signs in somebody else', async () => {
  const [page, other] = [open(), open()];
  await page.saveUser(mina);
  await page.saveToken('of Mina');
  expect(await other.read()).toEqual({ user: mina, token: 'of Mina' });

  // What the other window learns of the same person counts here, too.
  await other.saveUser({ ...mina, name: 'Mina Park' });
  expect((await page.read()).user?.name).toBe('Mina Park');
  expect(await page.isReplaced()).toBe(false);
  // Each request reads who asks. What they ask first after signing in again there, is answered, too.
  await other.saveToken('of Mina, again');
  const settings = page.personal(defer(() => page.read()).pipe(map(({ token }) => token)));
  expect(await lastValueFrom(settings, { defaultValue: 'nothing' })).toBe('of Mina, again');

  await other.saveUser(ba);
  await other.saveToken('of Ba');
  expect(await page.read()).toEqual({ user: { ...mina, name: 'Mina Park' }, token: 'of Mina, again' });
  expect([await page.isReplaced(), await other.isReplaced()]).toEqual([true, false]);

  // Neither a late answer nor a refusal on this page reaches whoever is signed in now.
  await page.saveUser({ ...mina, name: 'Mina K.' });
  await page.removeUser();
  await page.remove();
  expect(await open().read()).toEqual({ user: ba, token: 'of Ba' });
});
