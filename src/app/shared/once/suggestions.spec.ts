import { TestBed } from '@angular/core/testing';
import { Subject, throwError } from 'rxjs';

import { SuggestionOptions, suggestions } from './suggestions';

interface Hit {
  word: string;
  type: number;
}

describe('suggestions', () => {
  beforeEach(() => vi.useFakeTimers());
  afterEach(() => vi.useRealTimers());

  const create = (options: Partial<SuggestionOptions<Hit>> = {}) => {
    const answers: Record<string, Subject<Hit[]>> = {};
    const ask = vi.fn((text: string) => (answers[text] = new Subject<Hit[]>()));
    const words = TestBed.runInInjectionContext(() => suggestions<Hit>({ ask, key: (hit) => hit.word, ...options }));
    return { words, ask, answers };
  };

  it('asks once the typing pauses, sooner for a single character', () => {
    const { words, ask } = create();
    words.type('p');
    vi.advanceTimersByTime(99);
    words.type('ph');
    vi.advanceTimersByTime(299);
    expect(ask).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    words.type('국');
    vi.advanceTimersByTime(100);
    expect(ask.mock.calls).toEqual([['ph'], ['국']]);
  });

  it('shows the answer to the newest text, one hit for each word', () => {
    const { words, answers } = create();
    words.type('bun');
    vi.advanceTimersByTime(300);
    words.type('bun cha');
    vi.advanceTimersByTime(300);
    answers['bun cha'].next([
      { word: 'bun cha', type: 1 },
      { word: 'bun cha co ba', type: 2 },
      { word: 'bun cha', type: 2 },
    ]);
    answers['bun'].next([{ word: 'bun bo', type: 1 }]);
    expect(words.hits()).toEqual([
      { word: 'bun cha', type: 2 },
      { word: 'bun cha co ba', type: 2 },
    ]);
  });

  it.each([
    ['nothing', ''],
    ['a blank', ' '],
    ['a syllable being composed', '국ㅅ'],
  ])('empties the list for %s and asks nothing', (_what, text) => {
    const { words, ask, answers } = create();
    words.type('국수');
    vi.advanceTimersByTime(300);
    answers['국수'].next([{ word: '국수', type: 1 }]);
    words.type(text);
    vi.advanceTimersByTime(300);
    expect(words.hits()).toEqual([]);
    expect(ask).toHaveBeenCalledOnce();
  });

  it.each<[string, SuggestionOptions<Hit>['ask']]>([
    ['a failed query', () => throwError(() => 'No')],
    [
      'a query that can not be built',
      () => {
        throw new SyntaxError();
      },
    ],
  ])('goes on after %s', (_what, ask) => {
    const { words } = create({ ask });
    words.type('pho');
    vi.advanceTimersByTime(300);
    expect([words.hits(), words.loading()]).toEqual([[], false]);
  });

  it('leaves the list long enough for a tap on it', () => {
    const { words } = create();
    words.focus();
    words.blur();
    vi.advanceTimersByTime(299);
    expect(words.open()).toBe(true);
    vi.advanceTimersByTime(1);
    expect(words.open()).toBe(false);
  });
});
