import { HttpClient, HttpContext, HttpContextToken, HttpEvent, HttpInterceptorFn } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { Observable, delay, filter, shareReplay, take } from 'rxjs';

import { Params } from './api';

const isAhead = new HttpContextToken(() => false);
/** A page asks as soon as it is there, and again when it is pulled. */
const fresh = 5000;

/** What the first page will ask for, asked while its code is on the way. Whoever then asks the same has the answer. */
@Injectable({ providedIn: 'root' })
export class Ahead {
  private readonly http = inject(HttpClient);
  readonly answers = new Map<string, Observable<HttpEvent<unknown>>>();

  constructor() {
    // Later the same question wants a new answer. But however long the first page's code takes, it comes for this one.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        take(1),
        delay(fresh),
      )
      .subscribe(() => this.answers.clear());
  }

  ask(url: string, params: Params = {}): void {
    // Its failure is the page's.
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
