import { compileFunction } from 'node:vm';

import { below, emptyBranch, isBranch, keysOf, type Node } from './node';
import type { Question } from './query';
import type { Check, Tree } from './tree';
import type { Write } from './view';

/** Rules in the published language of the live database, as far as ours use it. */
export interface Rules {
  [key: string]: Rules | string | string[];
}

/** A read or write that the rules don't allow. */
export class Denied extends Error {}

/** A condition asks for something that isn't there. */
class Missing extends Error {}

type Condition = (
  auth: object,
  root: Snapshot,
  data: Snapshot,
  newData: Snapshot,
  query: object,
  ...keys: string[]
) => unknown;

/** One place of the tree, as a condition sees it. */
class Snapshot {
  constructor(
    private readonly look: (at: readonly string[]) => Node | null,
    private readonly at: readonly string[] = [],
  ) {}

  child = (path: string) => {
    // The database doesn't add texts to nothing: the whole condition fails.
    if (/(^|\/)null(\/|$)/.test(path)) throw new Missing(path);
    return this.below(keysOf(path));
  };
  below = (keys: readonly string[]) => new Snapshot(this.look, [...this.at, ...keys]);
  parent = () => new Snapshot(this.look, this.at.slice(0, -1));
  exists = () => this.look(this.at) !== null;
  val = () => this.look(this.at);
}

/** The rules of one place: those for all below it, for children with a name, and for the others. */
interface Place {
  read?: Condition;
  write?: Condition;
  named: Map<string, Place>;
  other?: Place;
}

function placeOf(rules: Rules, variables: readonly string[] = []): Place {
  const place: Place = { named: new Map() };
  for (const [key, value] of Object.entries(rules)) {
    if (key === '.read') place.read = conditionOf(value as string, variables);
    else if (key === '.write') place.write = conditionOf(value as string, variables);
    else if (key.startsWith('$')) place.other = placeOf(value as Rules, [...variables, key]);
    else if (!key.startsWith('.')) place.named.set(key, placeOf(value as Rules, variables));
  }
  return place;
}

/** Conditions read like JavaScript, but for values of different types, which are never equal. */
function conditionOf(text: string, variables: readonly string[]): Condition {
  const strict = text.replace(/([!=]=)/g, '$1=');
  return compileFunction(`return ${strict}`, ['auth', 'root', 'data', 'newData', 'query', ...variables]) as Condition;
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

  mayRead(uid: string, path: string, { i, sp, ep }: Question = {}): boolean {
    const root = this.tree.read('');
    const query = { orderByChild: i?.startsWith('.') ? null : i, equalTo: sp === ep ? (sp ?? null) : null };
    const now = new Snapshot((at) => below(root, at));
    return this.allows('read', uid, keysOf(path), now, now, query);
  }

  /** Each write of an update has to be allowed, and each sees what the whole update makes of the tree. */
  writer(uid: string): Check {
    return (writes, root) => {
      const now = new Snapshot((at) => below(root, at));
      const after = new Snapshot((at) => made(root, writes, at));
      const denied = writes.find(({ at }) => !this.allows('write', uid, at, now, after, {}));
      if (denied) throw new Denied(denied.at.join('/'));
    };
  }

  private allows(
    kind: 'read' | 'write',
    uid: string,
    at: readonly string[],
    now: Snapshot,
    after: Snapshot,
    query: object,
  ): boolean {
    const variables: string[] = [];
    let place: Place | undefined = this.top;
    let [data, newData] = [now, after];
    for (const key of [...at, undefined]) {
      const condition = place[kind];
      try {
        if (condition?.({ uid }, now, data, newData, query, ...variables)) return true;
      } catch (error) {
        if (!(error instanceof Missing)) throw error;
      }
      if (key === undefined) break;
      const named: Place | undefined = place.named.get(key);
      if (!named) variables.push(key);
      place = named ?? place.other;
      if (!place) break;
      [data, newData] = [data.below([key]), newData.below([key])];
    }
    return false;
  }
}

const isWithin = (at: readonly string[], above: readonly string[]) => above.every((key, i) => at[i] === key);

/** What lies here once these writes are done. Only this place is put together. */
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
