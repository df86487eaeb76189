import { FormControl } from '@angular/forms';

import { Form } from './form';
import { FormValidators } from './form-validators';
import { Pattern } from './pattern';

const forms = new Form();

describe('Form', () => {
  it('is valid with the few fields that a new sale area needs', () => {
    const form = forms.shopAreaNewForm();
    expect(form.valid).toBe(false);
    form.patchValue({ name: 'An Thuong', shop_id: 1, lat: 16.05, lng: 108.24 });
    expect(form.valid).toBe(true);
    expect(form.value).toMatchObject({ radius: 2, delivery_type: 'app', is_display: true, path_array: null });
  });

  it('holds voucher amounts to numbers, and an existing voucher to its kind and shop', () => {
    const [added, edited] = [forms.couponNewForm(), forms.couponEditForm({ type: 'shop', shop_id: 1 })];
    for (const { controls } of [added, edited]) {
      controls.limit_price.setValue('10,000' as never);
      expect(controls.limit_price.errors).toHaveProperty('pattern');
    }
    expect(edited.value).not.toHaveProperty('type');
    expect(edited.value).not.toHaveProperty('shop_id');
  });

  it('shows a request to buy biz money without letting it be changed', () => {
    const form = forms.requestPointEditForm({ shop_id: 1, payment_price: 50000, note: 'Minh', credit_point: 500 });
    expect(form.controls.payment_price.value).toBe(50000);
    expect(form.value).toEqual({ credit_point: 500 });
  });

  it('turns times into local ones and back to the same moment', () => {
    const midnight = '2024-05-01T00:00:00.000000Z';
    const area = forms.shopAreaEditForm({ sales_time_start: midnight }).value;
    expect(area.sales_time_start).toMatch(/^2024-0[45]-\d\dT\d\d:\d\d$/);
    expect(new Date(area.sales_time_start!)).toEqual(new Date(midnight));
    expect(area.sales_time_end).toBeNull();

    const hours = forms.productCategoryEditForm({ sales_time_start_local: midnight }).value;
    expect(new Date(hours.sales_time_start_local!)).toEqual(new Date(midnight));
    expect(hours.sales_time_end_local).toBe('2020-01-01T00:00:00');
  });

  it('gives every new category translations of its own', () => {
    forms.productCategoryNewForm().value.translations![0].en = 'Noodles';
    expect(forms.productCategoryNewForm().value.translations).toEqual([
      { column: 'name', vi: '', en: '', ja: '', zh: '', th: '' },
    ]);
  });

  it('builds the courier forms from the stops', () => {
    const recipient = { stopId: 'b', name: 'Minh', phone: '', remarks: '' };
    const order = forms.lalamoveApiOrderNewForm({
      quotationId: 'q',
      sender: { stopId: 'a', name: 'Co Ba', phone: '+84901234567' },
      recipients: [recipient, recipient],
      isPODEnabled: true,
      isRecipientSMSEnabled: false,
      partner: 'tovelo',
      metadata: { order_id: 7 },
    });
    expect(order.controls.recipients.length).toBe(2);
    expect(order.controls.recipients.at(0).controls.remarks.errors).toHaveProperty('required');

    const stops = forms.lalamoveApiOrderStopEditForm([
      { send_lat: '16.05', send_lng: '108.24', address: 'Shop', name: 'Co Ba', send_phone: '1' },
      { lat: 16.06, lng: 108.25, address: 'Home', name: 'Minh', send_phone: '2', remarks: 'Gate' },
    ]);
    expect(stops.value).toEqual([
      { coordinates: { lat: '16.05', lng: '108.24' }, address: 'Shop', name: 'Co Ba', phone: '1' },
      { coordinates: { lat: '16.06', lng: '108.25' }, address: 'Home', name: 'Minh', phone: '2', remarks: 'Gate' },
    ]);
  });
});

describe('FormValidators', () => {
  const price = FormValidators.priceValidators(new Pattern().price());

  it.each([
    ['a name', FormValidators.nameValidators(), 'Bún chả', []],
    ['a blank name', FormValidators.nameValidators(), '  ', ['whitespace']],
    ['a name of 26 letters', FormValidators.nameValidators(), 'a'.repeat(26), ['maxlength']],
    ['the number 0 as a text', [FormValidators.noWhitespace()], 0, ['whitespace']],
    ['a price of 0', price, 0, []],
    ['a price beyond the largest', price, 10_000_000_000, ['max']],
    ['a price of fourteen digits', price, '1'.repeat(14), ['max', 'maxlength']],
  ])('find what is wrong with %s', (_what, rules, value, errors) => {
    expect(Object.keys(new FormControl(value, rules).errors ?? {})).toEqual(errors);
  });
});
