import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { provideTextsIn } from '../../testing/texts';
import { RecommendReviewItem } from './recommend-review-item';
import { ShopCommentEventService } from './shop-comment-event-service';

it('shows what its author has changed on another page, and nobody else’s words', async () => {
  TestBed.configureTestingModule({ providers: [provideRouter([]), provideTextsIn('en')] });
  const fixture = TestBed.createComponent(RecommendReviewItem);
  const review = { id: 7, shop_name: 'Bún Chả', comment: 'Gut', trans_text: 'Good', thumb_url: 'bowl.webp' };
  fixture.componentRef.setInput('shopComment', review);
  const events = TestBed.inject(ShopCommentEventService);
  events.publishShopCommentUpdated({ id: 8, comment: 'Bad' });
  await fixture.whenStable();
  const element = fixture.nativeElement as HTMLElement;
  expect(element.textContent).toContain('Good');
  expect(element.querySelector('img')).not.toBeNull();
  events.publishShopCommentUpdated({ id: '7', comment: 'Better', thumb_url: '' });
  await fixture.whenStable();
  expect(element.textContent).toMatch(/Bún Chả.*Better/);
  expect(element.querySelector('img')).toBeNull();
});
