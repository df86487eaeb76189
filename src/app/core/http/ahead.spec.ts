import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';

import { Ahead, aheadInterceptor } from './ahead';

it('keeps early answers until the first page is there, and for 5 seconds more', async () => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', children: [] }]),
      provideHttpClient(withInterceptors([aheadInterceptor])),
      provideHttpClientTesting(),
    ],
  });
  const http = TestBed.inject(HttpClient);
  const backend = TestBed.inject(HttpTestingController);
  const heard: unknown[] = [];
  const ask = () => http.get('/shop').subscribe((answer) => heard.push(answer));

  TestBed.inject(Ahead).ask('/shop');
  backend.expectOne('/shop').flush('ahead');
  TestBed.inject(Ahead).ask('/menu');
  await vi.advanceTimersByTimeAsync(60_000);
  await TestBed.inject(Router).navigateByUrl('/shops/1');
  ask();
  expect(heard).toEqual(['ahead']);
  ask();
  backend.expectOne('/shop').flush('new');
  expect(heard).toEqual(['ahead', 'new']);

  backend.expectOne('/menu').flush('ahead');
  await vi.advanceTimersByTimeAsync(60_000);
  http.get('/menu').subscribe();
  backend.expectOne('/menu');
  vi.useRealTimers();
});
