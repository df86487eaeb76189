import { HttpErrorResponse, HttpInterceptorFn, HttpRequest, HttpResponse } from '@angular/common/http';
import { catchError, of, tap, throwError } from 'rxjs';

import { normalize } from '../records/normalize';
import { isBackend } from './api';

/** Normalizes every answer of the backend before anybody reads it. */
export const normalizeInterceptor: HttpInterceptorFn = (request, next) =>
  isBackend(request)
    ? next(request).pipe(
        catchError((error: HttpErrorResponse) => {
          const body = bareAnswer(request, error);
          return body === undefined ? throwError(() => error) : of(new HttpResponse({ body, url: request.url }));
        }),
        tap((event) => event instanceof HttpResponse && normalize(event.body)),
      )
    : next(request);

/** Some backends send an order's text as it is, and a mere "OK" where nobody reads the answer: neither is JSON. */
function bareAnswer({ method, url }: HttpRequest<unknown>, { status, error }: HttpErrorResponse) {
  const text = (status >= 200 && status < 300 && (error as { text?: string } | null)?.text) || '';
  // What begins with "<" is a web page or a warning.
  if (url.includes('/locale-message/')) return /^\s*[^<\s]/.test(text) ? text : undefined;
  return method !== 'GET' && /^[\p{L}\p{M}\d\s.!]+$/u.test(text) ? null : undefined;
}
