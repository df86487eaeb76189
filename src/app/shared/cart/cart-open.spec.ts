import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { CartOpen } from './cart-open';

@Component({
  imports: [CartOpen],
  template: `
    <main appCartOpen [cart]="cart" [cartText]="text" [isBlock]="isEmpty()"></main>
    <button #cart><span #text>150,000đ</span></button>
  `,
})
class Host {
  readonly isEmpty = signal(false);
}

describe('appCartOpen', () => {
  it('opens on the way up, closes on the way down and while the cart is empty', async () => {
    const fixture = TestBed.createComponent(Host);
    await fixture.whenStable();
    const find = (selector: string) => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>(selector)!;
    const scrollTo = (scrollTop: number) => {
      find('main').dispatchEvent(new CustomEvent('ionScroll', { detail: { scrollTop } }));
      return [find('button').style.width, find('span').style.display];
    };
    expect(find('span').style.display).toBe('none');
    expect(scrollTo(90)).toEqual(['66px', 'none']);
    expect(scrollTo(80)).toEqual(['180px', '']);
    expect(scrollTo(80)).toEqual(['180px', '']);
    expect(scrollTo(85)).toEqual(['66px', 'none']);
    scrollTo(80);
    fixture.componentInstance.isEmpty.set(true);
    await fixture.whenStable();
    expect(find('button').style.width).toBe('66px');
    expect(scrollTo(0)).toEqual(['66px', 'none']);
  });
});
