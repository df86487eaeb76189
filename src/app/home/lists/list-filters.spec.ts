import { ListFilters } from './list-filters';

/** "free new*" has the second chip on. */
const chips = (text: string) =>
  text.split(' ').map((chip) => {
    const value = chip.replace('*', '');
    return { value, label: value, byDefault: chip !== value };
  });

// The backend names them anew for another address, and for another text in a search.
it.each([
  ['begin as the backend has them', '', 'free new*', 'new'],
  ['leave on what somebody has chosen, by which the list is narrowed', 'free* new', 'free new*', 'free'],
  ['come with what was chosen before and is no longer named', 'free* new*', 'new card', 'new free'],
])('chips that arrive %s', (_, chosen, arriving, shown) => {
  const filters = new ListFilters();
  if (chosen) filters.choose(chips(chosen));
  const sent = filters.etc();
  filters.offer(chips(arriving));
  const on = filters.etcOptions().filter(({ byDefault }) => byDefault);
  expect(on.map(({ value }) => value).join(' ')).toBe(shown);
  expect(filters.etc()).toBe(sent);
});
