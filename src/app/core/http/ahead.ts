import { HttpClient, HttpContext, HttpContextToken, HttpEvent, HttpInterceptorFn } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Observable, delay, filter, shareReplay, take } from 'rxjs';

import { Params } from './api';

const isAhead = new HttpContextToken(() => false);
/** How long after the first page these answers may be used: a later pull wants new ones. */
const fresh = 5000;

/** Sends the first page's requests while its code is still loading. Whoever then asks the same gets this answer. */
@Injectable({ providedIn: 'root' })
export class Ahead {
  private readonly http = inject(HttpClient);
  readonly answers = new Map<string, Observable<HttpEvent<unknown>>>();

  constructor() {
    // Counted from the first page and not from the requests, as its code may take long.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        take(1),
        delay(fresh),
      )
      .subscribe(() => this.answers.clear());
  }

  ask(url: string, params: Params = {}): void {
    // The page itself handles a failure.
    this.http.get(url, { params, context: new HttpContext().set(isAhead, true) }).subscribe({ error: () => {} });
  }
}

export const aheadInterceptor: HttpInterceptorFn = (request, next) => {
  if (request.method !== 'GET') return next(request);
  const { answers } = inject(Ahead);
  const address = request.urlWithParams;
  const known = answers.get(address);
  if (known) {
    answers.delete(address);
    return known;
  }
  if (!request.context.get(isAhead)) return next(request);
  const answer = next(request).pipe(shareReplay());
  answers.set(address, answer);
  return answer;
};
