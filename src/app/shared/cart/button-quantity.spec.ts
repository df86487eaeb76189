import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { provideTranslateService } from '@ngx-translate/core';

import { ButtonQuantity, ButtonQuantityModule } from './button-quantity';

type Limit = number | undefined;

@Component({
  imports: [ButtonQuantityModule],
  template: `<app-button-quantity [min]="min()" [max]="max()" [(ngModel)]="qty" (update)="heard = [$event, qty()]" />`,
})
class Host {
  readonly min = signal<Limit>(undefined);
  readonly max = signal<Limit>(undefined);
  readonly qty = signal(1);
  heard?: number[];
  readonly stepper = viewChild.required(ButtonQuantity);
}

const isOpen = (button: HTMLButtonElement) => !button.matches(':disabled, [aria-disabled="true"]');

describe('app-button-quantity', () => {
  const show = async (min: Limit, max: Limit, qty: number) => {
    TestBed.configureTestingModule({ providers: [provideIonicAngular(), provideTranslateService()] });
    const fixture = TestBed.createComponent(Host);
    const host = fixture.componentInstance;
    host.min.set(min);
    host.max.set(max);
    host.qty.set(qty);
    await fixture.whenStable();
    const [minus, plus] = (fixture.nativeElement as HTMLElement).querySelectorAll('button');
    return { host, minus, plus, fixture };
  };

  it.each<[string, Limit, Limit, number, boolean, boolean]>([
    ['the least quantity', undefined, undefined, 1, false, true],
    ['the most without a limit', undefined, undefined, 1000, true, false],
    ['a minimum below 0', -1, undefined, 1, false, true],
    ['a minimum of 0', 0, 100, 1, true, true],
    ['the limit', 1, 100, 100, true, false],
    ['a product that sold out', 0, 0, 0, false, false],
    ['a product that sold out while it was in the cart', 0, 0, 2, true, false],
  ])('closes the button that would pass a limit, at %s', async (_what, min, max, qty, canLess, canMore) => {
    const { minus, plus } = await show(min, max, qty);
    expect([isOpen(minus), isOpen(plus)]).toEqual([canLess, canMore]);
  });

  it('has changed the model before it tells', async () => {
    const { host, minus, plus, fixture } = await show(0, 5, 1);
    plus.click();
    expect(host.heard).toEqual([2, 2]);
    minus.click();
    minus.click();
    expect(host.heard).toEqual([0, 0]);
    await fixture.whenStable();
    expect(isOpen(minus)).toBe(false);
  });

  it.each([
    [2.5, 3],
    [250, 100],
    [-4, 1],
    [undefined, 3],
  ])('asked for %s in place of 3, takes %s', async (wanted, value) => {
    const { host } = await show(1, 100, 3);
    host.stepper().setValue(wanted);
    expect(host.qty()).toBe(value);
  });
});
