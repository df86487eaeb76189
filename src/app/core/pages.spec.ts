import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { Pages } from './pages';

it.each([
  ['/', true],
  ['/shops/12', true],
  ['/shops/12?tab=1', true],
  ['/shops/12/reviews', false],
  ['/session/login', true],
  ['/myinfo', true],
  ['/notices', false],
  ['/shops', false],
  ['/lists', true],
  ['/lists/12', false],
  ['/elsewhere', false],
])('knows whether %s is a page: %s', (path, there) => {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: '', children: [{ path: '', children: [{ path: 'myinfo', children: [] }] }] },
        { path: 'session', children: [] },
        { path: 'shops/:id', children: [] },
        { path: 'lists', pathMatch: 'full', children: [] },
        { path: '**', redirectTo: '/' },
      ]),
    ],
  });
  expect(TestBed.inject(Pages).has(path)).toBe(there);
});
