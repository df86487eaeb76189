/**
 * What people choose on a page stays in its entry of the browser's history: a phone that is short of memory ends the page
 * while they are in another app, and loads it anew. Opened again, the page begins without.
 *
 *   readonly shopId = signal(kept<Id>('shopId') ?? '');
 *
 *   keep('shopId', id);
 */
export const kept = <T>(name: string): T | undefined => (history.state as Record<string, T> | null)?.[name];

export const keep = (name: string, value: unknown): void =>
  history.replaceState({ ...(history.state as object), [name]: value }, '');
