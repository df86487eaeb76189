import { HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { tap } from 'rxjs';

import { normalize } from '../records/normalize';
import { isBackend } from './api';

/** Nobody reads an answer of the backend before it has been put right. */
export const normalizeInterceptor: HttpInterceptorFn = (request, next) =>
  isBackend(request)
    ? next(request).pipe(tap((event) => event instanceof HttpResponse && normalize(event.body)))
    : next(request);
