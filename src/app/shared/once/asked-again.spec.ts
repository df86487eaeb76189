import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { askedAgain } from './asked-again';

const asked: (string | null)[] = [];

@Component({ template: '' })
class ListPage {
  constructor() {
    askedAgain((query) => asked.push(query.get('kind')));
  }
}

it('runs for a new query from a link, not for one that the page writes itself', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: 'list', component: ListPage }])] });
  const router = TestBed.inject(Router);
  await RouterTestingHarness.create('/list?kind=1');
  expect(asked).toEqual([]);
  await router.navigateByUrl('/list?kind=2');
  expect(asked).toEqual(['2']);
  await router.navigateByUrl('/list?kind=3', { replaceUrl: true });
  expect(asked).toEqual(['2']);
  await router.navigateByUrl('/list');
  expect(asked).toEqual(['2', null]);
});
