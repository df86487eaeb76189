import { remarksOf } from '../city/product-view';
import { isListed, mayRead, reviewSummary, reviewsOf, reviewView } from '../city/review-view';
import { shopsAround } from '../city/lists';
import type { Review, Shop } from '../city/records';
import { said } from '../city/words';
import { paged } from './resource';
import { refuse, routes, signedIn, type Ask } from './context';

const yes = (text?: string): boolean => text === 'true' || text === '1';

function asked({ city, params }: Ask): Shop {
  const shop = city.shops.get(params['id']);
  if (!shop) throw refuse(404, 'Not found.');
  return shop;
}

/** A page of a shop's reviews; the setting "newest first" counts while no order is named. */
function page(ask: Ask, shop: Shop) {
  const { query } = ask;
  const order = query['sort_name'] || (yes(query['is_review_resent']) ? 'resent' : 'recommend');
  const { data, ...rest } = paged(reviewsOf(ask.city, shop.id, ask, order, yes(query['is_only_photo'])), query, 10);
  return { data: data.map((review) => reviewView(ask.city, review, ask)), ...rest };
}

/** Good reviews of the shops around, newest first, a shop at most twice. */
export function recommended(ask: Ask) {
  const seen = new Map<number, number>();
  return shopsAround(ask.city, ask)
    .flatMap((shop) => ask.city.reviews.of(shop.id))
    .filter(
      (one) =>
        !one.parent_id && one.rating === 5 && one.files.length && !one.is_blind && !one.is_owner && !one.is_pending,
    )
    .sort((a, b) => b.created_at.localeCompare(a.created_at))
    .filter(({ shop_id }) => {
      seen.set(shop_id, (seen.get(shop_id) ?? 0) + 1);
      return (seen.get(shop_id) ?? 0) <= 2;
    })
    .map((review) => brief(ask, review));
}

/** Everything somebody wrote, answers included, newest first. */
function writtenBy(ask: Ask, userId: number) {
  const { city, query } = ask;
  const theirs = city.reviews
    .all()
    .filter((review) => review.user_id === userId && isListed(city, review, ask))
    .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id);
  const { data, ...rest } = paged(theirs, query, 10);
  return { data: data.map((review) => reviewView(city, review, ask)), ...rest };
}

function askedReview(ask: Ask): Review {
  const review = ask.city.reviews.get(ask.params['id']);
  if (!review || !isListed(ask.city, review, ask)) throw refuse(404, 'Not found.');
  return review;
}

function brief({ city, locale }: Ask, review: Review) {
  const shop = city.shops.get(review.shop_id);
  return {
    id: review.id,
    shop_id: review.shop_id,
    shop_name: shop ? said(shop, 'name', locale) : '',
    user_name: review.user_name,
    rating: review.rating,
    comment: review.translations[locale] ?? review.comment,
    thumb_url: review.files[0]?.url ?? '',
    created_at: review.created_at,
  };
}

export const reviews = routes({
  'GET /shops/:id/detail-review-info': (ask) => {
    const shop = asked(ask);
    const { data, has_next_page } = page(ask, shop);
    return {
      description: said(shop, 'description', ask.locale),
      rate_info: reviewSummary(ask.city, shop.id, ask, yes(ask.query['is_review_resent'])),
      shop_comments: data,
      has_next_page,
    };
  },

  'GET /shops/:id/name-review-info': (ask) => {
    const shop = asked(ask);
    const { data, total, has_next_page } = page(ask, shop);
    const rate_info = reviewSummary(ask.city, shop.id, ask, yes(ask.query['is_review_resent']));
    return { rate_info, shop_comments: data, review_total: total, has_next_page };
  },

  'GET /shops/:id/reviews': (ask) => page(ask, asked(ask)),

  'GET /shops/:id/shop-comment-info': (ask) => reviewSummary(ask.city, asked(ask).id, ask).shop_comment_info,

  'GET /products/:id/shop-comments': (ask) => {
    const product = ask.city.products.get(ask.params['id']);
    if (!product) throw refuse(404, 'Not found.');
    const about = reviewsOf(ask.city, product.shop_id, ask).filter(
      (review) =>
        mayRead(ask.city, review, { user: undefined }) &&
        review.verdicts.some(({ product_id }) => product_id === product.id),
    );
    const { data, ...rest } = paged(about, ask.query, 10);
    return { data: data.map((review) => reviewView(ask.city, review, ask)), ...rest };
  },

  'GET /products/:id/comments': ({ city, locale, params, query }) => {
    const product = city.products.get(params['id']);
    if (!product) throw refuse(404, 'Not found.');
    const rating = Number(query['rating']) || 0;
    return paged(
      remarksOf(city, product, locale).filter((remark) => !rating || remark.rating === rating),
      query,
    );
  },

  'GET /my-reviews': (ask) => writtenBy(ask, signedIn(ask).id),
  'GET /users/:id/reviews': (ask) => {
    const person = ask.city.people.get(ask.params['id']);
    if (!person) throw refuse(404, 'Not found.');
    return writtenBy(ask, person.id);
  },
  'GET /shop-comments-display/:id': (ask) => reviewView(ask.city, askedReview(ask), ask),
  'GET /shop-comments-simple-display/:id': (ask) => reviewView(ask.city, askedReview(ask), ask),

  'GET /recommend-shop-comments': (ask) => paged(recommended(ask), ask.query),
});
