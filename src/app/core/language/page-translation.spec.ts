import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { toleratePageTranslation } from './page-translation';

@Component({
  selector: 'app-cart',
  template: `
    <b>{{ total() }} ₫</b>
    @if (isOpen()) {
      Open now
    }
    @for (dish of dishes(); track dish) {
      {{ dish }},
    }
    <p>{{ state() }}</p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Cart {
  readonly total = signal(3);
  readonly isOpen = signal(true);
  readonly dishes = signal(['pho', 'tea']);
  readonly state = signal('received');
}

/** What the browser does to each text, in the orders in which it can be done. */
const ways: Record<string, (text: Text, font: Element) => void> = {
  'in place of the text': (text, font) => text.replaceWith(font),
  'before the text, which is then removed': (text, font) => {
    text.before(font);
    text.remove();
  },
  'where the text was removed': (text, font) => {
    const { parentNode, nextSibling } = text;
    text.remove();
    parentNode!.insertBefore(font, nextSibling);
  },
};

describe('a page that the browser translates', () => {
  it.each(Object.entries(ways))('goes on showing what changes, with the translation put %s', async (_, replace) => {
    TestBed.configureTestingModule({ providers: [toleratePageTranslation()] });
    const fixture = TestBed.createComponent(Cart);
    const host = fixture.nativeElement as HTMLElement;
    document.body.append(host);
    await fixture.whenStable();
    const shown = () => host.textContent.replace(/\s+/g, ' ').trim();

    /** Upper case is the foreign language; what is translated already stays. */
    const translate = async () => {
      const texts: Text[] = [];
      const walker = document.createTreeWalker(host, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) texts.push(walker.currentNode as Text);
      for (const text of texts) {
        if (!text.data.trim() || text.parentElement?.closest('font')) continue;
        const font = document.createElement('font');
        font.append(document.createElement('font'));
        font.firstElementChild!.textContent = text.data.toUpperCase();
        replace(text, font);
      }
      await Promise.resolve();
    };

    await translate();
    expect(shown()).toBe('3 ₫ OPEN NOW PHO, TEA, RECEIVED');

    const { total, isOpen, dishes, state } = fixture.componentInstance;
    total.set(4);
    isOpen.set(false);
    dishes.set(['rice', 'tea', 'pho']);
    await fixture.whenStable();
    await translate();
    expect(shown()).toBe('4 ₫ RICE, TEA, PHO, RECEIVED');

    total.set(5);
    dishes.set([]);
    state.set('cooking');
    await fixture.whenStable();
    expect(shown()).toBe('5 ₫cooking');
    host.remove();
  });
});
