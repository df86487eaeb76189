import { FormControl, FormGroup } from '@angular/forms';

type Texts = Record<string, string>;

/** What forms held when their records were loaded. */
const loaded = new WeakMap<FormGroup, Texts>();

// Which language panels are open is nobody's change.
const withoutPanels = (key: string, value: unknown) => (key === 'is_open' ? undefined : value);

/** A typed "7" is the 7 that was there, and an emptied field is none. */
const textOf = (value: unknown): string =>
  typeof value === 'object' && value !== null
    ? JSON.stringify(value, withoutPanels)
    : String((value as string | number | boolean | null | undefined) ?? '');

const textsOf = (form: FormGroup): Texts =>
  Object.fromEntries(Object.entries(form.getRawValue() as object).map(([name, value]) => [name, textOf(value)]));

/** Notes that the form holds its record as it is stored. */
export function asStored<F extends FormGroup>(form: F): F {
  loaded.set(form, textsOf(form));
  return form;
}

/** For a record whose page has no form for all of it: as it was loaded, and as it has become. */
export function recordForm(stored: object, edited: object = stored): FormGroup {
  const formOf = (record: object) =>
    new FormGroup(Object.fromEntries(Object.entries(record).map(([name, value]) => [name, new FormControl(value)])));
  const form = formOf(edited);
  loaded.set(form, textsOf(formOf(stored)));
  return form;
}

/** Where somebody else has been since, as a form of the record's present state tells. */
function changed(form: FormGroup, fresh: FormGroup) {
  const [now, theirs] = [textsOf(form), textsOf(fresh)];
  const before = loaded.get(form) ?? theirs;
  const names = Object.keys(theirs).filter((name) => theirs[name] !== before[name] && theirs[name] !== now[name]);
  return { both: names.filter((name) => now[name] !== before[name]), names };
}

/** The names of the fields that were changed here and by somebody else. */
export const changedByBoth = (form: FormGroup, fresh: FormGroup): string[] => changed(form, fresh).both;

/** Takes over what only others changed. The record can then be sent whole without undoing it. */
export function takeOver(form: FormGroup, fresh: FormGroup): void {
  const { names, both } = changed(form, fresh);
  for (const name of names.filter((one) => !both.includes(one))) {
    const [control, theirs] = [form.controls[name], fresh.controls[name]];
    if (control instanceof FormControl) control.setValue(theirs.value);
    else form.setControl(name, theirs);
  }
  loaded.set(form, textsOf(fresh));
}
