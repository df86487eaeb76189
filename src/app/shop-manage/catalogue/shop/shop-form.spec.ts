import { isDeepStrictEqual } from 'node:util';

import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';

import { ShopService } from '@/core/market/shop-service';
import { normalize } from '@/core/records/normalize';
import { Shop } from '@/core/records/shop';

import { type LiveCity, openLiveCity } from '../../../../testing/live-city';
import { ShopBuildForm, ShopForm } from './shop-build-form';
import { shopFields } from './shop-fields';

let city: LiveCity;
beforeAll(async () => (city = await openLiveCity('manager', 'owner')));
afterAll(() => city.close());

async function load(scene = 'fresh'): Promise<Shop> {
  const play = (name: string) => fetch(`${city.origin}/sandbox/scene/${name}`, { method: 'POST' });
  await play(scene);
  const shop = await firstValueFrom(TestBed.inject(ShopService).getById(1));
  await play('fresh');
  return normalize(shop);
}

async function save(form: ShopForm): Promise<Shop> {
  const shops = TestBed.inject(ShopService);
  await firstValueFrom(shops.update({ ...shops.transForm(structuredClone(form.value)), id: 1 }));
  return load();
}

const changed = (before: Shop, after: Shop) =>
  (Object.keys(after) as (keyof Shop)[]).filter(
    (key) => key !== 'updated_at' && !isDeepStrictEqual(before[key], after[key]),
  );

/** Another value of the same kind. */
function other(field: string, value: unknown): unknown {
  if (field in others) return others[field];
  if (typeof value === 'boolean') return !value;
  if (Array.isArray(value)) return ['1', '3'];
  if (field.endsWith('_static')) return '2026-05-04T09:30:00+07:00';
  if (typeof value === 'number') return value + 1;
  return '12';
}

const others: Record<string, unknown> = {
  delivery_type: 'etc',
  lat: 16.06,
  lng: 108.21,
  files: [{ uid: 'a', status: 'complete', url: '/pictures/a.webp', name: 'a', type: 'image/webp' }],
  payment_methods: ['online-card'],
  timezone: 'Asia/Seoul',
};

/** What the record keeps under another name. */
const kept: Record<string, string> = {
  toggle_holiday: 'holiday',
  toggle_disabled_delivery: 'disabled_delivery',
  toggle_disabled_reservation: 'disabled_reservation',
  toggle_disabled_chat: 'disabled_chat',
};

/** The backend's own: how fast a shop answers, and what saving fills by itself. */
const own = ['reply_time', 'holiday_start', 'holiday_end', 'holiday_dates'];

describe('a shop that is loaded, changed and saved', () => {
  beforeEach(async () => {
    await city.startPhone();
    await city.signIn('manager');
  });

  it.each(['fresh', 'as-text', 'sparse'])('stays as it was when nothing is changed, and came %s', async (scene) => {
    const shop = await load();
    const after = await save(TestBed.inject(ShopBuildForm).buildShopEditForm(await load(scene), true));
    expect(changed(shop, after)).toEqual([]);
  });

  it('differs in the changed field and in no other, for every field', async () => {
    const wrong: string[] = [];
    for (const field of Object.keys(shopFields).filter((name) => !own.includes(name))) {
      const before = await load();
      const form = TestBed.inject(ShopBuildForm).buildShopEditForm(before, true);
      const control = form.get(field)!;
      control.setValue(other(field, control.value));
      const fields = changed(before, await save(form)).filter((name) => name !== 'thumb_url' || field !== 'files');
      if (fields.join() !== (kept[field] ?? field)) wrong.push(`${field}: ${fields.join()}`);
    }
    expect(wrong).toEqual([]);
  });
});
