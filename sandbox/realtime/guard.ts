import { conditionOf, Fault, type Condition, type Names } from './condition';
import { below, emptyBranch, isBranch, keysOf, Refused, type Node } from './node';
import type { Question } from './query';
import type { Check, Tree } from './tree';
import type { Write } from './view';

/** Rules in the published language of the live database, as far as ours use it. */
export interface Rules {
  [key: string]: Rules | string | string[];
}

/** A read or write that the rules don't allow. */
export class Denied extends Error {}

/** Who asks; nobody without a sign-in. */
export type Uid = string | undefined;

/** One place of the tree, as a condition sees it. */
class Snapshot {
  constructor(
    private readonly look: (at: readonly string[]) => Node | null,
    private readonly at: readonly string[] = [],
  ) {}

  child = (path: unknown) => {
    if (typeof path !== 'string') throw new Fault(`A child called ${String(path)}`);
    return path ? this.below(keysOf(path)) : new Snapshot(() => null);
  };
  below = (keys: readonly string[]) => new Snapshot(this.look, [...this.at, ...keys]);
  exists = () => this.look(this.at) !== null;
  isNumber = () => typeof this.look(this.at) === 'number';
  keys = () => {
    const node = this.look(this.at);
    return isBranch(node) ? Object.keys(node) : [];
  };
  /** A branch is equal to nothing, not even to itself. */
  val = () => {
    const node = this.look(this.at);
    return isBranch(node) ? {} : node;
  };
}

/** The rules of one place: its own, which hold for all below it, those for children with a name, and for the others. */
interface Place {
  read?: Condition;
  write?: Condition;
  validate?: Condition;
  indexes: readonly string[];
  named: Map<string, Place>;
  other?: Place & { variable: string };
}

const knownToReaders = ['auth', 'root', 'data', 'query'];
const knownToWriters = ['auth', 'root', 'data', 'newData'];

function placeOf(rules: Rules, variables: readonly string[] = []): Place {
  const place: Place = { named: new Map(), indexes: (rules['.indexOn'] ?? []) as string[] };
  for (const [key, value] of Object.entries(rules)) {
    if (key === '.read') place.read = conditionOf(value as string, [...knownToReaders, ...variables]);
    else if (key === '.write') place.write = conditionOf(value as string, [...knownToWriters, ...variables]);
    else if (key === '.validate') place.validate = conditionOf(value as string, [...knownToWriters, ...variables]);
    else if (key.startsWith('$')) {
      place.other = { ...placeOf(value as Rules, [...variables, key]), variable: key };
    } else if (!key.startsWith('.')) place.named.set(key, placeOf(value as Rules, variables));
  }
  return place;
}

/** The rules of a child. Those for children without a name find its key in `names`, by their variable. */
function childOf(place: Place, key: string, names: Record<string, unknown>): Place | undefined {
  const named = place.named.get(key);
  if (!named && place.other) names[place.other.variable] = key;
  return named ?? place.other;
}

/** Says who may read and write where. A condition that holds at a place holds for all below it. */
export class Guard {
  private readonly top: Place;

  constructor(
    rules: Rules,
    private readonly tree: Tree,
  ) {
    this.top = placeOf(rules);
  }

  mayRead(uid: Uid, path: string, { i, sp, ep }: Question = {}): boolean {
    const root = this.tree.read('');
    const query = { orderByChild: i?.startsWith('.') ? null : i, equalTo: sp === ep ? (sp ?? null) : null };
    const now = new Snapshot((at) => below(root, at));
    return this.allows('read', uid, keysOf(path), now, now, query);
  }

  /** Refuses a search by a field without an index. */
  checkIndex(path: string, { i }: Question = {}): void {
    if (!i || i === '.key' || i === '.priority') return;
    let place: Place | undefined = this.top;
    for (const key of keysOf(path)) place = place?.named.get(key) ?? place?.other;
    if (!place?.indexes.includes(i)) {
      throw new Refused(`Index not defined, add ".indexOn": "${i}", for path "${path}", to the rules`);
    }
  }

  /** The check for an update: every write must be allowed, and sees the tree as the whole update leaves it. */
  writer(uid: Uid): Check {
    return (writes, root) => {
      const now = new Snapshot((at) => below(root, at));
      const after = new Snapshot((at) => made(root, writes, at));
      const denied = writes.find(
        ({ at }) => !this.allows('write', uid, at, now, after, {}) || !this.isValid(uid, at, now, after),
      );
      if (denied) throw new Denied(denied.at.join('/'));
    };
  }

  private allows(
    kind: 'read' | 'write',
    uid: Uid,
    at: readonly string[],
    now: Snapshot,
    after: Snapshot,
    query: object,
  ): boolean {
    const names: Record<string, unknown> = { auth: uid === undefined ? null : { uid }, root: now, query };
    let place: Place | undefined = this.top;
    for (const [depth, key] of [...at, undefined].entries()) {
      const condition = place[kind];
      const here = at.slice(0, depth);
      if (condition && holds(condition, { ...names, data: now.below(here), newData: after.below(here) })) return true;
      if (key === undefined) break;
      place = childOf(place, key, names);
      if (!place) break;
    }
    return false;
  }

  /** Each value that is written must be valid, and so must what it is part of. What is removed is always valid. */
  private isValid(uid: Uid, at: readonly string[], now: Snapshot, after: Snapshot): boolean {
    const names: Record<string, unknown> = { auth: uid === undefined ? null : { uid }, root: now };
    const check = (place: Place | undefined, here: readonly string[]): boolean => {
      if (!place) return true;
      const newData = after.below(here);
      const isWrong = () => !holds(place.validate!, { ...names, data: now.below(here), newData });
      if (place.validate && newData.exists() && isWrong()) return false;
      const keys = here.length < at.length ? [at[here.length]] : newData.keys();
      return keys.every((key) => check(childOf(place, key, names), [...here, key]));
    };
    return check(this.top, []);
  }
}

function holds(condition: Condition, names: Names): boolean {
  try {
    return condition(names) === true;
  } catch (error) {
    if (error instanceof Fault) return false;
    throw error;
  }
}

const isWithin = (at: readonly string[], above: readonly string[]) => above.every((key, i) => at[i] === key);

/** The value at this place after the writes. Nothing else of the tree is put together. */
function made(root: Node | null, writes: readonly Write[], at: readonly string[]): Node | null {
  const above = writes.find((write) => isWithin(at, write.at));
  if (above) return below(above.node, at.slice(above.at.length));
  return writes
    .filter((write) => isWithin(write.at, at))
    .reduce((node, write) => placed(node, write.at.slice(at.length), write.node), below(root, at));
}

function placed(into: Node | null, [key, ...rest]: readonly string[], node: Node | null): Node | null {
  if (key === undefined) return node;
  const copy = Object.assign(emptyBranch(), isBranch(into) ? into : {});
  const child = placed(copy[key] ?? null, rest, node);
  if (child === null) delete copy[key];
  else copy[key] = child;
  return Object.keys(copy).length ? copy : null;
}
