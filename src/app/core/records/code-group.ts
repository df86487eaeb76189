/** One choice of a list that the backend owns; `label` is a translation key. */
export interface CodeGroupOption {
  value: string | number;
  label: string;
  icon?: string;
}
