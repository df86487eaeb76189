import { Router } from '@angular/router';

import { cleanHtml } from './clean-html';
import { followOwnLinks } from './own-links';

it('opens links into the app in the app, and others beside it', () => {
  const navigateByUrl = vi.fn();
  followOwnLinks({ navigateByUrl } as unknown as Router);
  document.body.innerHTML = cleanHtml(
    `<a href="${location.origin}/shops/1?a=b"><b>Bún chả</b></a><a href="/shops/2">x</a><a href="https://example.com/3">y</a>`,
  );
  const stopped = Array.from(document.querySelectorAll('b, a + a'), (one) => {
    const click = new MouseEvent('click', { bubbles: true, cancelable: true });
    // jsdom can't open anything.
    one.addEventListener('click', (event) => setTimeout(() => event.preventDefault()));
    return !one.dispatchEvent(click);
  });
  expect(stopped).toEqual([true, true, false]);
  expect(navigateByUrl.mock.calls).toEqual([['/shops/1?a=b'], ['/shops/2']]);
});
