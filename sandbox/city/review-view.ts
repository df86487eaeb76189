import type { City } from './city';
import type { Review } from './records';
import { findProduct, isManager, productRow } from './product-view';
import { ratingOf, type Asker } from './shop-view';
import { said } from './words';

/** A review as lists show it; replies stand inside the review that they answer, and the other way round. */
export function reviewView(city: City, review: Review, asker: Asker, depth = 0): Record<string, unknown> {
  const shop = city.shops.get(review.shop_id);
  const translation = review.locale === asker.locale ? '' : (review.translations[asker.locale] ?? '');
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
    descendants: depth === 0 ? replies.map((reply) => reviewView(city, reply, asker, 1)) : [],
    rating: review.rating,
    comment: review.comment,
    trans_text: translation,
    origin_comment: review.comment,
    files: review.files,
    thumb_url: review.files[0]?.url ?? '',
    order_items: review.verdicts.flatMap(({ product_id }) => {
      const found = findProduct(city, product_id);
      return found ? [{ product_id, product: productRow(found.product, found.shop, asker) }] : [];
    }),
    created_at: review.created_at,
    is_owner: review.is_owner,
    is_blind: review.is_blind,
    is_pin: review.is_pin,
    is_pending: review.is_pending,
    is_edit: !!asker.user && asker.user.id === review.user_id,
  };
}

/** Whether this person may read it: some are written for the shop's owner alone, some wait for their release. */
function isVisible(city: City, review: Review, { user }: Asker): boolean {
  if (!review.is_owner && !review.is_pending) return true;
  const owner = city.shops.get(review.shop_id)?.user_id;
  return !!user && (user.id === review.user_id || user.id === owner || isManager(user));
}

const orders: Record<string, (a: Review, b: Review) => number> = {
  resent: (a, b) => b.created_at.localeCompare(a.created_at),
  recommend: (a, b) => b.files.length - a.files.length || b.rating - a.rating || orders.resent(a, b),
  rate_high: (a, b) => b.rating - a.rating || orders.resent(a, b),
  rate_low: (a, b) => a.rating - b.rating || orders.resent(a, b),
};

const labels = { resent: '최신순', recommend: '추천순', rate_high: '별점 높은 순', rate_low: '별점 낮은 순' };

/** A shop's reviews (not the replies), in the asked order. */
export function reviewsOf(city: City, shopId: number, asker: Asker, order = '', onlyPhoto = false): Review[] {
  return city.reviews
    .of(shopId)
    .filter((review) => !review.parent_id && (!onlyPhoto || review.files.length) && isVisible(city, review, asker))
    .sort(Object.hasOwn(orders, order) ? orders[order] : orders.resent);
}

export function reviewSummary(city: City, shopId: number, asker: Asker, newestFirst = true) {
  const shop = city.shops.get(shopId);
  const first = newestFirst ? 'resent' : 'recommend';
  const pin = city.reviews.of(shopId).find((review) => review.is_pin && !review.is_blind);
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
