import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';

import { provideTextsIn } from '../../../testing/texts';
import { OrderShip } from '../records/user';
import { UserService } from '../user/user-service';
import { LocationEventService } from './location-event-service';

const home: OrderShip = {
  lat: 16.07,
  lng: 108.23,
  address: '12 Bach Dang, Da Nang',
  short_address: '12 Bach Dang',
  address_detail: '301',
};
const away: OrderShip = { ...home, lat: 16.05, address: '5 Vo Nguyen Giap' };

describe('choosing a delivery address', () => {
  let bus: LocationEventService;
  let users: UserService;
  let heard: string[];
  let storedWhenChanged: Promise<OrderShip | null> | undefined;

  beforeEach(() => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideTextsIn('en'), { provide: KeyValueStore, useClass: MemoryStore }],
    });
    bus = TestBed.inject(LocationEventService);
    users = TestBed.inject(UserService);
    heard = [];
    storedWhenChanged = undefined;
    bus.getAddressSelectedObservable().subscribe(() => heard.push('selected'));
    bus.getAddressChangedObservable().subscribe(() => {
      heard.push('changed');
      storedWhenChanged = users.getOrderShip();
    });
  });

  it.each<[string, OrderShip | null, OrderShip | null, OrderShip, boolean]>([
    ['the first one', null, null, home, true],
    ['the same place', home, home, { ...home }, false],
    ['the same place with coordinates as text', home, home, { ...home, lat: '16.07' as never }, false],
    ['another flat in the same building', home, home, { ...home, address_detail: '1204' }, true],
    ['another short form', home, home, { ...home, short_address: 'Riverside' }, true],
    ['a place that only the comparison copy holds', away, home, home, true],
    ['a place that only the current location holds', home, away, home, true],
    [
      'the same place without a detail',
      { ...home, address_detail: '' },
      { ...home, address_detail: '' },
      { ...home, address_detail: undefined },
      false,
    ],
  ])('tells of a change only if something differs: %s', async (_, current, copy, choice, isChange) => {
    if (current) await users.saveOrderShip(current);
    if (copy) await users.saveOrderShipCache(copy);
    await bus.publishAddressSelected(choice);
    expect(heard).toEqual(isChange ? ['selected', 'changed'] : ['selected']);
    if (!isChange) return;
    expect(await storedWhenChanged).toMatchObject({ address: choice.address, address_detail: choice.address_detail });
    await vi.waitFor(async () => {
      expect(await users.getOrderShipCache()).toMatchObject({ address_detail: choice.address_detail });
      expect(await users.getLatestAddresses()).toMatchObject([{ address_detail: choice.address_detail }]);
    });
  });

  it('brings back the own detail of a place that is chosen again', async () => {
    await bus.publishAddressSelected(home);
    await users.saveTypedDoor('', home);
    heard = [];
    await bus.publishAddressSelected(home);
    expect(heard).toEqual(['selected', 'changed']);
    expect(await users.getTypedDoor()).toBeNull();
  });

  it('stores nothing when the place is for something else', async () => {
    await bus.publishAddressSelected(home, false);
    expect(heard).toEqual(['selected']);
    expect(await users.getOrderShip()).toBeNull();
  });

  it('can leave the latest addresses alone', async () => {
    await bus.publishAddressSelected(home, true, false);
    await new Promise((resolve) => setTimeout(resolve));
    expect(heard).toEqual(['selected', 'changed']);
    expect(await users.getLatestAddresses()).toEqual([]);
  });
});
