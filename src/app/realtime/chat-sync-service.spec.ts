import { TestBed } from '@angular/core/testing';

import { ChatEvent } from '@/core/events/chat-event';
import { LoginEventService } from '@/core/events/login-event-service';
import { User } from '@/core/records/user';

import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ChatSyncService } from './chat-sync-service';

describe('the room list', () => {
  let city: LiveCity;
  let rooms: ChatSyncService;
  let events: LoginEventService;
  let user: User;
  let totals: number[];

  beforeAll(async () => {
    city = await openLiveCity();
  });
  afterAll(() => city.close());
  beforeEach(async () => {
    const entry = (last_updated_at: number, no_seen_count: number, last_message = 'Hi') => ({
      ...{ last_updated_at, no_seen_count, last_message },
      to_users: [{ id: 3, name: 'Ba' }],
    });
    city.clear();
    city.tree.set('chats/activities/1', { a: entry(1, 2), b: entry(3, 0), c: entry(2, 5), d: entry(4, 9, '') });
    await city.startPhone();
    rooms = TestBed.inject(ChatSyncService);
    events = TestBed.inject(LoginEventService);
    totals = [];
    TestBed.inject(ChatEvent)
      .getReceiveMessageObservable()
      .subscribe((total) => totals.push(total));
    rooms.init();
    user = await city.signIn('customer');
    events.publishFirebaseLoginAfter();
    await soon(() => expect(names()).toBe('bca'));
  });

  const names = () =>
    rooms
      .chatActivities()
      .map(({ id }) => id)
      .join('');

  it('follows what is said, the latest first, and tells each total once', async () => {
    const said = { last_message: 'New', last_updated_at: 5, no_seen_count: 3, to_users: [{ id: 9 }] };
    city.tree.update('chats/activities/1/a', said);
    await soon(() => expect(names()).toBe('abc'));
    const [{ last_message, to_users }] = rooms.chatActivities();
    expect([last_message, to_users]).toEqual(['New', [{ id: 3, name: 'Ba' }]]);

    city.tree.update('chats/activities/1', { b: null, c: null });
    await soon(() => expect(names()).toBe('a'));
    expect([totals, rooms.noSeenCount()]).toEqual([[7, 8, 3], 3]);
  });

  it('is followed once after several sign-ins, and gone with its total after the logout', async () => {
    events.publishFirebaseLoginAfter();
    events.publishFirebaseLoginAfter();
    await soon(() => expect([rooms.chatsLoading(), city.followed()]).toEqual([false, ['/chats/activities/1']]));

    await events.publishLogoutBefore(user);
    expect([names(), rooms.noSeenCount(), totals.at(-1), city.followed()]).toEqual(['', 0, 0, []]);
  });
});
