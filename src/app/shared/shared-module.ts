import { DecimalPipe } from '@angular/common';
import { TranslatePipe } from '@ngx-translate/core';

import { RequestPermissionModal } from '@/core/device/request-permission-modal';
import { DateToTimePipe } from '@/core/format/date-to-time';
import { MycurrencyPipe } from '@/core/format/mycurrency';
import { ObjectToArrayPipe } from '@/core/format/object-to-array';
import { PaymentMethodToTextPipe } from '@/core/format/payment-method-to-text';
import { TelephonePipe } from '@/core/format/telephone';
import { TimestampToDatePipe } from '@/core/format/timestamp-to-date';
import { AnimatedAddToCart } from '@/shared/cart/animated-add-to-cart';
import { CartOpen } from '@/shared/cart/cart-open';
import { ProductCartImageItem } from '@/shared/cart/product-cart-image-item';
import { Empty } from '@/shared/lists/empty';
import { ListSkeleton } from '@/shared/lists/list-skeleton';
import { BreadcrumbDefault } from '@/shared/page/breadcrumb-default';
import { ContentHeader } from '@/shared/page/content-header';
import { RequireLogin } from '@/shared/page/require-login';
import { CollapsibleMessage } from '@/shared/photos/collapsible-message';
import { AnimatedLike } from '@/shared/popovers/animated-like';
import { CardDesign } from '@/shared/popovers/card-design';
import { StarRating } from '@/shared/popovers/star-rating';
import { LalamoveStatusColorPipe, LalamoveStatusMessagePipe } from '@/shared/status/courier-status';
import { DefaultStatusColorPipe } from '@/shared/status/default-status-color';
import { DeliveryOrderStatusTextPipe } from '@/shared/status/delivery-order-status-text';
import {
  CodeGroupLabelPipe,
  OrderStatusIconPipe,
  OrderStatusLabelPipe,
  ServiceAreaNamePipe,
} from '@/shared/status/labels';
import {
  FixedOrderStatusLabelPipe,
  OrderStatusColorPipe,
  OrderTypeColorPipe,
  OrderTypeLabelPipe,
} from '@/shared/status/order-status';
import { BoldPrefixPipe } from '@/shared/text/bold-prefix';
import { DateToDayPipe, IsoDatePipe } from '@/shared/text/date-to-day';
import { SecondToMinuteTextPipe, TimeAvgTextPipe, TranslateEtcPipe } from '@/shared/text/minutes';
import { ReplaceHtmlTagsPipe, ReplaceLineBreakPipe, ReplaceSpecialCharPipe } from '@/shared/text/plain-text';
import { SafePipe } from '@/shared/text/safe';
import { TimeAgoPipe } from '@/shared/text/time-ago';
import { TranslateChatMessagePipe, TranslateMessagePipe } from '@/shared/text/translate-message';

/**
 * What a page may need from here, in one word: `imports: [SharedModule]`. The compiler keeps what the
 * page's template uses and drops the rest. Overlays aren't in it: their openers load them.
 *
 * The compiler writes these imports into the pages, so they are whole addresses, not relative ones.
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
