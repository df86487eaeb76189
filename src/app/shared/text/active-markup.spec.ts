import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ActiveMarkup } from './active-markup';

const openItem = vi.fn();

@Component({
  imports: [ActiveMarkup],
  template: `<div [appActiveMarkup]="text()" [calls]="calls"></div>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Room {
  readonly text = signal('');
  readonly calls = { 'ChatPage.openItem': openItem };
}

/** What is called by a tap on each link and button of a text. */
async function tapAll(markup: string): Promise<unknown[][]> {
  openItem.mockClear();
  const fixture = TestBed.createComponent(Room);
  fixture.componentInstance.text.set(markup);
  await fixture.whenStable();
  const host = fixture.nativeElement as HTMLElement;
  document.body.append(host);
  expect(host.innerHTML).not.toMatch(/\son\w+=/);
  host.querySelectorAll<HTMLElement>('a, button, span, b').forEach((node) => node.click());
  host.remove();
  return openItem.mock.calls.map((args: unknown[]) => args.map((arg) => (arg instanceof Event ? 'event' : arg)));
}

it.each([
  ['<a href="#" onclick="ChatPage.openItem(3, event)">Pho</a>', [3, 'event']],
  [
    `<button onclick="ChatPage.openItem('it\\'s &quot;hot&quot;', -1.5, null); return false;">x</button>`,
    [`it's "hot"`, -1.5, null],
  ],
  ['<span onclick=" window.ChatPage.openItem ( ) ">x</span>', []],
  ['<a onclick="ChatPage.openItem(&quot;a) (b, c\\n&quot;)"><b>inside</b></a>', ['a) (b, c\n']],
])('runs the listed call of %s', async (markup, args) => {
  expect((await tapAll(markup))[0]).toEqual(args);
});

it.each([
  'ChatPage.openItem(alert(1))',
  'ChatPage.openItem(3); alert(1)',
  'ChatPage.openItem(3, document.cookie)',
  'ChatPage.openItem(`${alert(1)}`)',
  'ChatPage.openItem(3,)',
  'ChatPage.openItem(3)(4)',
  'ChatPage.openItem.constructor(3)',
  'ChatPage.leaveRoom()',
  'constructor()',
  'alert(1)//ChatPage.openItem(3)',
  '',
])('runs nothing of "%s"', async (handler) => {
  const quoted = handler.replace(/"/g, '&quot;');
  const markup = `<a onclick="${quoted}">x</a><a data-call="${quoted}">x</a><img src="x" onerror="${quoted}">`;
  expect(await tapAll(markup)).toEqual([]);
});
