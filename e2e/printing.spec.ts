import type { Page } from '@playwright/test';

import { expect, screenOf, test } from './city';
import { android, answer, asked, given, iphone, newPhone, tell } from './phone';

const kitchen = { name: 'Kitchen', uuid: 'k-1' };
const bar = { name: 'Bar', uuid: 'b-2' };

/** A phone of the shop that has never printed. */
const shopPhone = {
  ...newPhone,
  BluetoothScan: { addListener: 'listens', removeListener: null, scan: null, stopScan: null },
  Diagnostic: {
    ...newPhone['Diagnostic'],
    getBluetoothAuthorizationStatus: { value: { BLUETOOTH_CONNECT: 'GRANTED' } },
    isBluetoothAvailable: { value: true },
    isLocationAvailable: { value: true },
    isRemoteNotificationsEnabled: { value: true },
    switchToSettings: null,
  },
  ReceiptPrinter: {
    addListener: 'listens',
    connect: null,
    connection: { value: '0' },
    devices: { value: [kitchen, bar] },
    disconnect: null,
    printData: null,
    printPicture: null,
    removeListener: null,
    scan: null,
    stopScan: null,
  },
};

const rowOf = (page: Page, name: string) => screenOf(page).locator('app-printer-devices').getByRole('button', { name });
const button = (page: Page, name: string) => screenOf(page).getByRole('button', { name, exact: true });

test('a shop prints an order: no printer near, one out of reach, no paper, and then the receipt', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const page = await city.open('owner', { at: '/chats/order-detail/48201', phone: shopPhone, userAgent: android });
  await screenOf(page).getByRole('button', { name: 'Print order' }).click();

  // The search starts by itself, and a television is no printer.
  await expect.poll(() => asked(page)).toContain('BluetoothScan.scan');
  await tell(page, 'BluetoothScan', { id: 'tv' });
  for (const { name, uuid } of [kitchen, bar]) await tell(page, 'BluetoothScan', { name, id: uuid });
  await expect(screenOf(page).locator('app-printer-devices li')).toHaveCount(2);

  await answer(page, 'ReceiptPrinter', 'connect', { fails: 'out of reach' });
  await rowOf(page, 'Bar').click();
  await expect(page.getByText("Can't connect to printer")).toBeVisible();
  await answer(page, 'ReceiptPrinter', 'connect', null);
  await rowOf(page, 'Kitchen').click();
  await expect(rowOf(page, 'Kitchen')).toContainText('Connected');

  await screenOf(page).getByRole('button', { name: 'Settings' }).click();
  await page.getByLabel('Language').selectOption('한국어');
  await page.getByLabel('Printer size').selectOption('58mm');
  await page.getByRole('button', { name: 'Save' }).click();

  // Switched off in between.
  await button(page, 'Print').click();
  await expect(page.getByText('Printer is not connected')).toBeVisible();
  await answer(page, 'ReceiptPrinter', 'connection', { value: [kitchen] });
  await answer(page, 'ReceiptPrinter', 'printPicture', { fails: 'no paper' });
  await button(page, 'Print').click();
  await expect(page.getByText('Printing failed')).toBeVisible();
  await answer(page, 'ReceiptPrinter', 'printPicture', null);
  await button(page, 'Print').click();
  await expect(page.getByText('You requested the printer to print')).toBeVisible();
  await expect(page.locator('app-bluetooth-printer-modal')).toHaveCount(0);
  expect(await given(page, 'ReceiptPrinter.printPicture')).toMatchObject({ size: '58', picture: /^\S{100}/ });

  // The next order finds the printer where it was.
  await screenOf(page).getByRole('button', { name: 'Print order' }).click();
  await expect(rowOf(page, 'Kitchen')).toContainText('Connected');
  await button(page, 'Disconnect').click();
  await expect(button(page, 'Find your printer')).toBeEnabled();
});

test('a phone that may not use bluetooth leads to its settings; an iPhone tries a printer out', async ({ city }) => {
  await fetch(`${city.origin}/sandbox/scene/lunchtime`, { method: 'POST' });
  const refused = {
    ...shopPhone,
    Diagnostic: { ...shopPhone.Diagnostic, getBluetoothAuthorizationStatus: { value: 'DENIED_ALWAYS' } },
  };
  const page = await city.open('owner', { at: '/bluetooth-connect', phone: refused, userAgent: android });
  const question = page.getByRole('alertdialog');
  await expect(question).toContainText('Please check nearby device permission settings');
  await question.getByRole('button', { name: 'Permission settings' }).click();
  await expect.poll(() => asked(page)).toContain('Diagnostic.switchToSettings');
  expect(await asked(page)).not.toContain('BluetoothScan.scan');

  const ios = await city.open('owner', { at: '/bluetooth-connect', phone: shopPhone, userAgent: iphone });
  await expect.poll(() => asked(ios)).toContain('ReceiptPrinter.scan');
  await tell(ios, 'ReceiptPrinter', { value: [kitchen] });
  await rowOf(ios, 'Kitchen').click();
  await expect(ios.getByText('Looking for a printer. Please wait for a moment')).toBeVisible();
  await button(ios, 'Stop').click();
  await rowOf(ios, 'Kitchen').click();
  await expect(rowOf(ios, 'Kitchen')).toContainText('Connected');
  await answer(ios, 'ReceiptPrinter', 'connection', { value: '1' });
  await screenOf(ios).getByRole('textbox').fill('48201');
  await button(ios, 'Print').click();
  await expect.poll(() => asked(ios)).toContain('ReceiptPrinter.printPicture');
});
