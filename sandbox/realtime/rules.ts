import type { Rules } from './guard';

/**
 * Who reads and who writes what in the live database. `node tools/rules.mjs` prints it as the database takes its rules,
 * and the city keeps to the same text.
 *
 * The database doesn't know who runs a shop or whose an order is, and what people write there may be wrong. So the
 * rules ask `rights` and `placed`, which only the backend writes: docs/deployment.md describes them.
 */
interface Rule {
  read?: string;
  write?: string;
  /** The field by which this list can be searched. */
  index?: string;
}

const any = (...conditions: string[]) => `(${conditions.join(' || ')})`;
const all = (...conditions: string[]) => `(${conditions.join(' && ')})`;

/** What lies at a path with variables like `$shop` and expressions like `{auth.uid}`: `'rights/'+auth.uid+'/manager'`. */
function at(path: string, home = 'root'): string {
  // The pieces are texts and expressions in turn.
  const parts = path
    .split(/(\$\w+|\{[^}]+\})/)
    .map((part, i) => (i % 2 ? part.replace(/[{}]/g, '') : part && `'${part}'`));
  return `${home}.child(${parts.filter(Boolean).join('+')})`;
}
const isThere = (path: string) => `${at(path)}.exists()`;
const isTrue = (path: string) => `${at(path)}.val() == true`;

const me = 'auth.uid';
const everybody = 'auth != null';
const self = (user: string) => `${user} == ${me}`;
const manager = isThere('rights/{auth.uid}/manager');
const runsShop = (id: string) => isTrue(`rights/{auth.uid}/shops/{${id}}`);
const runsAgency = (id: string) => isTrue(`rights/{auth.uid}/agencies/{${id}}`);

// Whether a record names somebody. Asks first if the field exists: joining a missing one to a text fails the whole
// condition.
const has = (record: string, field: string) => `${record}.child('${field}').exists()`;
const valueOf = (record: string, field: string) => `${record}.child('${field}').val()`;
const names = (record: string, field: string, id: string) =>
  all(has(record, field), `${valueOf(record, field)}+'' == ${id}`);
/** Backends may also write 0 or an empty text where nobody is. */
const lacks = (record: string, field: string) =>
  any(`!${has(record, field)}`, `${valueOf(record, field)} == ''`, `${valueOf(record, field)}+'' == '0'`);
const customer = (record: string, who = me) => names(record, 'user_id', who);
const deliverer = (record: string, who = me) => names(record, 'worker_id', who);
const shop = (record: string, who = me) =>
  all(has(record, 'shop_id'), isTrue(`rights/{${who}}/shops/{${valueOf(record, 'shop_id')}}`));
const agency = (record: string, who = me) =>
  all(has(record, 'agency_id'), isTrue(`rights/{${who}}/agencies/{${valueOf(record, 'agency_id')}}`));

/**
 * Fields by which phones find a record's copies, its room and its people. They can't be changed, or others would be
 * shut out.
 */
const bearings = [
  ...['id', 'room_id', 'user_id', 'ship/buyer/id'],
  ...['shop_id', 'shop/user_id', 'shop/master_user_id', 'shop/owner/id'],
  ...['agency/owner_id', 'agency/owner/id'],
];

/** What a room is about. */
const subject = `${at('placed/rooms/$room')}.val()`;
const topic = at(`placed/{${subject}}`);
const hasSubject = isThere('placed/rooms/$room');

/** What a shop or an agency knows of its deliverer, who writes it while they are under contract. */
const entry = (businesses: 'shops' | 'agencies', id: string): Rule => ({
  read: self('$worker'),
  write: all(self('$worker'), isThere(`rights/{auth.uid}/${businesses}/${id}`)),
});

/** How many of a shop's orders a deliverer carries: whoever takes one from them counts it down. */
const isCarried = isThere('placed/carried/$shop/$worker/{auth.uid}');
const carried: Rule = { read: isCarried, write: isCarried };

/** The rules of a tree that begins at `home`. */
function tableOf(home: string): Record<string, Rule> {
  const live = (path: string) => at(path, home);
  const isMember = (who: string) => `${live(`chats/users/$room/${who}`)}.exists()`;
  const shown = live(`transaction/{${subject}}`);
  /** Whether this deliverer still has the order in their list. */
  const isHeld = (who: string) => `${live(`transaction/worker_orders/{${who}}/{${valueOf(shown, 'id')}}`)}.exists()`;
  const isOpen = (who: string) => any(`!${has(topic, 'is_over')}`, all(has(shown, 'id'), isHeld(who)));
  /** Whether the room is about an order or a question, and so has a customer. */
  const isCustomers = has(topic, 'user_id');
  /** Whether the backend names somebody for what the room is about. Agencies only count in the rooms of their jobs. */
  const belongs = (who: string) =>
    all(
      hasSubject,
      any(
        customer(topic, who),
        shop(topic, who),
        all(`!${isCustomers}`, agency(topic, who)),
        all(deliverer(topic, who), isOpen(who)),
      ),
    );
  /**
   * Who may read and write in a room: those whose order, job or question it is about; in rooms without a customer, its
   * members. A deliverer who gives an order back is no longer named by the backend, but still by the live record, until
   * their phone has told everybody.
   */
  const inRoom = any(
    all(any(`!${hasSubject}`, `!${isCustomers}`), isMember('{auth.uid}')),
    belongs(me),
    all(hasSubject, deliverer(shown), isOpen(me)),
  );
  /** Who may change a room's members. An agency brings its deliverers into an order's room without reading there. */
  const atDoor = any(inRoom, all(hasSubject, any(agency(topic), agency(shown))));
  /** Only people whom the backend names can be added to a room, or get it into their list. */
  const amongThem = all(atDoor, any('!newData.exists()', isMember('$user'), belongs('$user')));

  /** A master copy, those in people's lists while it is under way, and those of what they have had. */
  function copies(master: string, running: Record<string, Rule>, past: Record<string, Rule> = {}) {
    const kind = master.split('/')[1];
    const note = at(`placed/${kind}/$id`);
    const record = live(`${master}/$id`);
    const parties = any(customer(note), shop(note), agency(note), agency(record), deliverer(note), deliverer(record));
    const isKept = (field: string) => `${valueOf('newData', field)} == ${valueOf('data', field)}`;
    /** The live record may only name whom the backend names, or nobody if the backend names nobody. */
    const isSound = (field: string) => {
      const isNobody = all(lacks('newData', field), lacks(note, field));
      return any(isNobody, isKept(field), names(note, field, `${valueOf('newData', field)}+''`));
    };
    const runsIt = (field: string) => shop(note, valueOf('newData', field));
    const isInItsRoom = `${at(`placed/rooms/{${valueOf('newData', 'room_id')}}`)}.val() == '${kind}/'+$id`;
    /**
     * For an order that its customer brings here: it names the same people as the backend, or others couldn't go on
     * with it. It needs somebody who runs the shop, but no room.
     */
    const isTrueToNote = all(
      ...['user_id', 'shop_id'].map((field) =>
        any(`!${has(note, field)}`, names('newData', field, `${valueOf(note, field)}+''`)),
      ),
      kind === 'orders' ? any(lacks('newData', 'room_id'), isInItsRoom) : isInItsRoom,
      any(lacks('newData', 'ship/buyer/id'), names(note, 'user_id', `${valueOf('newData', 'ship/buyer/id')}+''`)),
      any(all(lacks('newData', 'shop/user_id'), runsIt('shop/master_user_id')), runsIt('shop/user_id')),
      any(lacks('newData', 'shop/owner/id'), runsIt('shop/owner/id')),
    );
    const rules: Record<string, Rule> = {
      [`${master}/$id`]: {
        read: parties,
        write: all(
          parties,
          isSound('worker_id'),
          isSound('agency_id'),
          any(`!${has('newData', 'id')}`, names('newData', 'id', '$id')),
          any(all(...bearings.map(isKept)), all(`!${has('data', 'id')}`, isTrueToNote)),
        ),
      },
    };
    const isNothingNew = any('data.exists()', '!newData.exists()');
    for (const [list, rule] of Object.entries({ ...running, ...past })) {
      const [owner] = /\$\w+$/.exec(list)!;
      const isOwners = names(note, `${owner.slice(1)}_id`, owner);
      const isTheirs = owner === '$worker' ? any(isNothingNew, isOwners, deliverer(record, owner)) : isOwners;
      // Nothing that is over comes back into a running list.
      const isTimely = list in past ? [] : [any(isNothingNew, `!${has(note, 'is_over')}`)];
      rules[list] = rule;
      rules[`${list}/$id`] = { read: parties, write: all(isTheirs, parties, ...isTimely) };
    }
    return rules;
  }

  return {
    'connection/ping': { read: everybody },
    'connection/status/$user': { read: everybody, write: self('$user') },

    chats: { read: manager, write: manager },
    'chats/rooms/$room': { write: all('newData.exists()', inRoom) },
    'chats/users/$room': { read: inRoom },
    'chats/users/$room/$user': { write: any(all(self('$user'), '!newData.exists()'), amongThem) },
    'chats/messages/$room': { read: inRoom },
    // Two people's phones may create the same order. Its first message has the key of the room, and nobody may
    // overwrite another's message: so the second update is refused as a whole.
    'chats/messages/$room/$message': {
      write: all(customer('newData'), any('!data.exists()', customer('data')), inRoom),
    },
    'chats/messages/$room/$message/translated_text': {
      write: all(inRoom, `${live('chats/messages/$room/$message')}.exists()`),
    },
    'chats/messages_seens/$room': { read: inRoom, write: inRoom },
    'chats/activities/$user': { read: self('$user'), index: 'last_updated_at' },
    'chats/activities/$user/$room': { read: inRoom, write: any(self('$user'), amongThem) },

    transaction: { read: manager, write: manager },
    ...copies(
      'transaction/orders',
      {
        'transaction/order_users/process/$user': { read: self('$user') },
        'transaction/order_shops/$shop': { read: runsShop('$shop') },
        // A shop may only read what somebody brings for it.
        'transaction/worker_orders/$worker': {
          read: any(
            self('$worker'),
            all("query.orderByChild == 'shop_id'", 'query.equalTo != null', runsShop('query.equalTo')),
          ),
          index: 'shop_id',
        },
      },
      { 'transaction/order_users/complete/$user': { read: self('$user') } },
    ),
    ...copies('transaction/delivery_orders', {
      'transaction/agency_delivery_orders/$agency': { read: runsAgency('$agency') },
      'transaction/shop_delivery_orders/$shop': { read: runsShop('$shop') },
    }),

    question: { read: manager, write: manager },
    ...copies('question/questions', {
      'question/question_users/process/$user': { read: self('$user') },
      'question/question_shops/$shop': { read: runsShop('$shop') },
    }),

    delivery: { read: manager, write: manager },
    'delivery/workers_location/$worker': {
      read: any(self('$worker'), isTrue('placed/workers/$worker/{auth.uid}')),
      write: self('$worker'),
    },
    'delivery/worker_shops/$worker': { read: self('$worker'), write: self('$worker') },
    'delivery/worker_agencies/$worker': { read: self('$worker'), write: self('$worker') },
    'delivery/shop_workers/$shop': { read: runsShop('$shop'), write: runsShop('$shop') },
    'delivery/shop_workers/$shop/$worker': entry('shops', '$shop'),
    'delivery/shop_workers/$shop/$worker/order_id': carried,
    'delivery/shop_workers/$shop/$worker/order_count': carried,
    'delivery/agency_workers/$agency': { read: runsAgency('$agency'), write: runsAgency('$agency') },
    'delivery/agency_workers/$agency/$worker': entry('agencies', '$agency'),
  };
}

function rulesOf(home: string): Rules {
  const rules: Rules = {};
  for (const [path, { read, write, index }] of Object.entries(tableOf(home))) {
    const node = path.split('/').reduce((node, key) => (node[key] ??= {}) as Rules, rules);
    if (read) node['.read'] = read;
    if (write) node['.write'] = write;
    if (index) node['.indexOn'] = [index];
  }
  return rules;
}

/** Builds that aren't for production keep to a tree of their own. */
export const databaseRules: Rules = { ...rulesOf('root'), test: rulesOf("root.child('test')") };
