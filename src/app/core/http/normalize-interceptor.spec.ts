import { HttpErrorResponse, HttpRequest, HttpResponse } from '@angular/common/http';
import { firstValueFrom, throwError } from 'rxjs';

import { api } from './api';
import { normalizeInterceptor } from './normalize-interceptor';

it.each([
  ['POST', api`/orders/place-order-notification-v2/1`, 'OK', null],
  ['POST', api`/orders/place-order-notification-v2/1`, 'สำเร็จ', null],
  ['POST', api`/telephone-verification-sms`, '<b>Warning</b>: out of memory', 'a failure'],
  ['GET', api`/orders/1`, 'OK', 'a failure'],
  ['GET', api`/orders/1/locale-message/en`, 'Order 1:\n2 × tea', 'Order 1:\n2 × tea'],
  ['GET', api`/orders/1/locale-message/en`, '<!DOCTYPE html><title>Sign in</title>', 'a failure'],
])('a %s of %s that is answered with "%s", which is no JSON, gives %s', async (method, url, text, expected) => {
  // As Angular tells of it.
  const unread = new HttpErrorResponse({ status: 200, error: { error: new SyntaxError(), text } });
  const answer = normalizeInterceptor(new HttpRequest<unknown>(method, url, null), () => throwError(() => unread));
  const body = firstValueFrom(answer).then(
    (event) => (event as HttpResponse<unknown>).body,
    () => 'a failure',
  );
  expect(await body).toBe(expected);
});
