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

it('user and token can only be read together', async () => {
  const page = open();
  const store = TestBed.inject(KeyValueStore);
  const seen = [await page.read()];
  const write = store.write.bind(store);
  vi.spyOn(store, 'write').mockImplementation(async (key, value) => {
    await write(key, value);
    // Reads between the two writes.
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

  // A change of the same user in another window counts here, too.
  await other.saveUser({ ...mina, name: 'Mina Park' });
  expect((await page.read()).user?.name).toBe('Mina Park');
  expect(await page.isReplaced()).toBe(false);
  // Requests read the token anew, so they still work after signing in again in the other window.
  await other.saveToken('of Mina, again');
  const settings = page.personal(defer(() => page.read()).pipe(map(({ token }) => token)));
  expect(await lastValueFrom(settings, { defaultValue: 'nothing' })).toBe('of Mina, again');

  await other.saveUser(ba);
  await other.saveToken('of Ba');
  expect(await page.read()).toEqual({ user: { ...mina, name: 'Mina Park' }, token: 'of Mina, again' });
  expect([await page.isReplaced(), await other.isReplaced()]).toEqual([true, false]);

  // A late answer or a sign-out on this page doesn't change the new user.
  await page.saveUser({ ...mina, name: 'Mina K.' });
  await page.removeUser();
  await page.remove();
  expect(await open().read()).toEqual({ user: ba, token: 'of Ba' });
});
