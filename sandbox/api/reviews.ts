import { remarksOf } from '../city/product-view';
import { isListed, mayRead, reviewSummary, reviewsOf, reviewView } from '../city/review-view';
import { shopsAround } from '../city/lists';
import type { Review, Shop } from '../city/records';
import { said } from '../city/words';
import { paged } from './resource';
import { refuse, routes, signedIn, type RequestContext } from './context';

const yes = (text?: string): boolean => text === 'true' || text === '1';

function asked({ city, params }: RequestContext): Shop {
  const shop = city.shops.get(params['id']);
  if (!shop) throw refuse(404, 'Not found.');
  return shop;
}

/** A page of a shop's reviews; the setting "newest first" counts while no order is named. */
function page(context: RequestContext, shop: Shop) {
  const { query } = context;
  const order = query['sort_name'] || (yes(query['is_review_resent']) ? 'resent' : 'recommend');
  const { data, ...rest } = paged(
    reviewsOf(context.city, shop.id, context, order, yes(query['is_only_photo'])),
    query,
    10,
  );
  return { data: data.map((review) => reviewView(context.city, review, context)), ...rest };
}

/** Good reviews of the shops around, newest first, a shop at most twice. */
export function recommended(context: RequestContext) {
  const seen = new Map<number, number>();
  return shopsAround(context.city, context)
    .flatMap((shop) => context.city.reviews.of(shop.id))
    .filter(
      (one) =>
        !one.parent_id && one.rating === 5 && one.files.length && !one.is_blind && !one.is_owner && !one.is_pending,
    )
    .sort((a, b) => b.created_at.localeCompare(a.created_at))
    .filter(({ shop_id }) => {
      seen.set(shop_id, (seen.get(shop_id) ?? 0) + 1);
      return (seen.get(shop_id) ?? 0) <= 2;
    })
    .map((review) => brief(context, review));
}

/** Everything somebody wrote, answers included, newest first. */
function writtenBy(context: RequestContext, userId: number) {
  const { city, query } = context;
  const theirs = city.reviews
    .all()
    .filter((review) => review.user_id === userId && isListed(city, review, context))
    .sort((a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id);
  const { data, ...rest } = paged(theirs, query, 10);
  return { data: data.map((review) => reviewView(city, review, context)), ...rest };
}

function askedReview(context: RequestContext): Review {
  const review = context.city.reviews.get(context.params['id']);
  if (!review || !isListed(context.city, review, context)) throw refuse(404, 'Not found.');
  return review;
}

function brief({ city, locale }: RequestContext, review: Review) {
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
  'GET /shops/:id/detail-review-info': (context) => {
    const shop = asked(context);
    const { data, has_next_page } = page(context, shop);
    return {
      description: said(shop, 'description', context.locale),
      rate_info: reviewSummary(context.city, shop.id, context, yes(context.query['is_review_resent'])),
      shop_comments: data,
      has_next_page,
    };
  },

  'GET /shops/:id/name-review-info': (context) => {
    const shop = asked(context);
    const { data, total, has_next_page } = page(context, shop);
    const rate_info = reviewSummary(context.city, shop.id, context, yes(context.query['is_review_resent']));
    return { rate_info, shop_comments: data, review_total: total, has_next_page };
  },

  'GET /shops/:id/reviews': (context) => page(context, asked(context)),

  'GET /shops/:id/shop-comment-info': (context) =>
    reviewSummary(context.city, asked(context).id, context).shop_comment_info,

  'GET /products/:id/shop-comments': (context) => {
    const product = context.city.products.get(context.params['id']);
    if (!product) throw refuse(404, 'Not found.');
    const about = reviewsOf(context.city, product.shop_id, context).filter(
      (review) =>
        mayRead(context.city, review, { user: undefined }) &&
        review.verdicts.some(({ product_id }) => product_id === product.id),
    );
    const { data, ...rest } = paged(about, context.query, 10);
    return { data: data.map((review) => reviewView(context.city, review, context)), ...rest };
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

  'GET /my-reviews': (context) => writtenBy(context, signedIn(context).id),
  'GET /users/:id/reviews': (context) => {
    const person = context.city.people.get(context.params['id']);
    if (!person) throw refuse(404, 'Not found.');
    return writtenBy(context, person.id);
  },
  'GET /shop-comments-display/:id': (context) => reviewView(context.city, askedReview(context), context),
  'GET /shop-comments-simple-display/:id': (context) => reviewView(context.city, askedReview(context), context),

  'GET /recommend-shop-comments': (context) => paged(recommended(context), context.query),
});
