import { askedMoment, daysFrom } from '../city/dates';
import type { Product, Shop } from '../city/records';
import { easy, said } from '../city/words';
import type { PlacedOrder } from './tables';
import { eventsOf } from './app-events';
import { chartBegins, chartData } from './charts';
import { routes, type RequestContext } from './context';
import { day, perHour, perWeekday, soldIn, viewsOf } from './figures';
import { dashboardShops } from './own-shops';
import { paged } from './resource';
import { suggestions } from './review-editing';
import { shopsRun } from './rights';

/** The day that the figures are about; today unless another one was picked. */
const asked = ({ query, now }: RequestContext): Date => askedMoment(query['filter_date']) ?? now;

/** The days up to this one. */
const lately = (to: Date, days = 30) => ({ from: day(daysFrom(to, 1 - days)), to: day(to) });

/** What customers did in one shop, and what they ordered there. */
function figuresOf(context: RequestContext, shop: Shop) {
  const { tables, locale, now } = context;
  const about = asked(context);
  const at = { about, now, locale };
  const named = { id: shop.id, name: said(shop, 'name', locale) };
  const from = chartBegins(about);
  const sold = soldIn(tables, [shop.id], { from });
  const events = eventsOf(tables, (id) => id === shop.id).filter(({ created_at }) => created_at >= from);
  const span = lately(about);
  const isLate = (at: string) => at >= span.from && at < `${span.to}~`;
  const late = events.filter(({ created_at }) => isLate(created_at));
  const count = (wanted: string) => late.filter(({ category }) => category === wanted).length;
  const likes = tables.likes.of(shop.id).filter(({ updated_at }) => isLate(updated_at));
  const ofShop = likes.filter(({ product_id }) => product_id === null).length;
  // Amounts in đồng are sent in thousands.
  const unit = shop.currency === 'VND' ? 1000 : 1;
  return {
    view: { ...named, chart_data: chartData(viewsOf(tables, shop.id), at, (hour) => hour.count) },
    transaction: { ...named, chart_data: chartData(events, at) },
    sale: {
      ...named,
      currency: shop.currency,
      chart_data_sum: chartData(sold, at, ({ grand_total }) => grand_total / unit),
      chart_data_cnt: chartData(sold, at),
    },
    category: {
      ...named,
      delivery_sum: count('delivery_purchase'),
      question_sum: count('question_purchase'),
      call_sum: count('call_purchase'),
      grab_sum: count('grab_purchase'),
    },
    like: { ...named, shop_like_sum: ofShop, shop_product_like_sum: likes.length - ofShop },
  };
}

/** How often each dish was ordered, and how many of it, the most wanted first. */
function ranking({ city }: RequestContext, orders: PlacedOrder[]) {
  const counts = new Map<number, { qty_count: number; qty_sum: number }>();
  for (const { product_id, qty } of orders.flatMap(({ items }) => items)) {
    const { qty_count, qty_sum } = counts.get(product_id) ?? { qty_count: 0, qty_sum: 0 };
    counts.set(product_id, { qty_count: qty_count + 1, qty_sum: qty_sum + qty });
  }
  return [...counts]
    .flatMap(([id, sums]) => {
      const product = city.products.get(id);
      return product ? [{ product, ...sums }] : [];
    })
    .sort((a, b) => b.qty_sum - a.qty_sum || b.qty_count - a.qty_count);
}

type Ranked = ReturnType<typeof ranking>[number];

const dish = ({ city, locale }: RequestContext, { id, shop_id, ...product }: Product) => {
  const shop = city.shops.get(shop_id);
  return { id, name: said(product, 'name', locale), shop: shop ? { name: said(shop, 'name', locale) } : null };
};

const shown = (context: RequestContext, { product, ...sums }: Ranked) => ({ ...sums, product: dish(context, product) });

/** What customers asked these shops to do better, most frequent first. */
function feedback({ city, locale }: RequestContext, shops: Shop[], from: string, to: string) {
  const wishes = shops
    .flatMap(({ id }) => city.reviews.of(id))
    .filter(({ created_at }) => created_at >= from && created_at < `${to}~`)
    .flatMap(({ selected_options }) => selected_options);
  return suggestions
    .map((words, option) => ({ title: words[locale], count: wishes.filter((wish) => wish === option).length }))
    .filter(({ count }) => count)
    .sort((a, b) => b.count - a.count);
}

const periods: Record<string, number> = { day: 1, week: 7, month: 30 };

/** How the shops of an owner do; see `figures.ts` for where the numbers come from. */
export const shopStatistics = routes({
  'GET /shop-statistics/index': (context) => {
    const shops = dashboardShops(context);
    const figures = shops.map((shop) => figuresOf(context, shop));
    const span = lately(asked(context));
    const [start, end] = [span.from, span.to];
    const sold = soldIn(
      context.tables,
      shops.map(({ id }) => id),
      span,
    );
    return {
      shop_view: figures.map(({ view }) => view),
      shop_transaction: figures.map(({ transaction }) => transaction),
      shop_sale: figures.map(({ sale }) => sale),
      shop_category_transaction: figures.map(({ category }) => category),
      shop_like: figures.map(({ like }) => like),
      feedback: { start, end, data: feedback(context, shops, start, end) },
      sales_item: {
        start,
        end,
        data: ranking(context, sold)
          .slice(0, 10)
          .map((row) => shown(context, row)),
      },
    };
  },

  'GET /shop-statistics/order-items': (context) => {
    const { filter_period = '', search_text = '' } = context.query;
    const days = periods[filter_period];
    const sold = soldIn(
      context.tables,
      shopsRun(context).map(({ id }) => id),
      days ? lately(context.now, days) : {},
    );
    const { data, ...page } = paged(
      ranking(context, sold).filter(({ product }) =>
        easy(`${product.name} ${said(product, 'name', context.locale)}`).includes(easy(search_text)),
      ),
      context.query,
    );
    return { ...page, data: data.map((row) => shown(context, row)) };
  },

  'GET /shop-statistics/period-event': (context) => {
    const about = asked(context);
    const ids = dashboardShops(context).map(({ id }) => id);
    const sold = (from: number, to = from) =>
      soldIn(context.tables, ids, { from: day(daysFrom(about, from)), to: day(daysFrom(about, to)) });
    const monday = -((new Date(`${day(about)}T00:00:00Z`).getUTCDay() + 6) % 7);
    return {
      today_hour: perHour(sold(0)),
      yesterday_hour: perHour(sold(-1)),
      week_day: perWeekday(sold(monday, monday + 6)),
      sub_week_day: perWeekday(sold(monday - 7, monday - 1)),
    };
  },
});
