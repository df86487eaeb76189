import { localIso } from '@/core/format/local-iso';
import { ShopArea } from '@/core/records/shop-area';
import { Form } from '@/shared/forms/form';
import { changes } from '@/shared/once/merge';

import { drawn, editedArea, stored, takenFrom, withoutAgency } from './edited-area';

const forms = new Form();
const path_array = [{ lat: 1, lng: 2 }];
const loaded = (area: ShopArea) => editedArea(forms.shopAreaEditForm({ id: 5, path_array, ...area }));

describe('an area', () => {
  it.each<[string, ShopArea, number | undefined, string[]]>([
    ['that is open', { is_display: true, is_approve: true }, undefined, ['#575d5f', '#575d5f']],
    ['that waits', { is_display: true }, undefined, ['#c5c5c5', '#575d5f']],
    ['that is hidden', { is_approve: true }, undefined, ['#c5c5c5', '#575d5f']],
    ['that is chosen', { is_display: true, is_approve: true }, 5, ['#83c3f8', '#83c3f8']],
    ['that is new', { id: '' }, undefined, ['#c983f8', '#c983f8']],
    ['without borders', { path_array: [] }, 5, []],
  ])('%s has its colour on both maps', (_, area, chosen, colors) => {
    expect(
      [false, true].flatMap((isNative) => drawn(loaded(area), chosen, isNative)).map(({ color }) => color),
    ).toEqual(colors);
  });

  it('is stored with all its fields, amounts as numbers and hours in UTC', () => {
    const area = editedArea(forms.shopAreaNewForm());
    area.form.patchValue({
      ship_price: '12.5' as never,
      limit_price: '' as never,
      sales_time_start: '2026-05-01T09:30',
    });
    expect(stored(area.now())).toMatchObject({
      id: '',
      radius: 2,
      short_address: '',
      no_door_price: null,
      is_door_to_door: false,
      ship_price: 12.5,
      limit_price: null,
      sales_time_start: new Date(2026, 4, 1, 9, 30).toISOString(),
      sales_time_end: null,
    });
  });

  it('is the same once it is stored and loaded again, also with a time from the clock', () => {
    const area = loaded({ name: 'North' });
    area.form.patchValue({ sales_time_start: localIso('2026-05-01 09:30') });
    expect(changes(area.now(), loaded(stored(area.now())).now())).toEqual([]);
  });

  it("takes over an agency's area, and keeps all but the agency when the shop's own people deliver again", () => {
    const area = loaded({ delivery_type: 'agency', limit_price: 7, min_ship_price: 9 });
    expect(area.form.controls.is_door_to_door.disabled).toBe(true);
    const taken = takenFrom({ agency: { name: 'Fast' }, path_array, is_door_to_door: true, ship_price: 3 }, 'North')!;
    area.form.patchValue(taken);
    expect(area.now()).toMatchObject({
      name: '(Agency)Fast North',
      is_door_to_door: true,
      ship_price: 3,
      min_ship_price: 0,
      limit_price: 7,
    });

    area.form.patchValue({ delivery_type: 'app', ...(withoutAgency(area.now()) as object) });
    expect(area.now()).toMatchObject({ name: 'Fast North', agency_area_id: null, path_array, ship_price: 3 });
    expect(area.form.controls.is_door_to_door.disabled).toBe(false);
  });
});
