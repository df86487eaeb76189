import { below, compareKeys, isBranch, Refused, type Branch, type Node } from './node';

/** A query in the words of the wire. */
export interface Question {
  /**
   * What it orders by: '.key', '.value' or the path of a child. Without it the priority counts, which nothing has
   * here, so that keys decide.
   */
  i?: string;
  /** Where it starts and ends: a value, the key among equals, and whether the bound itself belongs to it. */
  sp?: Node | null;
  sn?: string;
  sin?: boolean;
  ep?: Node | null;
  en?: string;
  ein?: boolean;
  /** How many at most, counted from the left or the right. */
  l?: number;
  vf?: 'l' | 'r';
}

/** A child in its place: what it is ordered by, then its key. */
export interface Entry {
  key: string;
  by: Node | null;
}

export const lowestKey = '[MIN_NAME]';
export const highestKey = '[MAX_NAME]';

const ranks: Record<string, number> = { boolean: 1, number: 2, string: 3, object: 4 };

/** Sorts null first, then false, true, numbers, texts and branches. */
function compareValues(a: Node | null, b: Node | null): number {
  if (a === b) return 0;
  if (a === null || b === null) return a === null ? -1 : 1;
  if (typeof a !== typeof b) return ranks[typeof a] - ranks[typeof b];
  return isBranch(a) ? 0 : a < b ? -1 : 1;
}

function compareNames(a: string, b: string): number {
  if (a === b) return 0;
  if (a === lowestKey || b === highestKey) return -1;
  if (a === highestKey || b === lowestKey) return 1;
  return compareKeys(a, b);
}

/** The query behind a question; none when all that it says is an order. */
export function queryOf(question: Question | undefined): Query | undefined {
  const { sp, ep, l } = question ?? {};
  return question && [sp, ep, l].some((part) => part !== undefined) ? new Query(question) : undefined;
}

export class Query {
  private readonly path: readonly string[] | undefined;
  private readonly start: Entry | undefined;
  private readonly end: Entry | undefined;

  constructor(private readonly question: Question) {
    const { i = '.priority', sp, sn, ep, en, l } = question;
    if (l !== undefined && !(Number.isInteger(l) && l > 0)) throw new Refused('A limit is a whole number above 0');
    const byKey = i === '.key';
    if (byKey && [sp, ep].some((bound) => bound !== undefined && typeof bound !== 'string')) {
      throw new Refused('A query by key has texts as its bounds');
    }
    if (i !== '.value' && !byKey && i !== '.priority') this.path = i.split('/').filter(Boolean);
    if (sp !== undefined) this.start = byKey ? { key: sp as string, by: null } : { key: sn ?? lowestKey, by: sp };
    if (ep !== undefined) this.end = byKey ? { key: ep as string, by: null } : { key: en ?? highestKey, by: ep };
  }

  get limit(): number {
    return this.question.l ?? Infinity;
  }

  /** The children that the query asks for, in order. */
  select(node: Node | null): Entry[] {
    if (!isBranch(node)) return [];
    const entries = Object.keys(node)
      .map((key) => this.entry(node, key))
      .filter((entry) => this.holds(entry));
    return this.cut(entries.sort(this.compare));
  }

  /**
   * The same after some children changed, from what was selected before: a new message in a long room
   * costs a look at the last few and not at them all.
   */
  selectAgain(selected: Entry[], node: Node | null, changed: ReadonlySet<string>): Entry[] {
    if (!isBranch(node)) return [];
    const entries = new Map([...changed].filter((key) => key in node).map((key) => [key, this.entry(node, key)]));
    const moved = selected.some((old) => {
      const entry = entries.get(old.key);
      return changed.has(old.key) && (!entry || this.compare(old, entry) !== 0);
    });
    // One that left a full selection makes room for a child that isn't in it yet.
    if (moved && selected.length === this.limit) return this.select(node);
    const kept = selected.filter(({ key }) => !changed.has(key));
    for (const entry of entries.values()) {
      if (!this.holds(entry)) continue;
      let place = kept.length;
      while (place > 0 && this.compare(kept[place - 1], entry) > 0) place--;
      kept.splice(place, 0, entry);
    }
    return this.cut(kept);
  }

  private entry(branch: Branch, key: string): Entry {
    const { i } = this.question;
    if (this.path) return { key, by: below(branch[key], this.path) };
    return { key, by: i === '.value' ? branch[key] : null };
  }

  private readonly compare = (a: Entry, b: Entry): number => compareValues(a.by, b.by) || compareNames(a.key, b.key);

  private holds(entry: Entry): boolean {
    const { sin = true, ein = true } = this.question;
    const fromStart = this.start ? this.compare(entry, this.start) : 1;
    const toEnd = this.end ? this.compare(this.end, entry) : 1;
    return (sin ? fromStart >= 0 : fromStart > 0) && (ein ? toEnd >= 0 : toEnd > 0);
  }

  private cut(entries: Entry[]): Entry[] {
    if (entries.length <= this.limit) return entries;
    return this.question.vf === 'r' ? entries.slice(-this.limit) : entries.slice(0, this.limit);
  }
}
