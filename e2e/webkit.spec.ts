import { expect } from '@playwright/test';

import { signIn, store, test } from './city';
import { WebKit } from './webkit';

test('on an iPhone an order is placed and moved on, and each page opened after another shows', async ({ city }) => {
  const driver = process.env['WEBKIT'];
  test.skip(!driver, 'no WebKit here');
  const phone = await WebKit.open(driver!);
  // This browser doesn't know where it is, and each page would wait for that.
  const street = '24 An Thượng 4';
  const place = { lat: 16.0471, lng: 108.2425, address: `${street}, Đà Nẵng`, short_address: street };
  const remembered = { 'tovelo:app_install_timestamp': Date.now(), 'tovelo:order_ship': place };
  const become = async (person: 'customer' | 'owner') => {
    await phone.goto(`${city.origin}/robots.txt`);
    await phone.run(store, { ...remembered, ...(await signIn(city.origin, person)) });
  };
  try {
    await become('customer');
    await phone.goto(`${city.origin}/shops/1?locale=en`);
    await phone.tap('app-product-cart-item:has(.corner) .open', 'Bún chả Hà Nội');
    await phone.sees('(Required)');
    // "Back" closes the dish, not the shop.
    await phone.run(() => history.back());
    await phone.sees('Store Info');
    await phone.tap('app-product-cart-item:has(.corner) .open', 'Extra grilled pork');
    await phone.tap('footer button', 'Add to cart');
    await phone.tap('app-shop-footer .action-bar');
    await phone.tap('.types label', 'Pick-up');
    await phone.tap('.action-bar .main:enabled');
    // A busy machine may lose its live connection for a moment. Whoever orders then is told to try again.
    await expect(async () => {
      await phone.tap('.action-bar .main:enabled', 'Pick up order');
      await phone.tap('ion-alert button', 'Confirm', 10_000);
    }).toPass();
    await phone.sees('Your order has been received');
    await phone.goto(`${city.origin}/myinfo`);
    await phone.sees('Mina Park');

    await become('owner');
    await phone.goto(`${city.origin}/order`);
    await phone.tap('app-owner-order-item .button.main');
    await phone.tap('ion-alert button', 'Confirm');
    await phone.sees('Order confirmed');
    await phone.goto(`${city.origin}/ceo-home`);
    await phone.sees('Bún Chả Cô Ba');
  } finally {
    await phone.close();
  }
});
