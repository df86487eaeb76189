import type { City } from './city';
import type { Review } from './records';
import { findProduct, isManager, productRow } from './product-view';
import { ratingOf, type Asker } from './shop-view';
import { said, byMachine } from './words';

/**
 * Hidden reviews are read by nobody; those for the shop's owner alone, and those that wait for their release, only by
 * the people concerned. The same holds for their answers, which would tell what they say.
 */
export function mayRead(city: City, review: Review, { user }: Pick<Asker, 'user'>): boolean {
  const answered = city.reviews.get(review.parent_id);
  if (review.is_blind || (answered && !mayRead(city, answered, { user }))) return false;
  return (!review.is_owner && !review.is_pending) || isConcerned(city, review, { user });
}

function isConcerned(city: City, review: Review, { user }: Pick<Asker, 'user'>): boolean {
  const shop = city.shops.get(review.shop_id);
  return !!user && ([review.user_id, shop?.user_id, shop?.master_user_id].includes(user.id) || isManager(user));
}

/** What is left of a review for those who may not read it: that somebody wrote one. */
const withheld = { rating: 0, comment: '', trans_text: '', origin_comment: '', files: [], thumb_url: '' };

/** A review as lists show it; replies stand inside the review that they answer, and the other way round. */
export function reviewView(city: City, review: Review, asker: Asker, depth = 0): Record<string, unknown> {
  const shop = city.shops.get(review.shop_id);
  const isReadable = mayRead(city, review, asker);
  const translation =
    review.locale === asker.locale
      ? ''
      : (review.translations[asker.locale] ?? byMachine(review.comment, asker.locale));
  const parent = review.parent_id ? city.reviews.get(review.parent_id) : undefined;
  const replies = city.reviews.of(review.shop_id).filter((one) => one.parent_id === review.id);
  return {
    id: review.id,
    shop_id: review.shop_id,
    shop_name: shop && said(shop, 'name', asker.locale),
    shop_owner_id: shop?.user_id,
    shop_master_id: shop?.master_user_id,
    user_id: review.user_id,
    user_name: review.user_name,
    order_id: review.order_id,
    parent_id: review.parent_id ?? '',
    ancestors: depth === 0 && parent ? [reviewView(city, parent, asker, 1)] : [],
    descendants: depth === 0 && isReadable ? replies.map((reply) => reviewView(city, reply, asker, 1)) : [],
    rating: review.rating,
    comment: review.comment,
    trans_text: translation,
    origin_comment: review.comment,
    files: review.files,
    thumb_url: review.files[0]?.url ?? '',
    ...(!isReadable && withheld),
    order_items: (isReadable ? review.verdicts : []).flatMap(({ product_id }) => {
      const found = findProduct(city, product_id);
      return found ? [{ product_id, product: productRow(found.product, found.shop, asker) }] : [];
    }),
    created_at: review.created_at,
    is_owner: review.is_owner,
    is_blind: review.is_blind,
    is_pin: review.is_pin,
    is_pending: review.is_pending,
    is_edit: isReadable && !!asker.user && asker.user.id === review.user_id,
  };
}

/** Whether a list shows this review, if only as a line that there is one. */
export const isListed = (city: City, review: Review, asker: Asker): boolean =>
  !review.is_pending || isConcerned(city, review, asker);

const orders: Record<string, (a: Review, b: Review) => number> = {
  resent: (a, b) => b.created_at.localeCompare(a.created_at) || b.id - a.id,
  recommend: (a, b) => b.files.length - a.files.length || b.rating - a.rating || orders.resent(a, b),
  rate_high: (a, b) => b.rating - a.rating || orders.resent(a, b),
  rate_low: (a, b) => a.rating - b.rating || orders.resent(a, b),
};

const labels = { resent: '최신순', recommend: '추천순', rate_high: '별점 높은 순', rate_low: '별점 낮은 순' };

/**
 * A shop's reviews (not the replies), in the asked order. Those that the user may not read come last, except by date.
 */
export function reviewsOf(city: City, shopId: number, asker: Asker, order = '', onlyPhoto = false): Review[] {
  const name = Object.hasOwn(orders, order) ? order : 'resent';
  const listed = city.reviews.of(shopId).filter((review) => !review.parent_id && isListed(city, review, asker));
  const readable = listed.filter((review) => mayRead(city, review, asker));
  if (onlyPhoto) return readable.filter(({ files }) => files.length).sort(orders[name]);
  if (name === 'resent') return listed.sort(orders[name]);
  return [...readable.sort(orders[name]), ...listed.filter((review) => !readable.includes(review))];
}

export function reviewSummary(city: City, shopId: number, asker: Asker, newestFirst = true) {
  const shop = city.shops.get(shopId);
  const first = newestFirst ? 'resent' : 'recommend';
  const pin = city.reviews.of(shopId).find((review) => review.is_pin && mayRead(city, review, asker));
  return {
    shop_comment_pin: pin ? reviewView(city, pin, asker) : null,
    shop_comment_info: {
      shop_name: shop && said(shop, 'name', asker.locale),
      ...ratingOf(city, shopId),
      shop_comment_sort_options: Object.entries(labels).map(([value, label]) => ({
        value,
        label,
        byDefault: value === first,
      })),
    },
  };
}
