import { TestBed } from '@angular/core/testing';
import { Subject, defer } from 'rxjs';

import { ChatEvent } from '@/core/events/chat-event';
import { LoginEventService } from '@/core/events/login-event-service';
import { noAnswer } from '@/core/records/common';
import { User } from '@/core/records/user';
import { Auth } from '@/core/user/auth';

import { provideShell } from '../../testing/fake-shell';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { ChatSyncService } from './chat-sync-service';
import { ConnectService } from './connect-service';

describe('the room list', () => {
  let city: LiveCity;
  let rooms: ChatSyncService;
  let events: LoginEventService;
  let user: User;
  let totals: number[];
  const resume = new Subject<void>();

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
    await city.startPhone([provideShell('browser', resume)]);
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

  it('counts what waits unread under many newer rooms', async () => {
    const newer = Array.from({ length: 80 }, (_, i) => [`n${i}`, { last_message: 'New', last_updated_at: 10 + i }]);
    city.tree.update('chats/activities/1', Object.fromEntries(newer));
    await soon(() => expect(rooms.chatActivities()).toHaveLength(83));
    expect(rooms.noSeenCount()).toBe(7);
  });

  it('loads the user’s record for each new room until that is answered or refused, also after another sign-in', async () => {
    const asked: Subject<User>[] = [];
    const isWaiting = () => asked.map(({ observed }) => observed);
    const ask = defer(() => asked[asked.push(new Subject()) - 1]);
    vi.spyOn(TestBed.inject(Auth), 'myinfo').mockReturnValue(ask);
    vi.spyOn(console, 'warn').mockReturnValue();
    TestBed.inject(ConnectService).init();
    city.tree.set('chats/activities/1/e', { last_message: 'New', last_updated_at: 5 });
    await soon(() => expect(isWaiting()).toEqual([true]));
    await rooms.getChatActivities();
    await soon(() => expect([rooms.chatsLoading(), isWaiting()]).toEqual([false, [true]]));

    asked[0].error(noAnswer);
    resume.next();
    expect(isWaiting()).toEqual([false, true]);
    asked[1].error('This action is unauthorized.');
    resume.next();
    expect(isWaiting()).toEqual([false, false]);

    city.tree.set('chats/activities/1/f', { last_message: 'New', last_updated_at: 6 });
    await soon(() => expect(isWaiting()).toEqual([false, false, true]));
    await events.publishLogoutBefore(user);
    expect(isWaiting()).toEqual([false, false, false]);
  });

  it('is followed once after several sign-ins, and gone with its total after the logout', async () => {
    events.publishFirebaseLoginAfter();
    events.publishFirebaseLoginAfter();
    await soon(() => expect([rooms.chatsLoading(), city.followed()]).toEqual([false, ['/chats/activities/1']]));

    await events.publishLogoutBefore(user);
    expect([names(), rooms.noSeenCount(), totals.at(-1), city.followed()]).toEqual(['', 0, 0, []]);
  });
});
