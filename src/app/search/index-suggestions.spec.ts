import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import type { AutocompleteSetup } from './elastic-search-service';
import { indexSuggestions } from './index-suggestions';
import { SearchCompleteService } from './search-complete-service';

const setup: AutocompleteSetup = {
  search_url: '/:index/_search',
  search_query: '{"text":":text"}',
  search_token: 'key',
  indexes: { en: 'words-en' },
  locale_min_score: {},
};

it('suggests for what was typed before there was a place, as soon as there is one', async () => {
  vi.useFakeTimers();
  const getResults = vi.fn(() => of([]));
  TestBed.configureTestingModule({ providers: [{ provide: SearchCompleteService, useValue: { getResults } }] });
  let hasPlace = false;
  const words = TestBed.runInInjectionContext(() => indexSuggestions({ mayAsk: () => hasPlace }));
  words.setUp(of(setup));
  words.focus();
  words.type('bun');
  await vi.runAllTimersAsync();
  expect(getResults).not.toHaveBeenCalled();

  hasPlace = true;
  words.setUp(of(setup));
  await vi.runAllTimersAsync();
  expect(getResults).toHaveBeenCalledExactlyOnceWith('/words-en/_search', 'key', { text: 'bun' });

  // After the search itself nothing is left to suggest for.
  words.close();
  words.focus();
  words.setUp(of(setup));
  await vi.runAllTimersAsync();
  expect(getResults).toHaveBeenCalledOnce();
  vi.useRealTimers();
});
