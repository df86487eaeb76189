import type { Rules } from './guard';

/**
 * Who reads and who writes what in the live database. `node tools/rules.mjs` prints it as the database takes its rules,
 * and the city keeps to the same text.
 *
 * The database can't know who runs a shop. The backend tells it, where nobody else writes: `rights/{user}/manager`,
 * `rights/{user}/shops/{shop}` and `rights/{user}/agencies/{agency}` are true or not there.
 */
interface Rule {
  read?: string;
  write?: string;
  /** The field by which people ask for a part. */
  index?: string;
}

const any = (...conditions: string[]) => `(${conditions.join(' || ')})`;
const all = (...conditions: string[]) => `(${conditions.join(' && ')})`;

/** What lies at a path with variables like `$shop` and expressions like `{auth.uid}`. */
const at = (path: string) =>
  `root.child('${path.replace(/\$\w+|\{[^}]+\}/g, (part) => `'+${part.replace(/[{}]/g, '')}+'`)}')`.replace(
    "+'')",
    ')',
  );
const isThere = (path: string) => `${at(path)}.exists()`;

const everybody = 'auth != null';
const manager = isThere('rights/{auth.uid}/manager');
const self = (user: string) => `${user} == auth.uid`;
// Asked for the shop without an id, the database finds the list of them, which isn't true.
const runsShop = (id: string) => `${at(`rights/{auth.uid}/shops/{${id}}`)}.val() == true`;
const runsAgency = (id: string) => `${at(`rights/{auth.uid}/agencies/{${id}}`)}.val() == true`;

// Whom a record names. Every one has its shop and its customer; asked for what isn't there, the database refuses.
const field = (record: string, name: string) => `${record}.child('${name}').val()`;
const shop = (record: string) => runsShop(field(record, 'shop_id'));
const customer = (record: string) => self(`${field(record, 'user_id')}+''`);
const agency = (record: string) => all(`${field(record, 'agency_id')} != null`, runsAgency(field(record, 'agency_id')));
const deliverer = (record: string) =>
  all(`${field(record, 'worker_id')} != null`, self(`${field(record, 'worker_id')}+''`));
const parties = (record: string) => any(shop(record), customer(record), agency(record), deliverer(record));

/** A room is its members', and theirs whose order, job or question it is about: people leave, and come back. */
const room = (field: string) => `${at(`chats/rooms/$room/${field}`)}.val()`;
const topic = `root.child((${room('type')} == 'questions' ? 'question/' : 'transaction/')+${room('type')}+'/'+${room('type_id')})`;
const inRoom = any(
  `!${isThere('chats/rooms/$room')}`,
  isThere('chats/users/$room/{auth.uid}'),
  shop(topic),
  customer(topic),
  agency(topic),
);

/** Whoever has been given an order reads it at once; its master copy hears of them a moment later. */
const carries = isThere('transaction/worker_orders/{auth.uid}/$id');

/** A master copy and those in people's lists, which hold nothing that the master doesn't know. */
function copies(master: string, lists: Record<string, string>, more: string[] = []): Record<string, Rule> {
  const theirs = (record: string) => any(...more, parties(record));
  const isNew = (record: string) => all(`!${isThere(`${master}/$id`)}`, parties(record));
  const [, name] = master.split('/');
  const rules: Record<string, Rule> = {
    [`${master}/$id`]: {
      read: any('!data.exists()', theirs('data')),
      write: any(isNew('newData'), theirs('data')),
    },
  };
  for (const [list, read] of Object.entries(lists)) {
    const [owner] = /\$\w+$/.exec(list)!;
    // The master as the same write leaves it.
    const after = `newData${'.parent()'.repeat(list.split('/').length)}.child('${name}/'+$id)`;
    const isOwners = `${after}.child('${owner.slice(1)}_id').val()+'' == ${owner}`;
    rules[list] = { read };
    rules[`${list}/$id`] = {
      read: any('!data.exists()', theirs('data')),
      write: all(owner === '$worker' ? everybody : isOwners, any(isNew(after), theirs(at(`${master}/$id`)))),
    };
  }
  return rules;
}

const table: Record<string, Rule> = {
  'connection/ping': { read: everybody },
  'connection/status/$user': { read: everybody, write: self('$user') },

  chats: { read: manager, write: manager },
  'chats/rooms/$room': { write: all('newData.exists()', inRoom) },
  'chats/users/$room': { read: inRoom, write: inRoom },
  'chats/users/$room/$user': { write: all(self('$user'), '!newData.exists()') },
  'chats/messages/$room': { read: inRoom },
  // Two may bring an order to its room, whose first message bears the room's key: the second one is refused as a whole.
  'chats/messages/$room/$message': { write: all(customer('newData'), any('!data.exists()', customer('data')), inRoom) },
  'chats/messages/$room/$message/translated_text': { write: inRoom },
  'chats/messages_seens/$room': { read: inRoom, write: inRoom },
  'chats/activities/$user': { read: self('$user'), index: 'last_updated_at' },
  'chats/activities/$user/$room': { write: any(self('$user'), inRoom) },

  transaction: { read: manager, write: manager },
  ...copies(
    'transaction/orders',
    {
      'transaction/order_users/process/$user': self('$user'),
      'transaction/order_users/complete/$user': self('$user'),
      'transaction/order_shops/$shop': runsShop('$shop'),
      // A shop may ask for what somebody brings for it, and no more.
      'transaction/worker_orders/$worker': any(
        self('$worker'),
        all("query.orderByChild == 'shop_id'", 'query.equalTo != null', runsShop('query.equalTo')),
      ),
    },
    [carries],
  ),
  ...copies('transaction/delivery_orders', {
    'transaction/agency_delivery_orders/$agency': runsAgency('$agency'),
    'transaction/shop_delivery_orders/$shop': runsShop('$shop'),
  }),

  question: { read: manager, write: manager },
  ...copies('question/questions', {
    'question/question_users/process/$user': self('$user'),
    'question/question_shops/$shop': runsShop('$shop'),
  }),

  delivery: { read: manager, write: manager },
  // Also for those who wait for an order, bring one, or have one brought.
  'delivery/workers_location/$worker': {
    read: any(
      self('$worker'),
      isThere('rights/{auth.uid}'),
      isThere('transaction/order_users/process/{auth.uid}'),
      isThere('transaction/worker_orders/{auth.uid}'),
    ),
    write: self('$worker'),
  },
  'delivery/worker_shops/$worker': { read: self('$worker'), write: self('$worker') },
  'delivery/worker_agencies/$worker': { read: self('$worker'), write: self('$worker') },
  'delivery/shop_workers/$shop': { read: runsShop('$shop'), write: runsShop('$shop') },
  'delivery/shop_workers/$shop/$worker': { read: self('$worker'), write: all(self('$worker'), 'data.exists()') },
  'delivery/agency_workers/$agency': { read: runsAgency('$agency'), write: runsAgency('$agency') },
  'delivery/agency_workers/$agency/$worker': { read: self('$worker'), write: all(self('$worker'), 'data.exists()') },
};

function nested(): Rules {
  const rules: Rules = {};
  for (const [path, { read, write, index }] of Object.entries(table)) {
    const node = path.split('/').reduce((node, key) => (node[key] ??= {}) as Rules, rules);
    if (read) node['.read'] = read;
    if (write) node['.write'] = write;
    if (index) node['.indexOn'] = [index];
  }
  return rules;
}

export const databaseRules = nested();

/** Builds that aren't for production keep to a tree of their own. */
export const testRules = JSON.parse(
  JSON.stringify(databaseRules).replace(/root\.child\((?!'rights)/g, "root.child('test').child("),
) as Rules;
