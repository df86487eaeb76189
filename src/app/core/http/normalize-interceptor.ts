import { HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { tap } from 'rxjs';

import { normalize } from '../records/normalize';
import { isBackend } from './api';

/** Normalizes every answer of the backend before anybody reads it. */
export const normalizeInterceptor: HttpInterceptorFn = (request, next) =>
  isBackend(request)
    ? next(request).pipe(tap((event) => event instanceof HttpResponse && normalize(event.body)))
    : next(request);
