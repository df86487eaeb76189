import type { RecordFile } from '../../src/app/core/records/common';
import { stamp } from '../city/dates';
import { findProduct } from '../city/product-view';
import type { ProductVerdict, Review, Shop } from '../city/records';
import { mayRead, reviewView } from '../city/review-view';
import { list, savedFiles, word } from '../city/save';
import { lines, said, text } from '../city/words';
import type { PlacedOrder } from './tables';
import { invalid, refuse, routes, signedIn, type RequestContext } from './context';
import { booked } from './ledger';
import { runsShop } from './rights';

/** What customers can ask a shop to do better; reviews keep the places in this list. */
export const suggestions = lines(`
  양을 늘려주세요 | Larger portions | Cho phần nhiều hơn | 量を増やしてほしい | 份量再多一些 | อยากให้เพิ่มปริมาณ
  더 따뜻하게 보내주세요 | Send it hotter | Giao món còn nóng hơn | もっと温かいまま届けてほしい | 希望送到时更热 | อยากให้ร้อนกว่านี้
  포장을 더 튼튼하게 해주세요 | Pack it better | Đóng gói chắc hơn | 包装をもっと丁寧に | 包装再结实一些 | แพ็กให้แน่นหนากว่านี้
  더 빨리 준비해주세요 | Prepare it faster | Chuẩn bị nhanh hơn | もっと早く用意してほしい | 准备得再快一些 | เตรียมให้เร็วกว่านี้
`).map(text);

const reviewDays = 3 * 86_400_000;
const already = '이미 사장님 댓글이 작성되었습니다';

/** What a text is about: an order, a review that it answers, or only a shop. */
interface Occasion {
  shop: Shop;
  order?: PlacedOrder | undefined;
  answered?: Review | undefined;
}

function occasion(context: RequestContext, shopId: unknown, orderId: unknown, parentId: unknown): Occasion {
  const user = signedIn(context);
  const shop = context.city.shops.get(word(shopId));
  if (!shop) throw refuse(404, 'Not found.');
  if (word(parentId)) {
    const answered = context.city.reviews.get(word(parentId));
    if (answered?.shop_id !== shop.id || answered.parent_id) throw refuse(422, invalid);
    if (!runsShop(shop, user)) throw refuse(403, 'This action is unauthorized.');
    return { shop, answered };
  }
  if (!word(orderId)) return { shop };
  const order = context.tables.orders.get(word(orderId));
  if (order?.user_id !== user.id || order.shop_id !== shop.id) throw refuse(403, 'This action is unauthorized.');
  if (order.status !== 6) throw refuse(422, '주문 후 리뷰작성이 가능합니다');
  if (context.now.getTime() - order.timestamp >= reviewDays && !order.saved_point) {
    throw refuse(422, '주문 종료 후 3일 이내에 작성하셔야 합니다');
  }
  return { shop, order };
}

/** The text that was sent before about the same order or review: it comes again when our answer was lost. */
function known({ city, user }: RequestContext, { shop, order, answered }: Occasion): Review | undefined {
  const all = city.reviews.of(shop.id);
  if (answered) return all.find(({ parent_id }) => parent_id === answered.id);
  return all.find((one) => one.user_id === user?.id && !one.parent_id && one.order_id === (order?.id ?? ''));
}

function verdictsOf(body: unknown, dishes: number[], old: ProductVerdict[] = []): ProductVerdict[] {
  const said = list(body);
  return dishes.map((product_id) => {
    const verdict = said.find((one) => Number(one['product_id']) === product_id);
    const up = verdict?.['selected_up'] ? true : verdict?.['selected_down'] ? false : null;
    const comment = word(verdict?.['comment']).slice(0, 5100);
    const before = old.find((one) => one.product_id === product_id);
    return { ...(before?.comment === comment && before), product_id, up, comment };
  });
}

const dishesOf = (order: PlacedOrder | undefined) => [...new Set(order?.items.map(({ product_id }) => product_id))];

/** A link in a review may lead anywhere: somebody looks at it first. */
const isDoubtful = (comment: string) => /https?:\/\/|www\./i.test(comment);

const isPicture = ({ url }: RecordFile) => /^(https?:\/\/|\/(?!\/))/.test(url ?? '');

function written(context: RequestContext, dishes: number[], old?: Review) {
  const { body, city, locale } = context;
  const comment = word(body['comment']);
  const rating = Number(body['rating']);
  if (!comment || !Number.isInteger(rating) || rating < 1 || rating > 5) throw refuse(422, invalid);
  return {
    comment,
    rating,
    ...(comment !== old?.comment && { locale, translations: {} }),
    files: savedFiles(list(body['files']), city.nextId).filter(isPicture),
    verdicts: verdictsOf(body['product_comments'], dishes, old?.verdicts),
    selected_options: list(body['selected_options']).flatMap(({ checked, option }) =>
      checked ? [Number(option)] : [],
    ),
    is_owner: body['is_owner'] === true,
    is_pending: isDoubtful(comment),
  };
}

/** The review in the path, for its author alone. One that was hidden can't be changed any more. */
function theirs(context: RequestContext): Review {
  const user = signedIn(context);
  const review = context.city.reviews.get(context.params['id']);
  if (!review) throw refuse(404, 'Not found.');
  if (review.user_id !== user.id || review.is_blind) throw refuse(403, 'This action is unauthorized.');
  return review;
}

/** The editor's fields: a verdict for each dish, and the suggestions. */
function form(context: RequestContext, { verdicts, selected_options }: Pick<Review, 'verdicts' | 'selected_options'>) {
  return {
    product_comments: verdicts.map(({ product_id, up, comment }) => ({
      product_id,
      product_name: said(
        findProduct(context.city, product_id)?.product ?? { name: '', translations: [] },
        'name',
        context.locale,
      ),
      selected_up: up === true,
      selected_down: up === false,
      comment,
    })),
    selected_options: suggestions.map((words, option) => ({
      option,
      title: words[context.locale],
      checked: selected_options.includes(option),
    })),
  };
}

export const reviewEditing = routes({
  'GET /shops/:id/shop-comments/:comment/edit': (context) => {
    const { params, query } = context;
    if (params['comment'] === 'new') {
      const { order, answered } = occasion(context, params['id'], query['order_id'], query['parent_id']);
      const verdicts = answered ? [] : verdictsOf([], dishesOf(order));
      const { product_comments, selected_options } = form(context, { verdicts, selected_options: [] });
      return {
        shop_id: params['id'],
        order_id: query['order_id'] ?? '',
        parent_id: query['parent_id'] ?? '',
        files: [],
        product_comments,
        selected_options: answered ? [] : selected_options,
      };
    }
    const review = theirs({ ...context, params: { id: params['comment'] } });
    const { product_comments, selected_options } = form(context, review);
    return {
      ...reviewView(context.city, review, context),
      comment: review.comment,
      product_comments,
      selected_options: review.parent_id ? [] : selected_options,
    };
  },

  'POST /shop-comments': (context) => {
    const { body, city, now } = context;
    const user = signedIn(context);
    const about = occasion(context, body['shop_id'], body['order_id'], body['parent_id']);
    const { shop, order, answered } = about;
    const old = known(context, about);
    if (old && old.user_id !== user.id) throw refuse(422, already);
    const fields = written(context, dishesOf(order), old);
    const review = old
      ? city.reviews.change(old, fields)
      : city.reviews.add({
          locale: context.locale,
          translations: {},
          ...fields,
          shop_id: shop.id,
          user_id: user.id,
          user_name: user.name,
          order_id: answered?.order_id ?? order?.id ?? '',
          parent_id: answered?.id ?? null,
          is_blind: false,
          is_pin: false,
          created_at: stamp(now),
        });
    if (order) booked.reviewed(context, order);
    return reviewView(city, review, context);
  },

  'PUT /shop-comments/:id': (context) => {
    const review = theirs(context);
    const dishes = review.verdicts.map(({ product_id }) => product_id);
    return reviewView(context.city, context.city.reviews.change(review, written(context, dishes, review)), context);
  },

  /** A shop has one pinned review at most. */
  'PUT /shop-comments/:id/pin': (context) => {
    const user = signedIn(context);
    const review = context.city.reviews.get(context.params['id']);
    if (!review) throw refuse(404, 'Not found.');
    if (!runsShop(context.city.shops.get(review.shop_id), user)) throw refuse(403, 'This action is unauthorized.');
    if (review.parent_id || !mayRead(context.city, review, context)) throw refuse(422, invalid);
    const is_pin = !review.is_pin;
    for (const one of context.city.reviews.of(review.shop_id)) one.is_pin = is_pin && one === review;
    return {};
  },
});
