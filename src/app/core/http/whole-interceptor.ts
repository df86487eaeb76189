import { HttpInterceptorFn, HttpResponse } from '@angular/common/http';
import { tap } from 'rxjs';

import { whole } from '../records/whole';
import { isBackend } from './api';

/** Nobody reads an answer of the backend before it has been put right. */
export const wholeInterceptor: HttpInterceptorFn = (request, next) =>
  isBackend(request)
    ? next(request).pipe(tap((event) => event instanceof HttpResponse && whole(event.body)))
    : next(request);
