import { Id } from '@/core/records/common';

/** One entry of a select. `label` is a translation key, `text` the words as they are, a dish's name for example. */
export interface Choice {
  value: Id;
  label?: string;
  text?: string;
  disabled?: boolean;
}
