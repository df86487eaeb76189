import { ShownMessage, grouped } from './message-groups';

const at = (clock: string, day = 20) => new Date(`2026-12-${day}T${clock}`).getTime();
const say = (id: string, user_id: number | string, timestamp: unknown, more: Partial<ShownMessage> = {}) =>
  ({ id, user_id, timestamp, type: 'text', ...more }) as ShownMessage;

it('shows a face at the start of a run, the time at its end, and each day once', () => {
  const messages = grouped([
    say('a', 1, at('23:58:10')),
    say('b', '1', at('23:58:50')),
    say('c', 2, at('23:58:55')),
    say('d', 2, at('23:59:01')),
    say('notice', 2, at('23:59:02'), { type: 'noti' }),
    say('e', 2, at('23:59:03')),
    say('f', 2, at('00:00:10', 21)),
    say('g', 2, { '.sv': 'timestamp' }),
  ]);
  const marked = (flag: 'show_info' | 'hide_info' | 'new_day') =>
    messages
      .filter((message) => message[flag])
      .map(({ id }) => id)
      .join(' ');
  expect(marked('show_info')).toBe('a c d e f g');
  expect(marked('hide_info')).toBe('a d notice');
  expect(marked('new_day')).toBe('a f');
});

it('leaves alone what shows as before, so that it is not drawn again', () => {
  const before = grouped([say('a', 1, at('10:00:00')), say('b', 2, at('10:01:00'))]);
  const after = grouped([...before, say('c', 2, at('10:01:30'))]);
  expect(after[0]).toBe(before[0]);
  expect(after[1]).toMatchObject({ id: 'b', hide_info: true });
});
