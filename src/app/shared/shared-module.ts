import { DecimalPipe } from '@angular/common';
import { TranslatePipe } from '@ngx-translate/core';

import { RequestPermissionModal } from '@/core/device/request-permission-modal';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ObjectToArrayPipe } from '@/core/format/object-to-array';
import { PaymentMethodToTextPipe } from '@/core/format/payment-method-to-text';
import { TelephonePipe } from '@/core/format/telephone';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';

import { AnimatedAddToCart } from './cart/animated-add-to-cart';
import { CartOpen } from './cart/cart-open';
import { ProductCartImageItem } from './cart/product-cart-image-item';
import { BreadcrumbDefault } from './lists/breadcrumb-default';
import { ContentHeader } from './lists/content-header';
import { Empty } from './lists/empty';
import { ListSkeleton } from './lists/list-skeleton';
import { RequireLogin } from './lists/require-login';
import { CollapsibleMessage } from './photos/collapsible-message';
import { AnimatedLike } from './popovers/animated-like';
import { CardDesign } from './popovers/card-design';
import { StarRating } from './popovers/star-rating';
import { LalamoveStatusColorPipe, LalamoveStatusMessagePipe } from './status/courier-status';
import { DefaultStatusColorPipe } from './status/default-status-color';
import { DeliveryOrderStatusTextPipe } from './status/delivery-order-status-text';
import { CodeGroupLabelPipe, OrderStatusIconPipe, OrderStatusLabelPipe, ServiceAreaNamePipe } from './status/labels';
import {
  FixedOrderStatusLabelPipe,
  OrderStatusColorPipe,
  OrderTypeColorPipe,
  OrderTypeLabelPipe,
} from './status/order-status';
import { BoldPrefixPipe } from './text/bold-prefix';
import { DateToDayPipe, IsoDatePipe } from './text/date-to-day';
import { SecondToMinuteTextPipe, TimeAvgTextPipe, TranslateEtcPipe } from './text/minutes';
import { ReplaceHtmlTagsPipe, ReplaceLineBreakPipe, ReplaceSpecialCharPipe } from './text/plain-text';
import { SafePipe } from './text/safe';
import { TimeAgoPipe } from './text/time-ago';
import { TranslateChatMessagePipe, TranslateMessagePipe } from './text/translate-message';

/**
 * What a page may need from here, in one word: `imports: [SharedModule]`. The compiler keeps what the
 * page's template uses and drops the rest. Overlays aren't in it: their openers load them.
 */
export const SharedModule = [
  AnimatedAddToCart,
  AnimatedLike,
  BreadcrumbDefault,
  CardDesign,
  CartOpen,
  CollapsibleMessage,
  ContentHeader,
  Empty,
  ListSkeleton,
  ProductCartImageItem,
  RequestPermissionModal,
  RequireLogin,
  StarRating,

  BoldPrefixPipe,
  CodeGroupLabelPipe,
  DateToDayPipe,
  DateToTimePipe,
  DecimalPipe,
  DefaultStatusColorPipe,
  DeliveryOrderStatusTextPipe,
  FixedOrderStatusLabelPipe,
  IsoDatePipe,
  LalamoveStatusColorPipe,
  LalamoveStatusMessagePipe,
  MycurrencyPipe,
  ObjectToArrayPipe,
  OrderStatusColorPipe,
  OrderStatusIconPipe,
  OrderStatusLabelPipe,
  OrderTypeColorPipe,
  OrderTypeLabelPipe,
  PaymentMethodToTextPipe,
  ReplaceHtmlTagsPipe,
  ReplaceLineBreakPipe,
  ReplaceSpecialCharPipe,
  SafePipe,
  SecondToMinuteTextPipe,
  ServiceAreaNamePipe,
  TelephonePipe,
  TimeAgoPipe,
  TimeAvgTextPipe,
  TimestampToDatePipe,
  TranslateChatMessagePipe,
  TranslateEtcPipe,
  TranslateMessagePipe,
  TranslatePipe,
] as const;
