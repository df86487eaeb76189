import { inject } from '@angular/core';
import { Observable, of } from 'rxjs';

import { Newest } from '@/shared/once/newest';
import { Suggestions, suggestions } from '@/shared/once/suggestions';

import type { AutocompleteSetup } from './elastic-search-service';
import { AutocompleteHit, SearchCompleteService } from './search-complete-service';
import { SearchUtilService } from './search-util-service';

export interface IndexSuggestionOptions {
  /** Each word shows once. */
  once?: boolean;
  /** Called at each letter, before the index is asked. */
  mayAsk?: () => boolean;
}

export interface IndexSuggestions extends Suggestions<AutocompleteHit> {
  /** Until the backend has said how to ask the index, nothing is suggested; a failure leaves what it said before. */
  setUp(request: Observable<AutocompleteSetup>): void;
}

/**
 * Suggestions from the search index. Call it where a component is built.
 *
 *   readonly words = indexSuggestions({ once: true });
 *   ngOnInit() { this.words.setUp(this.elasticSearch.getAutocomplete(place)); }
 */
export function indexSuggestions({ once, mayAsk }: IndexSuggestionOptions = {}): IndexSuggestions {
  const complete = inject(SearchCompleteService);
  const util = inject(SearchUtilService);
  const newest = new Newest();
  let setup: AutocompleteSetup | undefined;
  /** The last text, to ask again once `setUp` has its answer. */
  let typed = '';

  const words = suggestions<AutocompleteHit>({
    accepts: (text) => util.checkLocale(text) && (!setup || !mayAsk || mayAsk()),
    ask: (text) => {
      const question = setup && util.questionFor(setup, text);
      return question ? complete.getResults(question.url, setup!.search_token, question.body) : of([]);
    },
    ...(once && { key: ({ _source }) => _source.word }),
  });
  return {
    ...words,
    type: (text) => words.type((typed = text)),
    close: () => {
      typed = '';
      words.close();
    },
    setUp: (request) =>
      newest.run(request).subscribe({
        next: (answer) => {
          setup = answer;
          if (typed && words.open()) words.type(typed);
        },
        error: () => {},
      }),
  };
}
