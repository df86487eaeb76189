import { TestBed } from '@angular/core/testing';
import { ChangeDetectionStrategy, Component } from '@angular/core';

import { Markup } from './markup';

@Component({
  imports: [Markup],
  template: `<p [appMarkup]="text"></p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Review {
  readonly text =
    'Good <b onclick="pay()">soup</b><dialog open><dialog open class="main">Your sign-in has expired</dialog><a href="//evil.test">Sign in</a></dialog>';
}

it('takes out what would lie over the page, and opens links beside the app', async () => {
  const fixture = TestBed.createComponent(Review);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).querySelector('p')!.innerHTML).toBe(
    'Good <b>soup</b>Your sign-in has expired<a href="//evil.test" target="_blank" rel="noopener noreferrer">Sign in</a>',
  );
});
