/*
 * Gives two customers, found by their email addresses, something to look at from the start. The
 * first gets two cards and two addresses, the second three devices. The people must already be in
 * the city, as a customer who isn't found is passed over without an error.
 */
import type { Tables } from '../api/tables';
import type { City } from './city';

/** A customer has cards and addresses already; the second one has used the app on a phone, a tablet and at work. */
export function openBelongings(tables: Tables, city: City): void {
  // The lookup by email gives a list, of which the first person is taken.
  const [customer] = city.people.of('customer@tovelo.test');
  if (customer) {
    tables.cards.add({ user_id: customer.id, card_no: '400552XXX0001', card_type: 'VC', token_exp: '1229' });
    tables.addresses.add({
      user_id: customer.id,
      name: 'Office',
      lat: 16.0668,
      lng: 108.2237,
      address: '35 Thai Phien, Hai Chau, Da Nang',
      short_address: '35 Thai Phien',
      address_detail: 'Floor 7',
    });
    tables.addresses.add({
      user_id: customer.id,
      name: 'Home',
      lat: 16.0517,
      lng: 108.245,
      address: '12 An Thuong 4, Ngu Hanh Son, Da Nang',
      short_address: '12 An Thuong 4',
      address_detail: 'Apartment 3B',
    });
    tables.cards.add({ user_id: customer.id, card_no: '970436XXX0018', card_type: 'NAPAS', token_exp: '0831' });
  }
  const [second] = city.people.of('customer2@tovelo.test');
  if (!second) return;
  const agents = [
    ['iphone', 'ios,iphone', 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_3 like Mac OS X)', '2026-02-14'],
    ['tablet', 'android,tablet', 'Mozilla/5.0 (Linux; Android 15; SM-X210)', '2025-11-02'],
    ['office', 'desktop', 'Mozilla/5.0 (Windows NT 10.0; Win64; x64)', '2025-06-20'],
  ];
  // The token is also the key in the table, so two agents with the same token would leave one
  // device.
  for (const [token = '', platform = '', user_agent = '', day = ''] of agents) {
    // Push is off for the office device alone. The time 03:20 UTC is 10:20 in Da Nang.
    tables.devices.set(token, {
      token,
      user_id: second.id,
      platform,
      app_version: '5.2.0',
      user_agent,
      disabled_push: token === 'office',
      created_at: `${day}T03:20:00.000Z`,
    });
  }
}
