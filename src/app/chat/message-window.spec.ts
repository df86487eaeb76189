import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { KeyValueStore, MemoryStore } from '@/platform/key-value-store';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { ChatMessage } from '@/realtime/records';

import { provideTextsIn } from '../../testing/texts';
import { MessageWindow } from './message-window';
import { Outbox } from './outbox';

/** A room of so many messages, of which the newest 25 are live. */
function room(count: number) {
  const all = Array.from({ length: count }, (_, i) => message(i + 1));
  const live = new Subject<ChatMessage[]>();
  const asked: string[] = [];
  const getChatMessagesOnce = (_room: string, end: string) => {
    asked.push(end);
    return Promise.resolve(all.slice(0, all.findIndex(({ id }) => id === end) + 1).slice(-25));
  };
  TestBed.configureTestingModule({
    providers: [
      MessageWindow,
      provideTextsIn('en'),
      { provide: ChatRealtimeService, useValue: { getChatMessages: () => live, getChatMessagesOnce } },
      { provide: KeyValueStore, useClass: MemoryStore },
    ],
  });
  const window = TestBed.inject(MessageWindow);
  return { all, asked, live, window, now: () => live.next(all.slice(-25).map((one) => ({ ...one }))) };
}

const message = (number: number, more: Partial<ChatMessage> = {}) =>
  ({
    id: `m${String(number).padStart(4, '0')}`,
    user_id: 1,
    message: `${number}`,
    type: 'text',
    timestamp: 1e12 + number * 60_000,
    ...more,
  }) as ChatMessage;

const shown = (window: MessageWindow) => window.messages().map(({ message }) => Number(message));
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('loads older pages up to the first message, half a second after the newest', async () => {
  const { window, asked, now } = room(60);
  window.follow('room');
  expect(window.waiting()).toBe(true);
  now();
  expect([window.waiting(), shown(window)]).toEqual([false, range(36, 60)]);
  await window.older();
  expect(asked).toEqual([]);

  // The request that came too early is now made by itself.
  await vi.advanceTimersByTimeAsync(500);
  expect(shown(window)).toEqual(range(12, 60));
  await Promise.all([window.older(), window.older()]);
  expect([shown(window), window.ended()]).toEqual([range(1, 60), true]);
  await window.older();
  expect(asked).toEqual(['m0036', 'm0012']);
});

it('shows changes, announces new messages, and leaves no gap after a long silence', () => {
  const { all, live, window, now } = room(30);
  const heard: string[] = [];
  window.follow('room', ({ message }) => heard.push(message));
  now();
  all[29] = { ...all[29], is_delete: true, translated_text: 'thirty' };
  now();
  expect(window.messages().at(-1)).toMatchObject({ is_delete: true, translated_text: 'thirty' });
  expect(heard).toEqual([]);

  all.push(message(31));
  now();
  expect([heard, shown(window)]).toEqual([['31'], range(6, 31)]);
  live.next(range(70, 94).map((number) => message(number)));
  expect(shown(window)).toEqual(range(70, 94));
});

it('reaches what was said during a long cut, and before', async () => {
  const { all, live, window, now } = room(10);
  window.follow('room');
  now();
  await vi.advanceTimersByTimeAsync(500);
  expect(window.ended()).toBe(true);
  const mine = message(40, { timestamp: { '.sv': 'timestamp' } });
  window.add(mine);
  // The database shows it at once, with a time of its own.
  vi.spyOn(TestBed.inject(Outbox), 'has').mockImplementation((id) => id === mine.id);
  live.next([...all, message(40)]);
  all.push(...range(11, 40).map((number) => message(number)));
  now();
  expect(shown(window)).toEqual(range(16, 40));
  await window.older();
  expect([shown(window), window.ended()]).toEqual([range(1, 40), true]);
});

it('reaches what others said while one’s own message waited for the line', async () => {
  const { all, window, now } = room(10);
  window.follow('room');
  now();
  await vi.advanceTimersByTimeAsync(500);
  window.add(message(11, { timestamp: { '.sv': 'timestamp' } }));
  all.push(...range(12, 41).map((number) => message(number)));
  now();
  await window.older();
  expect([shown(window), window.ended()]).toEqual([[...range(1, 10), ...range(12, 41), 11], true]);
});

it('sorts messages as all other phones do', () => {
  const { all, window, now } = room(3);
  window.follow('room');
  now();
  window.add(message(5, { timestamp: { '.sv': 'timestamp' } }));
  all.push(message(4, { user_id: 2 }), message(5), message(6, { user_id: 2, timestamp: message(5).timestamp }));
  now();
  expect(shown(window)).toEqual([1, 2, 3, 4, 5, 6]);
});

it('shows a message before the database has it, and once', () => {
  const { all, window, now } = room(3);
  window.follow('room');
  now();
  const mine = message(4, { timestamp: { '.sv': 'timestamp' } });
  window.add(mine);
  expect(shown(window)).toEqual([1, 2, 3, 4]);
  all.push(message(4), message(5, { user_id: 2 }));
  now();
  expect(shown(window)).toEqual([1, 2, 3, 4, 5]);
  expect(TestBed.inject(Outbox).stateOf(mine.id)).toBe('success');
});

it('shows a visited room at once, and nothing that was deleted there since', async () => {
  const { all, window, now } = room(30);
  window.follow('room');
  now();
  window.follow('other');
  expect(shown(window)).toEqual([]);
  window.follow('room');
  expect([window.waiting(), shown(window)]).toEqual([false, range(6, 30)]);

  all[9] = { ...all[9], is_delete: true };
  all.push(...range(31, 40).map((number) => message(number)));
  now();
  // Somebody may be reading the first of them already.
  expect(shown(window)).toEqual(range(6, 40));
  await vi.advanceTimersByTimeAsync(500);
  expect(window.messages().filter(({ is_delete }) => is_delete)).toMatchObject([{ message: '10' }]);
  await window.older();
  expect(shown(window)).toEqual(range(1, 40));
});

it('shows no notice any more that the database has refused, neither here nor at the next visit', async () => {
  const { window, live } = room(0);
  const messages = range(1, 3).map((number) => message(number));
  window.follow('room');
  live.next(messages);
  live.next([...messages, message(4)]);
  expect(shown(window)).toEqual(range(1, 4));
  live.next(messages);
  expect(shown(window)).toEqual(range(1, 3));
  window.follow('room');
  expect(shown(window)).toEqual(range(1, 3));
});
