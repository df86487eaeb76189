import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { provideTextsIn } from '../../testing/texts';
import { RecommendReviewItem } from './recommend-review-item';
import { ShopCommentEventService } from './shop-comment-event-service';

it('shows what its author has changed on another page, and nobody else’s words', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTextsIn('en')] });
  const fixture = TestBed.createComponent(RecommendReviewItem);
  fixture.componentRef.setInput('shopComment', { id: 7, shop_name: 'Bún Chả', comment: 'Gut', trans_text: 'Good' });
  const events = TestBed.inject(ShopCommentEventService);
  events.publishShopCommentUpdated({ id: 8, comment: 'Bad' });
  await fixture.whenStable();
  const text = () => (fixture.nativeElement as HTMLElement).textContent;
  expect(text()).toContain('Good');
  events.publishShopCommentUpdated({ id: '7', comment: 'Better' });
  await fixture.whenStable();
  expect(text()).toMatch(/Bún Chả.*Better/);
});
