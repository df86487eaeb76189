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
    return new Snapshot(this.look, [...this.at, ...keysOf(path)]);
  };
  parent = () => new Snapshot(this.look, this.at.slice(0, -1));
  exists = () => this.look(this.at) !== null;
  val = () => this.look(this.at);
}

const compiled = new Map<string, Condition>();

/** Conditions read like JavaScript, but for values of different types, which are never equal. */
function conditionOf(text: string, variables: readonly string[]): Condition {
  const name = [text, ...variables].join(' ');
  const known = compiled.get(name);
  if (known) return known;
  const strict = text.replace(/([!=]=)/g, '$1=');
  const made = compileFunction(`return ${strict}`, ['auth', 'root', 'data', 'newData', 'query', ...variables]);
  compiled.set(name, made as Condition);
  return made as Condition;
}

/** Says who may read and write where. A condition that holds at a place holds for all below it. */
export class Guard {
  constructor(
    private readonly rules: Rules,
    private readonly tree: Tree,
  ) {}

  mayRead(uid: string, path: string, { i, sp, ep }: Question = {}): boolean {
    const root = this.tree.read('');
    const query = { orderByChild: i?.startsWith('.') ? null : i, equalTo: sp === ep ? (sp ?? null) : null };
    const now = new Snapshot((at) => below(root, at));
    return this.allows('.read', uid, keysOf(path), now, now, query);
  }

  /** Each write of an update has to be allowed, and each sees what the whole update makes of the tree. */
  writer(uid: string): Check {
    return (writes, root) => {
      const now = new Snapshot((at) => below(root, at));
      const after = new Snapshot((at) => made(root, writes, at));
      const denied = writes.find(({ at }) => !this.allows('.write', uid, at, now, after, {}));
      if (denied) throw new Denied(denied.at.join('/'));
    };
  }

  private allows(
    kind: '.read' | '.write',
    uid: string,
    at: readonly string[],
    now: Snapshot,
    after: Snapshot,
    query: object,
  ) {
    const variables: Record<string, string> = {};
    let rules: Rules | undefined = this.rules;
    for (let depth = 0; rules; depth++) {
      const text = rules[kind] as string | undefined;
      if (text) {
        const place = at.slice(0, depth).join('/');
        const condition = conditionOf(text, Object.keys(variables));
        const [data, newData] = [now, after].map((tree) => tree.child(place));
        try {
          if (condition({ uid }, now, data, newData, query, ...Object.values(variables))) return true;
        } catch (error) {
          if (!(error instanceof Missing)) throw error;
        }
      }
      const key = at[depth];
      if (key === undefined) return false;
      const variable = Object.keys(rules).find((name) => name.startsWith('$'));
      if (!Object.hasOwn(rules, key) && variable) variables[variable] = key;
      rules = rules[Object.hasOwn(rules, key) ? key : (variable ?? '')] as Rules | undefined;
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
