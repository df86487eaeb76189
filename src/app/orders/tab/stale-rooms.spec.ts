import { TestBed } from '@angular/core/testing';

import { ChatSyncService } from '@/realtime/chat-sync-service';
import { RealtimeDatabase } from '@/realtime/realtime-database';

import { LiveCity, openLiveCity, soon } from '../../../testing/live-city';
import { StaleRooms } from './stale-rooms';

/** What each room of Mrs Ba is about, where that lies, and its status. */
const rooms: Record<string, [type: string, id: number, place: string, status: unknown, placed?: object]> = {
  'order, running': ['orders', 20, 'transaction/orders', 3],
  'order, completed': ['orders', 21, 'transaction/orders', 6],
  'order, cancelled': ['orders', 22, 'transaction/orders', '0'],
  'order, dropped by the database': ['orders', 23, 'transaction/orders', null],
  'order of a shop that she has sold': ['orders', 24, 'transaction/orders', 6, { shop_id: 8 }],
  'her deliverer, riding': ['delivery', 20, 'transaction/orders', 3],
  'her deliverer, back': ['delivery', 21, 'transaction/orders', 6],
  'agency, riding': ['delivery_orders', 30, 'transaction/delivery_orders', 'processing'],
  'agency, back': ['delivery_orders', 31, 'transaction/delivery_orders', 'completed'],
  'question, open': ['questions', 40, 'question/questions', 1],
  'question, answered': ['questions', 41, 'question/questions', 2],
  'about nothing': ['normal', 0, 'elsewhere', 1],
  'about who knows what': ['', 0, 'elsewhere', 1],
};
const kept = [
  'order, running',
  'order of a shop that she has sold',
  'her deliverer, riding',
  'agency, riding',
  'question, open',
  'about who knows what',
];

describe('clearing past chats', () => {
  let city: LiveCity;
  let chats: ChatSyncService;

  beforeAll(async () => {
    city = await openLiveCity();
  });
  afterAll(() => city.close());
  beforeEach(async () => {
    city.clear();
    for (const [room, [room_type, room_type_id, place, status, placed]] of Object.entries(rooms)) {
      const entry = { last_message: 'Hi', last_updated_at: 1, ...(room_type && { room_type, room_type_id }) };
      const about = place.split('/')[1];
      city.tree.update('', {
        [`${place}/${room_type_id}/status`]: status,
        [`placed/${about}/${room_type_id}`]: { shop_id: 7, ...placed },
        [`chats/users/${room}/3`]: { id: 3 },
        [`chats/activities/3/${room}`]: entry,
      });
    }
    await city.startPhone();
    await city.signIn('owner');
    chats = TestBed.inject(ChatSyncService);
    await chats.getChatActivities();
    await soon(() => expect(chats.chatActivities()).toHaveLength(Object.keys(rooms).length));
  });

  const there = () => Object.keys(city.tree.get<object>('chats/activities/3') ?? {}).sort();
  const clear = () => TestBed.inject(StaleRooms).clear();

  it('leaves the rooms of what has ended, and no other', async () => {
    expect(await clear()).toBe(true);
    expect(there()).toEqual(kept.toSorted());
    expect(chats.chatActivities()).toHaveLength(kept.length);
  });

  it('tells when one couldn’t be asked about, and one not be left', async () => {
    const database = TestBed.inject(RealtimeDatabase);
    const { readValue, update } = database;
    vi.spyOn(database, 'readValue').mockImplementation((path) =>
      path.includes('/41/') ? Promise.reject(new Error('offline')) : readValue.call(database, path),
    );
    vi.spyOn(database, 'update').mockImplementation((values) =>
      Object.keys(values).some((path) => path.includes('agency, back'))
        ? Promise.reject(new Error('offline'))
        : update.call(database, values),
    );
    expect(await clear()).toBe(false);
    expect(there()).toEqual([...kept, 'question, answered', 'agency, back'].sort());
  });
});
