import { Location } from '@angular/common';
import { provideLocationMocks } from '@angular/common/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { searchByAddress } from './search-by-address';

const found: string[] = [];
const searchText = signal('');
const find = (text: string) => {
  searchText.set(text);
  found.push(text);
};

@Component({ template: '' })
class ListPage {
  readonly search = searchByAddress('/list', { find, searchText });
}

it('"back" leads to the search before', async () => {
  TestBed.configureTestingModule({
    providers: [provideLocationMocks(), provideRouter([{ path: 'list', component: ListPage }])],
  });
  TestBed.inject(Router).initialNavigation();
  const { search } = await (await RouterTestingHarness.create()).navigateByUrl('/list', ListPage);
  const enter = { target: { blur: () => {} }, preventDefault: () => {} } as unknown as Event;
  const isFound = (text: string) => vi.waitFor(() => expect(found.shift()).toBe(text));

  // The second time the address has it already.
  for (const text of ['ba', 'ba', 'banh']) {
    searchText.set(text);
    search.search(enter);
    await isFound(text);
  }
  for (const text of ['ba', '']) {
    // Typed, but not searched for.
    searchText.set(text);
    TestBed.inject(Location).back();
    await isFound(text);
  }
  expect(found).toEqual([]);
});
