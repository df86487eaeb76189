import type { Rules } from './guard';

/**
 * Who may read and write what in the live database. What a line allows holds for all below its path, and what no line
 * allows is forbidden. What a line calls valid must hold besides, whoever writes. `node tools/rules.mjs` prints it as the
 * database takes its rules; the city keeps to the same text.
 *
 * The database doesn't know who runs a shop or whose an order is, and what people write there may be wrong. So the
 * rules ask `rights` and `placed`, which only the backend writes: docs/deployment.md describes them.
 *
 * The conditions stand below. It is a function since they don't exist yet when this line is reached.
 */
const table = (): Record<string, Rule> => ({
  'connection/ping': { read: signedIn },
  'connection/status/$user': { read: signedIn, write: isMe('$user') },

  chats: { read: manager, write: manager },
  'chats/rooms/$room': { write: all(isKept, inRoom) },
  'chats/users/$room': { read: inRoom },
  'chats/users/$room/$user': { write: any(all(isMe('$user'), isRemoved), bringsMember) },
  'chats/messages/$room': { read: inRoom },
  'chats/messages/$room/$message': { write: all(isFromMe, isNewOrMine, inRoom) },
  'chats/messages/$room/$message/translated_text': { write: all(inRoom, messageExists) },
  'chats/messages_seens/$room': { read: inRoom, write: inRoom },
  'chats/activities/$user': { read: isMe('$user'), index: 'last_updated_at' },
  'chats/activities/$user/$room': { read: inRoom, write: any(isMe('$user'), all(bringsMember, leadsToTopic)) },

  transaction: { read: manager, write: manager },
  'transaction/orders/$id': { read: order.parties, write: order.honestParties },
  'transaction/orders/$id/$field': { valid: order.isAsNoted },
  'transaction/order_users/process/$user': { read: isMe('$user') },
  'transaction/order_users/process/$user/$id': { read: order.parties, write: order.partiesWhileOpen('$user') },
  'transaction/order_users/process/$user/$id/$field': { valid: order.isAsNoted },
  'transaction/order_users/complete/$user': { read: isMe('$user') },
  'transaction/order_users/complete/$user/$id': { read: order.parties, write: order.partiesAlways('$user') },
  'transaction/order_shops/$shop': { read: runsShop('$shop') },
  'transaction/order_shops/$shop/$id': { read: order.parties, write: order.partiesWhileOpen('$shop') },
  'transaction/order_shops/$shop/$id/$field': { valid: order.isAsNoted },
  'transaction/worker_orders/$worker': { read: any(isMe('$worker'), asksForOwnShop), index: 'shop_id' },
  'transaction/worker_orders/$worker/$id': { read: order.parties, write: order.partiesWhileOpen('$worker') },
  'transaction/worker_orders/$worker/$id/$field': { valid: order.isAsNoted },
  'transaction/delivery_orders/$id': { read: job.parties, write: job.honestParties },
  'transaction/delivery_orders/$id/$field': { valid: job.isAsNoted },
  'transaction/agency_delivery_orders/$agency': { read: runsAgency('$agency') },
  'transaction/agency_delivery_orders/$agency/$id': { read: job.parties, write: job.partiesWhileOpen('$agency') },
  'transaction/agency_delivery_orders/$agency/$id/$field': { valid: job.isAsNoted },
  'transaction/shop_delivery_orders/$shop': { read: runsShop('$shop') },
  'transaction/shop_delivery_orders/$shop/$id': { read: job.parties, write: job.partiesWhileOpen('$shop') },
  'transaction/shop_delivery_orders/$shop/$id/$field': { valid: job.isAsNoted },

  question: { read: manager, write: manager },
  'question/questions/$id': { read: question.parties, write: question.honestParties },
  'question/question_users/process/$user': { read: isMe('$user') },
  'question/question_users/process/$user/$id': { read: question.parties, write: question.partiesWhileOpen('$user') },
  'question/question_shops/$shop': { read: runsShop('$shop') },
  'question/question_shops/$shop/$id': { read: question.parties, write: question.partiesWhileOpen('$shop') },

  delivery: { read: manager, write: manager },
  'delivery/workers_location/$worker': { read: any(isMe('$worker'), maySeeWhere), write: isMe('$worker') },
  'delivery/worker_shops/$worker': { read: isMe('$worker'), write: isMe('$worker') },
  'delivery/worker_agencies/$worker': { read: isMe('$worker'), write: isMe('$worker') },
  'delivery/shop_workers/$shop': { read: runsShop('$shop'), write: runsShop('$shop') },
  'delivery/shop_workers/$shop/$worker': { read: isMe('$worker'), write: all(isMe('$worker'), worksForShop) },
  'delivery/shop_workers/$shop/$worker/order_id': { read: hadThemBring, write: hadThemBring },
  'delivery/shop_workers/$shop/$worker/order_count': { read: hadThemBring, write: hadThemBring },
  'delivery/agency_workers/$agency': { read: runsAgency('$agency'), write: runsAgency('$agency') },
  'delivery/agency_workers/$agency/$worker': { read: isMe('$worker'), write: all(isMe('$worker'), worksForAgency) },
});

/**
 * Conditions are in the database's own language: `auth.uid` is whoever asks, `data` what is there, and `newData` what
 * would be there after the write. Only `live` is ours, for the tree that a build works with: see `databaseRules`.
 */
interface Rule {
  read?: string;
  write?: string;
  /** What a value must be, whoever writes it. */
  valid?: string;
  /** The field by which this list can be searched. */
  index?: string;
}

// People. The backend notes in `rights` what they run, and for whom they deliver.

const me = 'auth.uid';
const signedIn = 'auth != null';
const isMe = (user: string) => `${user} == auth.uid`;
const manager = `root.child('rights/'+auth.uid+'/manager').exists()`;
const runsShop = (shop: string, who = me) => `root.child('rights/'+${who}+'/shops/'+${shop}).val() == true`;
const runsAgency = (agency: string, who = me) => `root.child('rights/'+${who}+'/agencies/'+${agency}).val() == true`;

// Whom a record names.

const isCustomer = (record: string, who = me) => names(record, 'user_id', who);
const isDeliverer = (record: string, who = me) => names(record, 'worker_id', who);
const runsItsShop = (record: string, who = me) =>
  all(has(record, 'shop_id'), runsShop(valueOf(record, 'shop_id'), who));
const runsItsAgency = (record: string, who = me) =>
  all(has(record, 'agency_id'), runsAgency(valueOf(record, 'agency_id'), who));

// What a write does to its place.

const isKept = 'newData.exists()';
const isRemoved = '!newData.exists()';
const addsNothing = any('data.exists()', isRemoved);

// Rooms. The backend notes what one is about, such as "orders/12", and whose that is.

const hasTopic = `root.child('placed/rooms/'+$room).exists()`;
const topic = `root.child('placed/rooms/'+$room).val()`;
const placedTopic = `root.child('placed/'+${topic})`;
const liveTopic = `live.child('transaction/'+${topic})`;
/** Only orders and questions have one. */
const hasNoCustomer = lacks(placedTopic, 'user_id');

const isMember = (who: string) => `live.child('chats/users/'+$room+'/'+${who}).exists()`;
const hasInList = (who: string) =>
  `live.child('transaction/worker_orders/'+${who}+'/'+${valueOf(liveTopic, 'id')}).exists()`;
/** After the end a deliverer stays until the order leaves their list: their phone still has the others to tell. */
const isStillIn = (who: string) => any(lacks(placedTopic, 'is_over'), all(has(liveTopic, 'id'), hasInList(who)));

/** Whether the backend names somebody for what the room is about. Agencies only count in the rooms of their jobs. */
const belongs = (who: string) =>
  all(
    hasTopic,
    any(
      isCustomer(placedTopic, who),
      runsItsShop(placedTopic, who),
      all(hasNoCustomer, runsItsAgency(placedTopic, who)),
      all(isDeliverer(placedTopic, who), isStillIn(who)),
    ),
  );

/**
 * Those whose order, job or question the room is about; in rooms without a customer, its members. A deliverer who gives
 * an order back is no longer named by the backend, but still by the live record, until their phone has told everybody.
 */
const inRoom = any(
  all(any(`!${hasTopic}`, hasNoCustomer), isMember(me)),
  belongs(me),
  all(hasTopic, isDeliverer(liveTopic), isStillIn(me)),
);

/**
 * Those in the room, and an order's agency, which brings its deliverers there without reading. Only people whom the
 * backend names can be added to a room, or get it into their list.
 */
const bringsMember = all(
  any(inRoom, all(hasTopic, any(runsItsAgency(placedTopic), runsItsAgency(liveTopic)))),
  any(isRemoved, isMember('$user'), belongs('$user')),
);

/** A tap on a room's entry opens what the room is about: or a shop would read one customer and cancel another's order. */
const leadsToTopic = any(
  isNobody('newData', 'room_type_id'),
  all(keeps('room_type'), keeps('room_type_id')),
  `${valueOf('newData', 'room_type')}+'/'+${valueOf('newData', 'room_type_id')} == ${topic}`,
);

const messageExists = `live.child('chats/messages/'+$room+'/'+$message).exists()`;
const isFromMe = names('newData', 'user_id', me);
/** Two phones may create the same order. Its first message has the key of the room, so the second phone is refused. */
const isNewOrMine = any('!data.exists()', names('data', 'user_id', me));

// Orders, jobs and questions. Each has a master copy, and one in every list that shows it.

const order = conditionsFor('orders', 'transaction/orders');
const job = conditionsFor('delivery_orders', 'transaction/delivery_orders');
const question = conditionsFor('questions', 'question/questions');

function conditionsFor(kind: string, master: string) {
  const placed = `root.child('placed/${kind}/'+$id)`;
  const live = `live.child('${master}/'+$id)`;
  const newly = (field: string) => valueOf('newData', field);

  const runsShopOrAgency = any(runsItsShop(placed), runsItsAgency(placed), runsItsAgency(live));
  const parties = any(isCustomer(placed), runsShopOrAgency, isDeliverer(placed), isDeliverer(live));

  const paid = `root.child('placed/${kind}/'+$id+'/paid')`;
  const noted = `${paid}.child($field)`;
  /** Of what is paid, how, and to whom, only the shop can write something else than the backend notes. */
  const isAsNoted = any(
    `!${noted}.exists()`,
    runsItsShop(placed),
    all(isNothing('newData.val()'), isNothing(`${noted}.val()`)),
    isSame('newData', noted),
    // The backend may have changed it without a word to the live copies, and people write on what these say.
    isSame('newData', `${live}.child($field)`),
  );
  /** Lists show what has a status and a time. Earlier versions of the app leave stray fields there. */
  const isListed = (copy: string) =>
    all(has(copy, 'status'), any(has(copy, 'timestamp'), has(copy, 'reservation_date')));
  /** Without its total, an order that is shown would seem to be free. */
  const keepsTotal = (isShown: (copy: string) => string) =>
    any(
      isNobody(paid, 'grand_total'),
      has('newData', 'grand_total'),
      `!${isShown('newData')}`,
      // An agency may know less of an order that it brings. What lacks its total may stay.
      runsShopOrAgency,
      all(isShown('data'), lacks('data', 'grand_total')),
    );

  const ride = ['id', 'share_link', 'lalamove_status'].map((field) => `progress_lalamove_api_order/${field}`);
  /**
   * Phones find a record's copies, room and people by these fields: changing them would shut others out. And shops are
   * shown the courier's ride, which they may call off.
   */
  const keepsLinks = all(
    ...ride.map(keeps),
    ...['id', 'room_id', 'user_id', 'ship/buyer/id'].map(keeps),
    ...['shop_id', 'shop/user_id', 'shop/master_user_id', 'shop/owner/id'].map(keeps),
    ...['agency/owner_id', 'agency/owner/id'].map(keeps),
  );

  /** The person whom the backend names, or nobody when that doesn't either. */
  const namesRightly = (field: string) =>
    any(
      all(isNobody('newData', field), isNobody(placed, field)),
      keeps(field),
      names(placed, field, `${newly(field)}+''`),
    );

  const agrees = (field: string) => any(lacks(placed, field), names('newData', field, `${valueOf(placed, field)}+''`));
  const isInItsRoom = `root.child('placed/rooms/'+${newly('room_id')}).val() == '${kind}/'+$id`;
  const runsIt = (field: string) => runsItsShop(placed, newly(field));
  /**
   * For an order that its customer brings here: it names the same people as the backend, or others couldn't go on with
   * it. It needs somebody who runs the shop, but no room.
   */
  const isAsPlaced = all(
    agrees('user_id'),
    agrees('shop_id'),
    // Backends may also write 0 or an empty text where no courier is.
    any(all(...ride.map((field) => lacks('newData', field))), `!${isCustomer(placed)}`),
    kind === 'orders' ? any(isNobody('newData', 'room_id'), isInItsRoom) : isInItsRoom,
    any(isNobody('newData', 'ship/buyer/id'), isCustomer(placed, `${newly('ship/buyer/id')}+''`)),
    any(all(isNobody('newData', 'shop/user_id'), runsIt('shop/master_user_id')), runsIt('shop/user_id')),
    any(isNobody('newData', 'shop/owner/id'), runsIt('shop/owner/id')),
  );

  /** `$shop` is the one in `shop_id`, and so on. A deliverer may also be named by the live record alone. */
  const isListOf = (owner: string) => {
    const isPlaced = names(placed, `${owner.slice(1)}_id`, owner);
    return owner === '$worker' ? any(addsNothing, isPlaced, isDeliverer(live, owner)) : isPlaced;
  };

  return {
    parties,
    isAsNoted,
    /** They can't make the record name others than the backend does. */
    honestParties: all(
      parties,
      keepsTotal((copy) => has(copy, 'id')),
      namesRightly('worker_id'),
      namesRightly('agency_id'),
      any(lacks('newData', 'id'), names('newData', 'id', '$id')),
      any(keepsLinks, all(lacks('data', 'id'), isAsPlaced)),
    ),
    /** For the list of somebody whom the record names. What is over can't come back there. */
    partiesWhileOpen: (owner: string) =>
      all(isListOf(owner), parties, keepsTotal(isListed), any(addsNothing, lacks(placed, 'is_over'))),
    /**
     * For the list of what is over. It takes any amount, since nobody looks up there what to collect or to pay: earlier
     * versions of the app end an order with the total that they had, perhaps from before a new fee.
     */
    partiesAlways: (owner: string) => all(isListOf(owner), parties),
  };
}

/** A shop sees nothing of what its deliverers bring for others. */
const asksForOwnShop = all(`query.orderByChild == 'shop_id'`, 'query.equalTo != null', runsShop('query.equalTo'));

// Deliverers. They write themselves what a shop or an agency knows of them, while they are under contract.

const maySeeWhere = `root.child('placed/workers/'+$worker+'/'+auth.uid).val() == true`;
const worksForShop = `root.child('rights/'+auth.uid+'/shops/'+$shop).exists()`;
const worksForAgency = `root.child('rights/'+auth.uid+'/agencies/'+$agency).exists()`;
/** When somebody takes an order from a deliverer, their phone also counts down how many that one carries. */
const hadThemBring = `root.child('placed/carried/'+$shop+'/'+$worker+'/'+auth.uid).exists()`;

// What conditions are made of.

function all(...conditions: string[]): string {
  return `(${conditions.join(' && ')})`;
}

function any(...conditions: string[]): string {
  return `(${conditions.join(' || ')})`;
}

function valueOf(record: string, field: string): string {
  return `${record}.child('${field}').val()`;
}

function has(record: string, field: string): string {
  return `${record}.child('${field}').exists()`;
}

function lacks(record: string, field: string): string {
  return `!${has(record, field)}`;
}

function keeps(field: string): string {
  return `${valueOf('newData', field)} == ${valueOf('data', field)}`;
}

/** Asks first if the field exists: joining a missing one to a text fails the whole condition. */
function names(record: string, field: string, id: string): string {
  return all(has(record, field), `${valueOf(record, field)}+'' == ${id}`);
}

/** Backends may also write 0 or an empty text where nobody is. */
function isNobody(record: string, field: string): string {
  return any(lacks(record, field), isNothing(valueOf(record, field)));
}

function isNothing(value: string): string {
  return any(`${value} == ''`, `${value}+'' == '0'`, `${value}+'' == '0.00'`);
}

/** Amounts come as numbers or as text with two decimals: 12.5 is also "12.50". */
function isSame(a: string, b: string): string {
  const isShorter = (one: string, other: string) =>
    all(
      `${one}.isNumber()`,
      any(
        `${one}.val()+'.00' == ${other}.val()`,
        all(`(${one}.val()+'').contains('.')`, `${one}.val()+'0' == ${other}.val()`),
      ),
    );
  return any(`${a}.val()+'' == ${b}.val()+''`, isShorter(a, b), isShorter(b, a));
}

/** Builds that aren't for production work with a tree of their own. */
export const databaseRules: Rules = { ...treeOf('root'), test: treeOf(`root.child('test')`) };

function treeOf(home: string): Rules {
  const tree: Rules = {};
  const at = (condition: string) => condition.replaceAll('live.child(', `${home}.child(`);
  for (const [path, { read, write, valid, index }] of Object.entries(table())) {
    const place = path.split('/').reduce((place, key) => (place[key] ??= {}) as Rules, tree);
    if (read) place['.read'] = at(read);
    if (write) place['.write'] = at(write);
    if (valid) place['.validate'] = at(valid);
    if (index) place['.indexOn'] = [index];
  }
  return tree;
}
