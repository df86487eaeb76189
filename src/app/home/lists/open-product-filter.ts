import { PopoverController } from '@/core/overlays/popover-controller';
import { openPopover } from '@/shared/once/open-popover';

/** Answers the chosen price, "" for any, or undefined when nothing was chosen. */
export async function openProductFilter(
  popovers: PopoverController,
  event: Event,
  filterPrice: string,
): Promise<string | undefined> {
  const { ProductFilterPopover } = await import('./product-filter-popover');
  const { data } = await openPopover<unknown, { state: string; filterPrice: string }>(
    popovers,
    ProductFilterPopover,
    event,
    { filterPrice },
  );
  return data?.state === 'selected' ? data.filterPrice : undefined;
}
