import { PopoverController } from '@/core/overlays/popover-controller';
import { OrderInvoice, OrderItem } from '@/core/records/order';
import { openPopover } from '@/shared/once/open-popover';

const options = { cssClass: 'order-popover' };

export async function openOrderItem(popovers: PopoverController, event: Event, item: OrderItem): Promise<void> {
  const { OrderItemPopover } = await import('./order-item-popover');
  await openPopover(popovers, OrderItemPopover, event, { item }, options);
}

export async function openOrderInvoice(
  popovers: PopoverController,
  event: Event,
  payment: { paymentMethod: string; bankAccount?: string; orderInvoice?: OrderInvoice | null },
): Promise<void> {
  const { OrderInvoicePopover } = await import('./order-invoice-popover');
  await openPopover(popovers, OrderInvoicePopover, event, payment, options);
}
