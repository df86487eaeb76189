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
    const scroll = (deltaY: number) => {
      find('main').dispatchEvent(new CustomEvent('ionScroll', { detail: { deltaY } }));
      return [find('button').style.width, find('span').style.display];
    };
    expect(find('span').style.display).toBe('none');
    expect(scroll(-5)).toEqual(['180px', '']);
    expect(scroll(0)).toEqual(['180px', '']);
    expect(scroll(5)).toEqual(['66px', 'none']);
    fixture.componentInstance.isEmpty.set(true);
    await fixture.whenStable();
    expect(scroll(-5)).toEqual(['66px', 'none']);
  });
});
