import { TestBed } from '@angular/core/testing';

import { environment } from '../environment';
import { MetaData } from './meta-data';
import { provideTexts } from './text-loader';

it('describes a shop to other apps, then the app again', async () => {
  TestBed.configureTestingModule({ providers: [provideTexts()] });
  const meta = TestBed.inject(MetaData);
  const content = (name: string) =>
    document.head.querySelector(`meta[property="${name}"], meta[name="${name}"]`)?.getAttribute('content');

  await meta.updateAll('Tovelo Bún Chả', 'Grilled pork', '', 'ko', undefined, '/shops/7', 'https://cdn.test/7.png');
  expect(document.title).toBe('Tovelo Bún Chả');
  expect(content('og:url')).toBe(`${environment.appUrl}/shops/7`);
  expect(content('al:ios:url')).toBe('tovelo://docs/shops/7');
  expect(content('keywords')).toBe('');

  await meta.updateAll();
  expect(content('og:url')).toBe(environment.appUrl);
  expect(document.head.querySelectorAll('meta[property="og:url"]')).toHaveLength(1);
});
