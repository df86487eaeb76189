import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { provideTextsIn } from '../../../testing/texts';
import { UserService } from './user-service';

describe('what is known of the user', () => {
  let users: UserService;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideTextsIn('en'), { provide: KeyValueStore, useClass: MemoryStore }],
    });
    users = TestBed.inject(UserService);
  });

  it('has a language before one is chosen', async () => {
    expect([await users.getLocale(), await users.isEmptyLocale()]).toEqual(['ko', true]);
    await users.saveLocale('th');
    expect([await users.getLocale(), await users.isEmptyLocale()]).toEqual(['th', false]);
  });

  it('lists the latest addresses once each, newest first', async () => {
    const now = vi.spyOn(Date, 'now');
    for (const [time, address, address_detail] of [
      [1, 'A', '1'],
      [2, 'B', ''],
      [3, 'A', '2'],
      [4, '', ''],
      [5, 'A', '1'],
    ] as const) {
      now.mockReturnValue(time);
      await users.saveOrderShipAndSaveLatest({ address, address_detail });
    }
    now.mockRestore();
    expect(await users.getOrderShip()).toMatchObject({ address: 'A', address_detail: '1' });
    expect((await users.getLatestAddresses()).map(({ id }) => id)).toEqual([3, 2, 1]);

    await users.deleteLatestAddress({ id: '2' });
    expect((await users.getLatestAddresses()).map(({ id }) => id)).toEqual([3, 1]);
  });

  it('forgets with the user what they had typed for their door', async () => {
    const place = { address: '12 Bach Dang', address_detail: '301' };
    await users.saveOrderShip(place);
    await users.saveTypedDoor('Room 302', place);
    expect(await users.getTypedDoor()).toBe('Room 302');
    await users.removeCurrentUser();
    expect(await users.getTypedDoor()).toBeNull();
  });

  it.each([
    [null, 'Please select an address'],
    [{ short_address: 'Bach Dang', address_detail: '301', address: '12 Bach Dang' }, 'Bach Dang'],
    [{ short_address: '  ', address_detail: '301', address: '12 Bach Dang' }, '301'],
    [{ address_detail: ' ', address: '12 Bach Dang' }, '12 Bach Dang'],
  ])('shows %j as "%s"', (place, text) => {
    expect(users.getOrderShipDisplay(place)).toBe(text);
  });
});
