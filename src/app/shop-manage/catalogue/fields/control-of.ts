import { FormControl, ValidatorFn } from '@angular/forms';

const known = new WeakMap<object, Map<PropertyKey, FormControl>>();

/**
 * A control for one field of a record that is edited in place: what is typed stands in the record itself,
 * and what isn't touched stays as it is. The same record always gets the same control.
 *
 *   <app-text-field [control]="controlOf(option, 'name', [required])" label="옵션명" />
 */
export function controlOf<T extends object, K extends keyof T>(
  record: T,
  name: K,
  rules: ValidatorFn[] = [],
  read: (typed: unknown) => unknown = (typed) => typed,
): FormControl {
  const controls = known.get(record) ?? new Map<PropertyKey, FormControl>();
  known.set(record, controls);
  const control = controls.get(name) ?? new FormControl(record[name] ?? null, rules);
  if (!controls.has(name)) control.valueChanges.subscribe((typed) => (record[name] = read(typed) as T[K]));
  controls.set(name, control);
  return control;
}
