// What people feel of their orders: how soon a step shows on the other phone, how soon a full list is there, and how
// much of it a new order draws again.
import { middle, open, slowDown } from './bench-phone.mjs';

/** From the tap that confirms a step until the customer reads it. */
async function stepping(window, origin) {
  const [owner, customer] = await Promise.all([
    open(window, origin, 'owner', '/order', 'app-owner-order-item'),
    open(window, origin, 'customer2', '/order', 'app-user-process-order-item'),
  ]);
  await customer.evaluate(() => {
    const headlines = () =>
      [...document.querySelectorAll('app-user-process-order-item h3')].map((one) => one.textContent).join();
    let last = headlines();
    const look = () => {
      if (headlines() !== last) window.changedAt = Date.now();
      last = headlines();
    };
    new MutationObserver(look).observe(document.body, { childList: true, subtree: true, characterData: true });
  });
  const delays = [];
  for (const [id, steps] of [
    [48202, 4],
    [48205, 2],
    [48204, 2],
  ]) {
    for (let i = 0; i < steps; i++) {
      const card = owner.locator('app-owner-order-item', { hasText: `#${id}` });
      await card.locator('.button.main').click();
      const confirm = owner.getByRole('alertdialog').getByRole('button', { name: 'Confirm' });
      await confirm.waitFor();
      await owner.waitForTimeout(300);
      const tapped = await confirm.evaluate((button) => {
        const now = Date.now();
        button.click();
        return now;
      });
      await owner.waitForTimeout(1200);
      delays.push((await customer.evaluate('window.changedAt')) - tapped);
    }
  }
  await Promise.all([owner, customer].map((page) => page.context().close()));
  return middle(delays);
}

/** From the tap on the tab until the first of 200 open orders stands there; then another one comes. */
async function rushing(window, origin) {
  const page = await open(window, origin, 'owner', '/myinfo', 'ion-tab-bar');
  await page.waitForTimeout(4000);
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowDown });
  const list = await page.evaluate(async () => {
    const start = performance.now();
    [...document.querySelectorAll('ion-tab-button')].find(({ tab }) => tab === 'order').click();
    while (!document.querySelector('app-owner-order-item')?.checkVisibility()) {
      await new Promise(requestAnimationFrame);
    }
    return performance.now() - start;
  });
  await page.waitForTimeout(3000);
  await page.evaluate(() => {
    window.drawn = new Set();
    const cardOf = (node) => (node.nodeType === 1 ? node : node.parentElement)?.closest('app-owner-order-item');
    new MutationObserver((changes) => {
      for (const { target, addedNodes } of changes) {
        const cards = [target, ...addedNodes].flatMap((node) => [
          cardOf(node),
          ...(node.querySelectorAll && node !== target ? node.querySelectorAll('app-owner-order-item') : []),
        ]);
        for (const card of cards) {
          // Clocks go on in all cards.
          if (card && !target.parentElement?.closest('app-time-left')) window.drawn.add(card);
        }
      }
    }).observe(document.querySelector('#order-panel-orders'), { childList: true, subtree: true, characterData: true });
  });
  await fetch(`${origin}/sandbox/scene/one-more`, { method: 'POST' });
  await page.waitForTimeout(3000);
  const drawn = await page.evaluate('window.drawn.size');
  await page.context().close();
  return { list, drawn };
}

export async function benchOrders(window, origin) {
  const play = (scene) => fetch(`${origin}/sandbox/scene/${scene}`, { method: 'POST' });
  await play('lunchtime');
  const step = await stepping(window, origin);
  await play('rush');
  return { step, ...(await rushing(window, origin)) };
}
