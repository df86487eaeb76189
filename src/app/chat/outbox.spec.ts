import { inputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { environment } from '@/core/environment';
import { ChatStorage } from '@/core/storage/chat-storage';
import { MemoryStore } from '@/platform/key-value-store';
import { ChatRealtimeService } from '@/realtime/chat-realtime-service';
import { MessageRealtimeService } from '@/realtime/message-realtime-service';
import { ChatMessage } from '@/realtime/records';

import { openLine } from '../../testing/line';
import { LiveCity, openLiveCity, soon } from '../../testing/live-city';
import { MessageActions } from './message-actions';
import { ChatMessageItem } from './message-item';
import { MessageWindow } from './message-window';
import { Outbox } from './outbox';

describe('a message on its way', () => {
  let city: LiveCity;
  let line: Awaited<ReturnType<typeof openLine>>;
  let store: MemoryStore;

  beforeAll(async () => {
    city = await openLiveCity();
    line = await openLine(city.origin);
    environment.firebase.databaseURL = `${line.origin}?ns=tovelo`;
  });
  afterAll(async () => {
    await city.close();
    line.close();
  });
  beforeEach(async () => {
    city.clear();
    line.mend();
    store = await city.startPhone([provideIonicAngular(), MessageActions, MessageWindow]);
    await city.signIn('customer');
  });

  const members = [{ id: 1 }, { id: 3 }];
  const send = async (text: string) => {
    const message = await TestBed.inject(MessageRealtimeService).getChatMessage('room', text);
    return {
      id: message.id,
      message,
      sent: TestBed.inject(Outbox).send({ roomId: 'room', room: { type: 'normal' }, message, members, push: false }),
    };
  };
  const arrived = () =>
    Object.values(city.tree.get<Record<string, ChatMessage>>('chats/messages/room') ?? {}).map(
      ({ message }) => message,
    );
  const remembered = async () => (await store.keys()).filter((key) => key.includes('outbox'));
  const unread = () => city.tree.get<number>('chats/activities/3/room/no_seen_count');

  it('is marked until it is there, and then forgotten', async () => {
    const { id, sent } = await send('Hello');
    const outbox = TestBed.inject(Outbox);
    expect([outbox.stateOf(id), outbox.of('room').length]).toEqual(['pending', 1]);
    expect(await sent).toBe(true);
    expect([outbox.stateOf(id), outbox.of('room').length, arrived()]).toEqual(['success', 0, ['Hello']]);
    await soon(async () => expect(await remembered()).toEqual([]));
  });

  it('waits for the line, even if the app is closed meanwhile, and goes out once and in order', async () => {
    await (
      await send('First')
    ).sent;
    line.cut();
    for (const text of ['Second', 'Third']) void (await send(text)).sent;
    await soon(async () => expect(await remembered()).toHaveLength(2));
    await TestBed.inject(ChatStorage).clear();
    expect(arrived()).toEqual(['First']);
    // A broken entry before them must not stop the others.
    await store.write((await remembered())[0].replace(/[^:]+$/, '-'), { state: 'pending' });

    await city.startPhone([], store);
    line.mend();
    await city.signIn('customer');
    const outbox = TestBed.inject(Outbox);
    await Promise.all([outbox.resume(), outbox.resume()]);
    await soon(() => expect(arrived()).toEqual(['First', 'Second', 'Third']));
    await soon(async () => expect(await remembered()).toEqual([]));
    expect(unread()).toBe(3);
  });

  it('stays marked when it is refused, and can be sent again', async () => {
    vi.spyOn(TestBed.inject(ChatRealtimeService), 'sendChatMessage').mockRejectedValueOnce(new Error('refused'));
    const { id, message, sent } = await send('Hello');
    expect(await sent).toBe(false);
    const outbox = TestBed.inject(Outbox);
    expect([outbox.stateOf(id), arrived()]).toEqual(['fail', []]);
    const bindings = [inputBinding('chatMessage', () => message), inputBinding('isMe', () => true)];
    const item = TestBed.createComponent(ChatMessageItem, { bindings });
    await item.whenStable();
    const again = (item.nativeElement as HTMLElement).querySelector<HTMLButtonElement>('.failed')!;
    again.click();
    again.click();
    await soon(() => expect(outbox.stateOf(id)).toBe('success'));
    expect([arrived(), unread()]).toEqual([['Hello'], 1]);
    expect(outbox.drop(id)).toBe(false);
  });

  it('can be given up when it was refused', async () => {
    vi.spyOn(TestBed.inject(ChatRealtimeService), 'sendChatMessage').mockRejectedValueOnce(new Error('refused'));
    const { id, sent } = await send('Hello');
    await sent;
    const outbox = TestBed.inject(Outbox);
    expect([outbox.drop(id), outbox.of('room')]).toEqual([true, []]);
    await soon(async () => expect(await remembered()).toEqual([]));
  });
});
