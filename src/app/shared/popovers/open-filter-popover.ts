import { PopoverController } from '@/core/overlays/popover-controller';
import { openPopover } from '@/shared/once/open-popover';

import type { FilterGroup, FilterPopover, FilterResult } from './filter-popover';

/** Answers the groups with what was chosen, or undefined when it was closed some other way. */
export async function openFilterPopover(
  popovers: PopoverController,
  event: Event,
  filterGroups: FilterGroup[],
): Promise<FilterGroup[] | undefined> {
  const popover = await import('./filter-popover');
  const { data } = await openPopover<FilterPopover, FilterResult>(
    popovers,
    popover.FilterPopover,
    event,
    { filterGroups },
    { mode: 'ios' },
  );
  return data?.state === 'filtered' ? data.filterGroups : undefined;
}
