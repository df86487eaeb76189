import { below, checkKeys, emptyBranch, isBranch, keysOf, Refused, toNode, toPlain, type Node } from './node';
import { pushKey } from './push-key';
import { queryOf, type Question } from './query';
import { View, type Listener, type Write } from './view';

interface Spot {
  views: Map<string, View>;
  spots: Map<string, Spot>;
}

/** Looks at writes before they are done, and throws when one may not be. */
export type Check = (writes: readonly Write[], root: Node | null) => void;

const newSpot = (): Spot => ({ views: new Map(), spots: new Map() });

/** The live database's tree. Paths are like 'transaction/orders/12'; a leading or doubled slash doesn't matter. */
export class Tree {
  private root: Node | null = null;
  private readonly listening = newSpot();

  /** A copy of what lies here, null when there is nothing. */
  get<T = unknown>(path: string): T | null {
    return toPlain(this.read(path)) as T | null;
  }

  /** Replaces what lies here; null removes it. */
  set(path: string, value: unknown, check?: Check): void {
    this.write([[keysOf(path), value]], check);
  }

  /** Writes several paths below this one at once: all of them or, when one is refused, none. */
  update(path: string, values: Record<string, unknown>, check?: Check): void {
    if (typeof values !== 'object' || !values) throw new Refused('An update is an object');
    const start = keysOf(path);
    this.write(
      Object.entries(values).map(([path, value]) => [[...start, ...keysOf(path)], value]),
      check,
    );
  }

  /** A new key that sorts after all earlier ones. */
  pushKey(): string {
    return pushKey();
  }

  /** The node itself, or what a query lets through of it. It isn't the caller's to change. */
  read(path: string, question?: Question): Node | null {
    return new View([], queryOf(question), below(this.root, keysOf(path))).seen();
  }

  /** Tells the listener of each change from now on. */
  listen(path: string, question: Question | undefined, listener: Listener): { seen: Node | null; stop: () => void } {
    const at = keysOf(path);
    const query = queryOf(question);
    const spots = [this.listening];
    for (const key of at) {
      const { spots: next } = spots.at(-1)!;
      if (!next.has(key)) next.set(key, newSpot());
      spots.push(next.get(key)!);
    }
    const { views } = spots.at(-1)!;
    const name = JSON.stringify(question ?? null);
    let view = views.get(name);
    if (!view) {
      view = new View(at, query, below(this.root, at));
      views.set(name, view);
    }
    const { listeners } = view;
    listeners.add(listener);
    const stop = () => {
      if (!listeners.delete(listener) || listeners.size) return;
      views.delete(name);
      for (let i = at.length; i > 0 && !spots[i].views.size && !spots[i].spots.size; i--) {
        spots[i - 1].spots.delete(at[i - 1]);
      }
    };
    return { seen: view.seen(), stop };
  }

  private write(values: [string[], unknown][], check?: Check): void {
    const now = Date.now();
    const writes = values.map(([at, value]): Write => {
      checkKeys(at);
      return { at, node: toNode(value, below(this.root, at), now, at) };
    });
    refuseOverlaps(writes);
    check?.(writes, this.root);

    const changed = new Map<View, Write[]>();
    const replaced = new Set<View>();
    for (const write of writes) {
      let spot: Spot | undefined = this.listening;
      for (const key of write.at) {
        for (const view of spot.views.values()) {
          const writes = changed.get(view);
          if (writes) writes.push(write);
          else changed.set(view, [write]);
        }
        spot = spot.spots.get(key);
        if (!spot) break;
      }
      if (spot) collect(spot, replaced);
      this.root = put(this.root, write.at, write.node);
    }
    for (const [view, below] of changed) view.changed(this.at(view), below);
    for (const view of replaced) view.replaced(this.at(view));
  }

  private at(view: View): Node | null {
    return below(this.root, view.at);
  }
}

function collect(spot: Spot, views: Set<View>): void {
  for (const view of spot.views.values()) views.add(view);
  for (const next of spot.spots.values()) collect(next, views);
}

/** Puts a node in its place, and takes away the branches that it leaves empty. */
function put(into: Node | null, at: readonly string[], node: Node | null): Node | null {
  if (!at.length) return node;
  const [key, ...rest] = at;
  if (!isBranch(into)) {
    if (node === null) return into;
    into = emptyBranch();
  }
  const child = put(into[key] ?? null, rest, node);
  if (child !== null) into[key] = child;
  else if (key in into) delete into[key];
  return child !== null || Object.keys(into).length ? into : null;
}

function refuseOverlaps(writes: readonly Write[]): void {
  if (writes.length < 2) return;
  const paths = new Set<string>();
  for (const { at } of writes) {
    const path = at.join('/');
    if (paths.has(path)) throw new Refused(`Written twice in one update: ${path}`);
    paths.add(path);
  }
  for (const { at } of writes) {
    for (let length = 0; length < at.length; length++) {
      const above = at.slice(0, length).join('/');
      if (paths.has(above)) throw new Refused(`In one update: ${above} and ${at.join('/')} below it`);
    }
  }
}
