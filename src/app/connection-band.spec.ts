import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { UnsavedWork } from '@/core/device/unsaved-work';

import { ConnectionBand } from './connection-band';

it.each([
  ['stays with its button until the page is loaded again', false, false, { buttons: 1, passed: 0 }],
  ['offers no load and goes once the line is back, while somebody is typing', true, false, { buttons: 0, passed: 1 }],
  ['stays where a part of the app is missing', true, true, { buttons: 1, passed: 0 }],
])('%s', async (_what, isTyping, needsReload, expected) => {
  vi.useFakeTimers();
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.inject(UnsavedWork).hold(() => isTyping);
  const fixture = TestBed.createComponent(ConnectionBand);
  let passed = 0;
  fixture.componentInstance.passed.subscribe(() => passed++);
  fixture.componentRef.setInput('needsReload', needsReload);
  await vi.advanceTimersByTimeAsync(1500);
  const buttons = (fixture.nativeElement as HTMLElement).querySelectorAll('button').length;
  expect({ buttons, passed }).toEqual({ ...expected, passed: 0 });
  fixture.componentRef.setInput('isBack', true);
  await vi.advanceTimersByTimeAsync(1000);
  expect(passed).toBe(expected.passed);
  vi.useRealTimers();
});
