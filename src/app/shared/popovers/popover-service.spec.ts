import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';

import { provideTexts } from '@/core/language/text-loader';

import { cardLook, expiry, maskedNumber } from './card-texts';
import { PopoverService } from './popover-service';

const currency = 'VND';

it.each([
  [{}, ''],
  [{ add_delivery_distance: 3 }, ''],
  [{ ship_price: 15000 }, '기본 15,000 ₫'],
  [{ ship_price: 15000, add_delivery_distance: 3 }, '기본 15,000 ₫'],
  [
    { ship_price: 15000, add_delivery_distance: 3, each_distance: 1, each_distance_price: 5000 },
    '기본 15,000 ₫ 3KM 이상시 1KM 마다 5,000 ₫ 추가',
  ],
])('explains the fees %o', (fees, line) => {
  TestBed.configureTestingModule({ providers: [provideIonicAngular(), provideTexts()] });
  const said = TestBed.inject(PopoverService).feeLine({ ...fees, currency });
  expect(said.replaceAll('\u00a0', ' ')).toBe(line);
});

it.each([
  ['970400xxxxxx0018', '9704 00xx xxxx xxx0', '0728', '07/28'],
  ['', 'xxxx xxxx xxxx xxxx', '728', '**/**'],
])('masks card %s', (number, masked, until, shown) => {
  expect(maskedNumber(number)).toBe(masked);
  expect(expiry(until)).toBe(shown);
});

it.each([
  ['MC', 'slate', 'assets/images/card/MC.svg'],
  ['CU', 'blue', 'assets/images/card/napas-logo.png'],
  ['', 'silver', undefined],
])('knows a card of the brand "%s"', (type, ground, logo) => {
  expect(cardLook(type)).toEqual({ ground, logo });
});
