import { TestBed } from '@angular/core/testing';

import { RichText } from './rich-text';

const film = 'https://www.youtube.com/embed/abc';
const page = 'https://a.test/login';
const frame = (address: string) => `<iframe class="ql-video" src="${address}"></iframe>`;

/** The editor with this text, and what is saved once its first line has changed. */
async function edit(text: string, change: (line: Element) => void) {
  const fixture = TestBed.createComponent(RichText);
  fixture.componentRef.setInput('label', 'Description');
  fixture.componentInstance.writeValue(text);
  let saved: string | undefined;
  fixture.componentInstance.registerOnChange((text) => (saved = text));
  fixture.detectChanges();
  const editor = await vi.waitFor(() => {
    const box = (fixture.nativeElement as HTMLElement).querySelector('.ql-editor[aria-label]');
    expect(box).toBeTruthy();
    return box!;
  });
  change(editor.querySelector('p')!);
  await vi.waitFor(() => expect(saved).toBeDefined());
  return { editor, html: saved!, saved: new DOMParser().parseFromString(saved!, 'text/html').body };
}

const framesIn = (place: Element) => [...place.querySelectorAll('iframe')].map(({ src }) => src);

it.each([
  [frame(film), [film]],
  // In the app on iPhones an address without a protocol would lead nowhere.
  [frame('//youtube.com/embed/abc'), [film]],
  [frame(page), []],
  [`<p class="ql-video" src="${page}">Sign in</p>`, []],
])('keeps films when a word is corrected, and opens no other page: %s', async (rest, films) => {
  const { editor, saved } = await edit(`<p>Helo</p>${rest}`, (line) => (line.textContent = 'Hello'));
  expect(saved.textContent).toContain('Hello');
  expect(framesIn(saved)).toEqual(films);
  expect(framesIn(editor)).toEqual(films);
});

it('keeps a film when all words are taken away', async () => {
  const { saved } = await edit(`<p>Hello</p>${frame(film)}`, (line) => line.remove());
  expect(framesIn(saved)).toEqual([film]);
});

it('makes a link of another page, apart from the words around it', async () => {
  const { saved } = await edit(`<p>Helo</p>${frame(page)}<p>Bye</p>`, (line) => (line.textContent = 'Hello'));
  expect([...saved.children].map(({ textContent }) => textContent)).toEqual(['Hello', page, 'Bye']);
  expect(saved.querySelector('a')!.href).toBe(page);
});

it.each(['<br>', '&nbsp;'])('keeps empty lines, also those of other editors: %s', async (empty) => {
  const { saved } = await edit(`<p>Helo</p><p>${empty}</p><p>Bye</p>`, (line) => (line.textContent = 'Hello'));
  expect(saved.innerHTML).toBe('<p>Hello</p><p><br></p><p>Bye</p>');
});

it.each([
  '<h2><br></h2>',
  '<blockquote><br></blockquote>',
  '<p class="ql-align-center"><br></p>',
  '<p><strong>&nbsp;</strong></p>',
])('keeps the height of an empty line with a format: %s', async (empty) => {
  const { saved } = await edit(`<p>Helo</p>${empty}<p>Bye</p>`, (line) => (line.textContent = 'Hello'));
  expect(saved.innerHTML).toBe(`<p>Hello</p>${empty}<p>Bye</p>`);
});

it.each(['<p>Hello</p><p><br></p><p>&nbsp; </p>', '<p><br></p><p><br></p><p><br></p>'])(
  'saves nothing when only empty lines are left: %s',
  async (text) => {
    const { saved } = await edit(text, (line) => line.remove());
    expect(saved.innerHTML).toBe('');
  },
);

it('keeps the blanks that part a dish from its price, at their length, when it is opened again', async () => {
  const { html } = await edit('<p>Phở</p>', (line) => (line.textContent = 'Phở   50k'));
  expect(html).toHaveLength('<p>Phở   50k</p>'.length);
  const { editor } = await edit(html, (line) => line.append('!'));
  expect(editor.textContent).toBe('Phở   50k!');
});

it('adds no line when a menu is opened that was copied from a page of plain text', async () => {
  const { editor } = await edit('<pre>\nPhở 50k\nBún 40k\n</pre>', () => {
    document.querySelector('.ql-code-block')!.textContent = 'Phở 60k';
  });
  expect(editor.textContent).toBe('Phở 60kBún 40k');
});
