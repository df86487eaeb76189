import type { Id } from '../../src/app/core/records/common';

/** Records by id, and by one more field that most questions ask for. Ids arrive as numbers or their texts. */
export class Table<T extends { id: number }, K extends keyof T = 'id'> {
  private readonly rows = new Map<number, T>();
  private readonly groups = new Map<unknown, Set<T>>();
  private last = 0;

  /** Called whenever a record has come, gone or changed. */
  changed: (record: T) => void = () => {};

  constructor(
    private readonly group: K,
    first = 1,
  ) {
    this.last = first - 1;
  }

  /** Another table of the same records, which may grow by itself. */
  copy(): Table<T, K> {
    const table = new Table<T, K>(this.group, this.last + 1);
    for (const row of this.rows.values()) table.keep(row);
    return table;
  }

  get size(): number {
    return this.rows.size;
  }

  all(): T[] {
    return [...this.rows.values()];
  }

  get(id: Id | null | undefined): T | undefined {
    return id === null || id === undefined || id === '' ? undefined : this.rows.get(Number(id));
  }

  /** The records whose grouping field has this value, oldest first. */
  of(value: T[K]): T[] {
    return [...(this.groups.get(value) ?? [])];
  }

  add(record: Omit<T, 'id'>): T {
    return this.keep({ ...record, id: ++this.last } as T);
  }

  /** Adds what was there before the first record; the ids lead up to it. */
  addPast(records: Omit<T, 'id'>[]): void {
    let id = this.last - records.length;
    for (const record of records) this.keep(Object.assign(record, { id: ++id }) as unknown as T);
  }

  change(row: T, fields: Partial<Omit<T, 'id'>>): T {
    const group = row[this.group];
    Object.assign(row, fields);
    this.changed(row);
    if (row[this.group] === group) return row;
    this.groups.get(group)?.delete(row);
    this.join(row);
    return row;
  }

  remove(id: Id): void {
    const row = this.get(id);
    if (!row) return;
    this.rows.delete(row.id);
    this.changed(row);
    this.groups.get(row[this.group])?.delete(row);
  }

  private keep(row: T): T {
    this.rows.set(row.id, row);
    this.changed(row);
    this.join(row);
    return row;
  }

  private join(row: T): void {
    const known = this.groups.get(row[this.group]);
    if (known) known.add(row);
    else this.groups.set(row[this.group], new Set([row]));
  }
}
