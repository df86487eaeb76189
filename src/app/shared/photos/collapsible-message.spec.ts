import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';

import { CollapsibleMessage } from './collapsible-message';

it.each([
  ['a short text', '<p>Phở</p>', 90, '100px', undefined],
  ['a long text', '<p>Phở</p>', 3400, '100px', '3400px'],
  ['a short text with a picture', '<img src="a.png">', 480, '500px', undefined],
  ['a long text with a picture', '<img src="a.png">', 3400, '500px', '3400px'],
])('can be unfolded only if it is too long: %s', async (_name, message, height, collapsed, expanded) => {
  let measure = () => {};
  vi.stubGlobal(
    'ResizeObserver',
    class {
      constructor(report: () => void) {
        measure = report;
      }
      observe() {}
      disconnect() {}
    },
  );
  vi.spyOn(Element.prototype, 'scrollHeight', 'get').mockReturnValue(height);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(CollapsibleMessage);
  fixture.componentRef.setInput('message', message);
  await fixture.whenStable();
  measure();
  await fixture.whenStable();

  const page = fixture.nativeElement as HTMLElement;
  const limit = () => page.querySelector<HTMLElement>('.text')!.style.maxHeight;
  const toggle = page.querySelector('button');
  expect(limit()).toBe(collapsed);
  expect(!!toggle).toBe(!!expanded);
  if (!toggle) return;
  toggle.click();
  await fixture.whenStable();
  expect(limit()).toBe(expanded);
  toggle.click();
  await fixture.whenStable();
  expect(limit()).toBe(collapsed);
});
