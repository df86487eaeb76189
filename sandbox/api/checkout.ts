import type { Locale } from '../../src/app/core/records/common';
import type { OrderType } from '../../src/app/core/records/order';
import { money } from '../city/money';
import { word } from '../city/save';
import { openVouchers, salesNow, shopPage } from '../city/shop-view';
import { said } from '../city/words';
import { checked, isSound, shown } from './cart-lines';
import { refuse, routes, signedIn } from './context';
import { giftNames, typeLabel } from './order-record';
import {
  destination,
  fits,
  gifts,
  held,
  isReached,
  partnerOf,
  pointOptions,
  standingAt,
  terms,
  typeOf,
} from './order-terms';
import { bookable } from './place-order';
import { isBlocked } from './shop-customers';
import { say } from './texts';
import { bill, totals } from './totals';

const colors: Record<OrderType, string> = { delivery: 'primary', packing: 'cyan', reservation: 'blue' };

/** What can be ordered how, on the buttons of the cart. */
const buttons = (locale: Locale) => ({
  delivery_btn_label: say('buttonDelivery', locale),
  delivery_btn_color: colors.delivery,
  packing_btn_label: say('buttonPacking', locale),
  packing_btn_color: colors.packing,
  reservation_btn_label: say('buttonReservation', locale),
  reservation_btn_color: colors.reservation,
});

const languages = (codes: string, locale: Locale): string => {
  const names = new Intl.DisplayNames(locale, { type: 'language' });
  return codes
    .split(',')
    .filter((code) => /^[a-z]{2}$/.test(code))
    .map((code) => names.of(code))
    .join(', ');
};

const banks = ['Vietcombank', 'BIDV', 'Techcombank', 'MB Bank', 'ACB'];

export const checkout = routes({
  'POST /orders/check-cart': (context) => {
    const { shop, lines } = checked(context, context.body);
    const page = shopPage(context.city, shop, context);
    const { service_product_name: gift } = giftNames(context, gifts(shop, Infinity));
    return {
      cart: { shop_id: shop.id, items: shown(lines), ...totals(lines.filter(isSound)) },
      shop: {
        ...page,
        ...buttons(context.locale),
        is_service_product: shop.is_service_product,
        service_product_id: shop.service_product_id,
        service_product_limit: shop.service_product_limit,
        service_product: gift ? { id: shop.service_product_id, name: gift } : null,
        free_delivery_text: page.limit_free_price
          ? say('freeFrom', context.locale, money(page.limit_free_price, shop.currency))
          : '',
      },
      promotions: page.promotions,
      shop_coupons: openVouchers(context.city, shop, context.now),
      is_block: isBlocked(context, shop),
      is_third_part_delivery: shop.delivery_type === 'lalamove' && shop.is_delivery,
    };
  },

  /** When the shop can be booked. */
  'GET /shop-booking-hours/shops/:id/booking-info': (context) => {
    const shop = context.city.shops.get(context.params['id']);
    if (!shop) throw refuse(404, 'Not found.');
    return { hours_by_date: bookable(shop, context.now, typeOf(context.query['type'])) };
  },

  'POST /orders/checkout-info': (context) => {
    const user = signedIn(context);
    const type = typeOf(context.body['type']);
    const { shop, lines } = checked(context, context.body['cart']);
    const ship = destination(context, shop, context.body['order_ship']);
    const there = standingAt(context, ship);
    const { payment_point: _, ...sums } = bill(lines.filter(isSound), terms(there, shop, type, shop.can_pickup));
    const sales = salesNow(shop, context.now);
    const row = shopPage(context.city, shop, there);
    const payments = shop.payment_methods.split(',');
    const asked = word(context.body['payment_method']);
    const cards = context.tables.cards.of(user.id);
    const isWaived = type !== 'packing' && !sums.ship_price && row.pre_delivery_price > 0;
    const { service_product_name, review_service_product_name } = giftNames(context, gifts(shop, sums.sub_total));
    return {
      order: {
        ...sums,
        type,
        status: 1,
        shop_id: shop.id,
        currency: shop.currency,
        discount: shop.is_discount ? shop.discount : 0,
        payment_method: payments.includes(asked) ? asked : payments[0],
        meet_cash_method: shop.currency,
        items: shown(lines),
        service_product_name,
        shop_delivery_type: partnerOf(shop, type),
        limit_free_price: row.limit_free_price,
        is_door_to_door: row.is_door_to_door,
        ship: { ...ship, buyer_id: user.id },
      },
      shop_info: {
        shop_name: row.name,
        timezone: shop.timezone,
        is_partner: row.shop_class !== 'normal',
        is_delay: false,
        disabled_other_discount: false,
        can_pickup: shop.can_pickup,
        is_require_location: shop.is_require_location,
        location_label: '픽업',
        limit_price: row.limit_price,
        limit_free_price: row.limit_free_price,
        is_order: {
          delivery: sales.is_order,
          packing: sales.is_packing_order,
          reservation: sales.is_reservation_order,
        }[type],
        on_pre_order: sales.on_pre_order,
        message: say('confirm', context.locale),
        default_reservation_date: sales.default_reservation_date,
        disabled_reservation_date: false,
        support_lang: languages(shop.lang, context.locale),
        payment_options: payments,
        meet_cash_method_options: [{ value: shop.currency, label: shop.currency }],
        bank_account: shop.bank_account,
        korea_bank_account: shop.korea_bank_account,
        gcash_account: shop.gcash_account,
        review_service_product_name,
        is_point: shop.is_point,
        point_options: pointOptions(context, shop, sums.sub_total - sums.discount_amount),
        delivery_title: row.delivery_title,
        delivery_type_label: isWaived ? `<del>${row.delivery_type_label}</del>` : row.delivery_type_label,
        btn_color: colors[type],
        btn_label: { delivery: '배달주문하기', packing: '포장주문하기', reservation: '예약주문하기' }[type],
      },
      user_info: {
        user_coupons: held(context, shop).map(({ issued, voucher }) => ({
          id: issued.id,
          name: said(voucher, 'name', context.locale),
          price: voucher.price,
          currency: voucher.currency,
          limit_price: voucher.limit_price,
          disabled: !fits(voucher, shop, sums.sub_total),
        })),
      },
      is_order_available: type !== 'delivery' || isReached(shop, there),
      order_label: typeLabel(type),
      payment_info: {
        provider: 'one_pay',
        order_one_pay_transaction: {
          user_payment_id: cards[0]?.id ?? '',
          card_list: cards.length ? '' : 'INTERNATIONAL',
          is_save_payment: false,
          domain: '',
        },
        user_payments: cards,
        one_pay_banks: banks.map((bank_name) => ({ bank_code: bank_name.toUpperCase().replace(' ', ''), bank_name })),
      },
    };
  },
});
