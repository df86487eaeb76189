import { TestBed } from '@angular/core/testing';

import { LazyLoadScriptService } from './lazy-load-script-service';

it('adds an address once and tells everyone, also those who ask late', () => {
  const scripts = TestBed.inject(LazyLoadScriptService);
  const told: string[] = [];
  scripts.loadScript('/kakao.js').subscribe({ complete: () => told.push('first') });
  scripts.loadScript('/kakao.js').subscribe({ complete: () => told.push('second') });
  const added = document.querySelectorAll<HTMLScriptElement>('script[src="/kakao.js"]');
  expect(added).toHaveLength(1);
  added[0].dispatchEvent(new Event('load'));
  scripts.loadScript('/kakao.js').subscribe({ complete: () => told.push('late') });
  expect(told).toEqual(['first', 'second', 'late']);

  scripts.loadGoogleAnalyticsLib('/tag.js').subscribe({ error: () => undefined });
  document.querySelector('script[src="/tag.js"]')!.dispatchEvent(new Event('error'));
  scripts.loadGoogleAnalyticsLib('/tag.js').subscribe({ error: (error: Error) => told.push(error.message) });
  expect(told.at(-1)).toBe('Failed to load script: /tag.js');
});
