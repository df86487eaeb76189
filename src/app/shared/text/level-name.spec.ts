import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';

import { provideTextsIn } from '../../../testing/texts';
import { LevelNamePipe } from './level-name';

it.each([
  ['실버', 'Silver'],
  ['XX실버', 'XX Silver'],
  ['XX루비', 'XX루비'],
  ['VIP', 'VIP'],
  [undefined, ''],
])('the level "%s" is called "%s"', (name, text) => {
  TestBed.configureTestingModule({ providers: [provideTextsIn('en'), LevelNamePipe] });
  // The backend brings its own words.
  TestBed.inject(TranslateService).setTranslation('en', { 실버: 'Silver' }, true);
  expect(TestBed.inject(LevelNamePipe).transform(name)).toBe(text);
});
