import { Signal, WritableSignal, computed, signal } from '@angular/core';

import { Id } from '@/core/records/common';
import { AgencyArea, ShopArea } from '@/core/records/shop-area';
import { MapArea } from '@/platform/map-view';
import { Form } from '@/shared/forms/form';
import { inputMinute } from '@/shared/forms/form-fields';
import { changes } from '@/shared/once/merge';

import { numberOf } from '../fields/number-of';
import { utcOf } from '../fields/utc-of';

export type AreaForm = ReturnType<Form['shopAreaNewForm']>;

/** One sale area while it is edited. */
export interface EditedArea {
  /** Tells areas apart that have no id yet. */
  key: number;
  form: AreaForm;
  /** The form's present values. */
  now: Signal<ShopArea>;
  /** The stored record; empty for a new area. */
  stored: WritableSignal<ShopArea>;
  /** Whether there is something to save. */
  changed: Signal<boolean>;
}

let count = 0;

export function editedArea(form: AreaForm): EditedArea {
  const { delivery_type, is_door_to_door } = form.controls;
  // An agency decides itself whether it delivers to the door.
  const follow = () => (delivery_type.value === 'agency' ? is_door_to_door.disable() : is_door_to_door.enable());
  follow();
  delivery_type.valueChanges.subscribe(follow);

  // The clock writes a time otherwise than it is loaded: that would pass for somebody else's change.
  const value = (): ShopArea => {
    const area = form.getRawValue() as ShopArea;
    const [sales_time_start, sales_time_end] = [area.sales_time_start, area.sales_time_end].map(inputMinute);
    return { ...area, sales_time_start, sales_time_end };
  };
  const now = signal(value());
  const stored = signal(now().id ? now() : {});
  const changed = computed(() => changes(stored(), now()).length > 0);
  form.events.subscribe(() => now.set(value()));
  return { key: ++count, form, now: now.asReadonly(), stored, changed };
}

/** New areas have no id yet, so they are all chosen together. */
export const isChosen = ({ id }: ShopArea, chosen: Id | undefined): boolean =>
  chosen !== undefined && String(id ?? '') === String(chosen);

const colors = { unsaved: '#c983f8', chosen: '#83c3f8', open: '#575d5f', waiting: '#c5c5c5' };

function stateOf(area: ShopArea, chosen: Id | undefined): keyof typeof colors {
  if (!area.id) return 'unsaved';
  if (isChosen(area, chosen)) return 'chosen';
  return area.is_display && area.is_approve ? 'open' : 'waiting';
}

/** The shell's map shows which area is chosen and which is new, and draws lines around them. */
function nativeStateOf(area: ShopArea, chosen: Id | undefined): keyof typeof colors {
  if (isChosen(area, chosen)) return 'chosen';
  return area.id ? 'open' : 'unsaved';
}

export function drawn({ key, now }: EditedArea, chosen: Id | undefined, isNative: boolean): MapArea[] {
  const area = now();
  if (!area.path_array?.length) return [];
  const state = (isNative ? nativeStateOf : stateOf)(area, chosen);
  return [{ id: key, path: area.path_array, color: colors[state], ...(isNative && { outline: 1 }) }];
}

const mark = '(Agency)';

/** What an area takes over from the agency's; nothing without borders. */
export function takenFrom(agencyArea: AgencyArea, name: string): ShopArea | undefined {
  // What the agency's area lacks is no or zero. Left undefined, the area would keep its own.
  const { agency, path_array, is_door_to_door = false, ship_price = 0, add_delivery_distance = 0 } = agencyArea;
  const { min_ship_price = 0, each_distance = 0, each_distance_price = 0, max_ship_price = 0 } = agencyArea;
  if (!path_array?.length) return undefined;
  return {
    name: `${mark}${agency?.name ?? ''} ${name}`,
    path_array,
    // No template any more: the borders are the agency's, and a template can be chosen again.
    shop_area_option_id: null,
    is_door_to_door,
    ship_price,
    add_delivery_distance,
    min_ship_price,
    each_distance,
    each_distance_price,
    max_ship_price,
  };
}

export const withoutAgency = ({ name }: ShopArea): ShopArea => ({
  agency_area_id: null,
  ...(name && { name: name.replace(mark, '') }),
});

const amounts = [
  'no_door_price',
  'ship_price',
  'add_delivery_distance',
  'each_distance',
  'each_distance_price',
  'min_ship_price',
  'max_ship_price',
  'limit_price',
  'limit_free_price',
] as const;

/** Every field as the backend takes it: hours in UTC, amounts as numbers. */
export const stored = (area: ShopArea): ShopArea => ({
  ...area,
  ...Object.fromEntries(amounts.map((name) => [name, numberOf(area[name])])),
  sales_time_start: utcOf(area.sales_time_start),
  sales_time_end: utcOf(area.sales_time_end),
});
