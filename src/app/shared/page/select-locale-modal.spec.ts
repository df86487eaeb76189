import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';

import { LoadingService } from '@/core/feedback/loading-service';
import { OwnOverlay } from '@/core/overlays/own-overlay';
import { UserService } from '@/core/user/user-service';

import { SelectLocaleModal } from './select-locale-modal';

it.each([
  ['English', 'same', []],
  ['ภาษาไทย', 'changed', ['th']],
  ['닫기', 'close', []],
])('a tap on "%s" answers "%s"', async (text, state, saved) => {
  const stored: string[] = [];
  const dismiss = vi.fn();
  const presentCleanLoading = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: OwnOverlay, useValue: { close: dismiss } },
      { provide: LoadingService, useValue: { presentCleanLoading } },
      {
        provide: UserService,
        useValue: { getLocale: async () => 'ko', saveLocale: (code: string) => stored.push(code) },
      },
    ],
  });
  TestBed.inject(TranslateService).use('en');
  const fixture = TestBed.createComponent(SelectLocaleModal);
  await fixture.whenStable();
  const page = fixture.nativeElement as HTMLElement;
  const buttons = [...page.querySelectorAll('button')];

  // The mark follows what is stored, the answer what is in use.
  expect(page.querySelector('[aria-current="true"]')?.textContent).toContain('한국어');
  buttons.find((button) => button.ariaLabel === text || button.textContent.includes(text))?.click();
  expect(dismiss).toHaveBeenCalledExactlyOnceWith({ state });
  expect(stored).toEqual(saved);
  expect(presentCleanLoading).toHaveBeenCalledTimes(saved.length);
});
