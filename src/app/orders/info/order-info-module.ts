import { EcountOrderItems } from '@/orders/info/ecount-order-items';
import { ItemsInfoItem } from '@/orders/info/items-info-item';
import { OrderInvoiceItem } from '@/orders/info/order-invoice-item';
import { OrderStatusInfo } from '@/orders/info/order-status-info';
import { PaymentInfoItem } from '@/orders/info/payment-info-item';
import { ShipInfoItem } from '@/orders/info/ship-info-item';
import { ShopInfoItem } from '@/orders/info/shop-info-item';

/** The cards that an order's details are made of. */
export const OrderInfoModule = [
  EcountOrderItems,
  ItemsInfoItem,
  OrderInvoiceItem,
  OrderStatusInfo,
  PaymentInfoItem,
  ShipInfoItem,
  ShopInfoItem,
] as const;
