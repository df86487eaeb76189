import { PopoverController } from '@/core/overlays/popover-controller';

import { InputsOf } from '../once/open-modal';
import { openPopover } from '../once/open-popover';
import type { SocialSharingPopover } from './social-sharing-popover';

export async function openSocialSharing(
  popovers: PopoverController,
  event: Event,
  input: InputsOf<SocialSharingPopover>,
): Promise<void> {
  const { SocialSharingPopover } = await import('./social-sharing-popover');
  await openPopover(popovers, SocialSharingPopover, event, input);
}
