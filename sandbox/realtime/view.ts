import { isDeepStrictEqual } from 'node:util';

import { below, emptyBranch, isBranch, type Node } from './node';
import type { Entry, Query } from './query';

/** One write after its check: a node, or null, in its place. */
export interface Write {
  at: readonly string[];
  node: Node | null;
}

/** What a listener hears: a new value at a path, or several paths below it at once. */
export interface Change {
  path: string;
  merge: boolean;
  /** The value as JSON, made once for all who listen. */
  data: string;
}
export type Listener = (change: Change) => void;

/** The value of one place, shared by all who listen there with the same query. */
export class View {
  readonly listeners = new Set<Listener>();
  private selected: Entry[];

  constructor(
    readonly at: readonly string[],
    private readonly query: Query | undefined,
    private node: Node | null,
  ) {
    this.selected = query?.select(node) ?? [];
  }

  /** What a listener sees of this place. */
  seen(): Node | null {
    if (!this.query) return this.node;
    if (!isBranch(this.node) || !this.selected.length) return null;
    const seen = emptyBranch();
    for (const { key } of this.selected) seen[key] = this.node[key];
    return seen;
  }

  /** The whole place was written, by itself or with something above it. */
  replaced(node: Node | null): void {
    // The old node has left the tree, so it still is what it was.
    if (isDeepStrictEqual(this.node, node)) return;
    this.node = node;
    this.selected = this.query?.select(node) ?? [];
    this.tell({ path: this.at.join('/'), merge: false, data: JSON.stringify(this.seen()) });
  }

  /** Something below this place was written. */
  changed(node: Node | null, writes: readonly Write[]): void {
    this.node = node;
    const changes = writes.map((write) => ({ at: write.at.slice(this.at.length), node: write.node }));
    const news = this.query ? this.narrowed(this.query, changes) : joined(changes);
    if (!news.size) return;
    const path = this.at.join('/');
    const [[first, value]] = news;
    if (news.size > 1) this.tell({ path, merge: true, data: JSON.stringify(Object.fromEntries(news)) });
    else this.tell({ path: `${path}/${first}`, merge: false, data: JSON.stringify(value) });
  }

  /** The changes that the query lets through, with the children that come in or drop out. */
  private narrowed(query: Query, changes: readonly Write[]): Map<string, Node | null> {
    const before = new Set(this.selected.map(({ key }) => key));
    this.selected = query.selectAgain(this.selected, this.node, new Set(changes.map(({ at }) => at[0])));
    const after = new Set(this.selected.map(({ key }) => key));
    const news = joined(changes.filter(({ at: [key] }) => before.has(key) && after.has(key)));
    for (const key of before) if (!after.has(key)) news.set(key, null);
    for (const key of after) if (!before.has(key)) news.set(key, below(this.node, [key]));
    return news;
  }

  private tell(change: Change): void {
    for (const listener of this.listeners) listener(change);
  }
}

const joined = (changes: readonly Write[]): Map<string, Node | null> =>
  new Map(changes.map(({ at, node }) => [at.join('/'), node]));
